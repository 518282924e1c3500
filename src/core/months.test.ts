/*
 * A month counts once its day number is reached, so 31 January to 29 February gives 0.
 */
import { wholeMonthsBetween } from './months';

test.each([
  ['2025-01-15', '2025-03-15', 2],
  ['2025-01-15', '2025-03-14', 1],
  ['2024-01-31', '2024-02-29', 0],
  ['2024-12-01', '2026-01-01', 13],
  ['2025-03-15', '2025-01-15', -2],
])('from %s to %s it is %i whole months', (from, to, months) => {
  expect(wholeMonthsBetween(from, to)).toBe(months);
});
