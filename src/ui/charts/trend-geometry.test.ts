import { computeAxis } from './axis';
import {
  cornersOf,
  fillPath,
  linePath,
  pointUnder,
  startingValues,
  trendSignature,
  trendStep,
} from './trend-geometry';

test.each([
  [21, 1],
  [20, 0],
  [-40, 0],
  [999, 11],
])('a touch at %p snaps to point %p of 12', (x, index) => {
  expect(pointUnder(x, trendStep(300, 12), 12)).toBe(index);
});

test.each([
  ['another count', [0, 10, 20], [1, 1, 1, 1, 1], [0, 5, 10, 15, 20]],
  ['the same count', [3, 4], [7, 8], [3, 4]],
  ['no old values', [], [7, 8], [0, 0]],
  ['a new series', undefined, [7, 8], [7, 8]],
  ['one new value', [3, 4], [9], [4]],
  ['one old value', [3], [7, 8], [3, 3]],
])('lines start from the old shape: %s', (_case, old, next, expected) => {
  expect(startingValues(old, next)).toEqual(expected);
});

test('only what shows as another picture changes the signature', () => {
  const dates = ['2025-01-01', '2025-02-01', '2025-03-01'];
  const of = (values: number[]) => trendSignature([{ label: 'Total', color: '#000', values }], dates);
  expect(of([1, 5, 9])).toBe(of([1.2, 7, 9.4]));
  expect(of([1, 5, 9])).not.toBe(of([1, 5, 10]));
});

test('a line moves corner by corner and its fill closes on the plot bottom', () => {
  const plot = { axis: computeAxis([0, 10]), step: 284, height: 150, padTop: 34, padBottom: 34 };
  const to = cornersOf([0, 10], plot);
  const halfway = linePath(cornersOf([10, 0], plot), to, 0.5);
  expect(to).toEqual([8, 116, 292, 34]);
  expect(halfway).toBe('M8 75L292 75');
  expect(fillPath(halfway, 292, 116)).toBe('M8 75L292 75L292 116L8 116Z');
  expect(fillPath('', 292, 116)).toBe('');
});
