import {
  dynamicTypeScale,
  isAppleTouchBrowser,
  scaleTextStyle,
  sidePanelWidth,
  subpageFrame,
} from './web-pages';

it.each([
  [1440, 216, 464, 760],
  [800, 16, 24, 760],
  [390, 16, 16, 358],
])('frames a page in a window %i wide', (width, paddingLeft, paddingRight, contentWidth) => {
  const measures = { column: 1040, gutter: 32, padding: 16, content: 760 };
  expect(subpageFrame(width, measures)).toEqual({ paddingLeft, paddingRight, contentWidth });
});

it('keeps the side panel off the other edge', () => {
  expect([390, 1440].map((width) => sidePanelWidth(width))).toEqual([359, 560]);
});

it('follows the size of the system text within limits', () => {
  expect([17.3, 10, 60, 0, Number.NaN].map(dynamicTypeScale)).toEqual([1, 0.75, 3.2, 1, 1]);
  expect(dynamicTypeScale(20)).toBeCloseTo(1.176, 3);
});

it('scales only the measures of a text', () => {
  expect(scaleTextStyle({ fontSize: 10, lineHeight: 16, color: 'red' }, 1.5)).toEqual({
    fontSize: 15,
    lineHeight: 24,
  });
  expect([
    scaleTextStyle({ fontSize: 10 }, 1),
    scaleTextStyle({ color: 'red' }, 2),
    scaleTextStyle(null, 2),
  ]).toEqual([null, null, null]);
});

it('knows an iPad that calls itself a Mac', () => {
  expect([isAppleTouchBrowser('', 'MacIntel', 5), isAppleTouchBrowser('', 'MacIntel', 1)]).toEqual([
    true,
    false,
  ]);
});
