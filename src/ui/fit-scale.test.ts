import { PixelRatio } from 'react-native';

import { nextFitScale, sizeOfAll } from './fit-scale';

test.each([
  ['unmeasured', { box: 0, drawn: 50, scale: 1, min: 0.5 }, null],
  ['too wide', { box: 100, drawn: 150, scale: 1, min: 0.5 }, 100 / 153],
  ['far too wide', { box: 100, drawn: 300, scale: 1, min: 0.5 }, 0.5],
  [
    'too wide by a quarter of a pixel',
    { box: 154, drawn: 154.25, scale: 1, min: 0.5 },
    154 / (154.25 * 1.02),
  ],
  ['as wide as its box', { box: 125.44, drawn: 125.45, scale: 1, min: 0.5 }, null],
  ['room again', { box: 200, drawn: 50, scale: 0.5, min: 0.5 }, 1],
  ['at its lowest', { box: 100, drawn: 150, scale: 0.5, min: 0.5 }, null],
])('a text that is %s', (_case, fit, scale) => {
  const next = nextFitScale(fit);
  if (scale === null) expect(next).toBeNull();
  else expect(next).toBeCloseTo(scale, 4);
});

it('finds one size for neighbours, in which the longest fits also where the system enlarges it', () => {
  const system = jest.spyOn(PixelRatio, 'getFontScale');
  const drawn = (room: number, scale: number) => {
    system.mockReturnValue(scale);
    return sizeOfAll(['4.426.700.000 ₫', '72.678.571 ₫'], room, 18) * scale;
  };
  expect(drawn(300, 1)).toBe(18);
  expect(drawn(140, 1)).toBeLessThan(18);
  expect(drawn(140, 1.35)).toBeCloseTo(drawn(140, 1));
  system.mockRestore();
});
