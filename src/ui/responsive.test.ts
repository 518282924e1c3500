import { cardCellWidth, detailColumnsOf, responsiveOf, splitColumnWidth } from './responsive';

test.each([
  [390, false, 390, false],
  [699, false, 699, false],
  [700, true, 452, false],
  [967, true, 719, false],
  [968, true, 720, true],
  [1600, true, 1040, true],
])('a window %p wide', (width, wide, tabContentWidth, twoCol) => {
  expect(responsiveOf(width, 800)).toMatchObject({ wide, tabContentWidth, twoCol });
});

test.each([
  [783, 'summary', false, 278, 417],
  [784, 'summary', true, 278, 418],
  [784, 'even', true, 348, 348],
  [1600, 'summary', true, 380, 572],
  [1600, 'even', true, 476, 476],
] as const)('detail columns in a window of %p, %s', (width, layout, twoCol, leftWidth, rightWidth) => {
  expect(detailColumnsOf(width, layout)).toEqual({ twoCol, leftWidth, rightWidth });
});

test.each([
  [820, 1, true],
  [820, 1.2, false],
  [1180, 1.35, true],
  [1180, 2, false],
])('a tablet %p wide whose texts are %p times as large', (width, fontScale, twoCol) => {
  expect(detailColumnsOf(width, 'summary', undefined, fontScale).twoCol).toBe(twoCol);
});

test.each([
  [720, 316],
  [1040, 476],
])('two cards or columns share a tab page of %p', (width, cell) => {
  expect([cardCellWidth(width), splitColumnWidth(width)]).toEqual([cell, cell]);
});
