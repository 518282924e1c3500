import { yearsFrom } from './years';

test.each([
  ['', 10],
  [' ', 10],
  ['0', 1],
  ['2,6', 3],
  ['250', 100],
])('%j years are reckoned as %d', (typed, years) => {
  expect(yearsFrom(typed, 10, 100)).toBe(years);
});
