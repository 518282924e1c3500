import { txn } from '@/spending/jest-rows';

import { locationArg, recentLocations } from './locations';

const at = (location: string | null, created_at: string, owner_id = 'me') =>
  txn('2025-03-01', 5, { location, created_at, owner_id });

test("the person's own places come back as they were written last, the latest first", () => {
  const rows = [
    at('Phở  Hòa ', '2025-03-01T08:00:00Z'),
    at('Chợ Bến Thành', '2025-03-02T08:00:00Z'),
    at('phở hòa', '2025-02-01T08:00:00Z'),
    at('Office', '2025-03-05T08:00:00Z', 'minh'),
    at(' ', '2025-03-06T08:00:00Z'),
    at(null, '2025-03-06T08:00:00Z'),
  ];
  expect(recentLocations(rows, 'me')).toEqual(['Chợ Bến Thành', 'Phở Hòa']);
  expect(recentLocations(rows, 'me', 1)).toEqual(['Chợ Bến Thành']);
  expect(recentLocations(rows, undefined)).toEqual([]);
});

test('a save says nothing of a place that stays, and empties one that goes', () => {
  expect(locationArg(' Café A', 'Café  A')).toBeUndefined();
  expect(locationArg('', null)).toBeUndefined();
  expect(locationArg('Café  B ', 'Café A')).toBe('Café B');
  expect(locationArg(' ', 'Café A')).toBe('');
});
