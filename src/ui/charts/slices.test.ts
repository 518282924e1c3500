import { groupChartSlices } from './slices';

const slices = (...values: number[]) => values.map((value) => ({ value }));

test.each([
  ['as many as colours', slices(9, 8, 7, 6, 5, 4, 3, 2, 1), undefined, 9, 0, 0],
  ['one too many', slices(10, 9, 8, 7, 6, 5, 4, 3, 2, 1), undefined, 8, 3, 2],
  ['a smaller limit', slices(3, 2, 1), 2, 1, 3, 2],
  ['none', [], undefined, 0, 0, 0],
])('%s', (_case, given, max, kept, otherValue, otherCount) => {
  const groups = groupChartSlices(given, max);
  expect(groups.head).toHaveLength(kept);
  expect(new Set(groups.head.map(({ color }) => color)).size).toBe(kept);
  expect(groups).toMatchObject({ otherValue, otherCount });
});
