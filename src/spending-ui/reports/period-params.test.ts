/*
 * Checks how link parameters turn into a period: a known preset wins over dates, reversed dates
 * are put in order, and unusable dates give null.
 */
import { periodOf } from './period-params';

test.each([
  [
    'a preset, whatever the dates say',
    { preset: 'cur', from: '2024-01-01', to: '2024-02-01' },
    '2025-03-05',
    '2025-04-04',
  ],
  [
    'dates in the wrong order',
    { preset: 'custom', from: '2025-03-10', to: '2025-03-01' },
    '2025-03-01',
    '2025-03-10',
  ],
] as const)('a link can ask for %s', (_, params, start, end) => {
  expect(periodOf(params, '2025-03-20', 5)).toMatchObject({ start, end });
});

test('what is no date, or only one, asks for nothing', () => {
  // February 2025 has 28 days, so one impossible date spoils the pair.
  expect(periodOf({ from: '2025-02-30', to: '2025-03-10' }, '2025-03-20', 5)).toBeNull();
  expect(periodOf({ from: '2025-03-10' }, '2025-03-20', 5)).toBeNull();
});
