import { axisGutter, computeAxis, negativeTick, niceTicks, yInPlot } from './axis';

test.each([
  [0, 1234, [0, 1000]],
  [0, 100, [0, 50, 100]],
  [0, 90, [0, 50]],
  [10, 0, [0, 5, 10]],
  [5, 5, [5]],
  [0.1, 0.9, [0.25, 0.5, 0.75]],
  [-500, 2000, [0, 2000]],
  [-30, 30, [-25, 0, 25]],
  [0, Infinity, [0]],
  [NaN, 1, [0]],
])('round ticks between %p and %p', (lo, hi, ticks) => {
  expect(niceTicks(lo, hi)).toEqual(ticks);
});

test('amounts too large for whole steps still end', () => {
  expect(niceTicks(1e20, 1e20 + 65536).length).toBeGreaterThan(0);
});

test.each([
  [-500, 2000, [0, 2000], -500],
  [-120, 1000, [0, 1000], null],
  [-640, 1000, [0, 1000], -500],
  [-500, 500, [-500, 0, 500], null],
  [0, 1000, [0, 1000], null],
])('a tick below zero for %p to %p', (lo, hi, ticks, expected) => {
  expect(negativeTick(lo, hi, ticks)).toBe(expected);
});

test.each([
  [[100, 102, 101], { minSpanRatio: 0.15 }, 93.425, 108.575],
  [[1, 2], { minSpanRatio: 3 }, 0, 4.5],
  [[5, 5], { baseline: 0 }, 0, 5],
  [[], {}, 0, 1],
  [[-3, 4], { baseline: 0 }, -3, 4],
])('range of %p with %p', (values, options, lo, hi) => {
  const axis = computeAxis(values, options);
  expect(axis.lo).toBeCloseTo(lo, 9);
  expect(axis.hi).toBeCloseTo(hi, 9);
  expect(axis.span).toBeCloseTo(hi - lo, 9);
});

test('a flat series lies on the bottom edge of its plot', () => {
  expect(yInPlot(7, computeAxis([7, 7]), 150, 34, 34)).toBe(116);
  expect(yInPlot(10, computeAxis([0, 10]), 150, 34, 34)).toBe(34);
});

test.each([
  [['0', '500k', '1 tr'], 51],
  [['•••'], 38],
  [['0'], 36],
  [['1,234,567,890'], 80],
  [[], 36],
])('gutter for %p', (labels, width) => {
  expect(axisGutter(labels, 13)).toBe(width);
});
