import { monthsRemaining } from './terms';

test.each([
  ['2024-01-31', 12, '2024-02-28', 12],
  ['2024-01-31', 12, '2024-02-29', 11],
  ['2024-01-15', 12, '2025-01-14', 1],
  ['2024-01-15', 12, '2025-03-15', -2],
  ['2030-01-15', 12, '2025-03-15', 12],
  [null, 12, '2025-03-15', null],
  ['2024-01-15', null, '2025-03-15', null],
])('a loan of %s over %s months has on %s still %s to go', (start, term, now, left) => {
  expect(monthsRemaining(start, term, now)).toBe(left);
});
