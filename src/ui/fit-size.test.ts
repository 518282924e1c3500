import { PixelRatio } from 'react-native';

import { sizeToFit } from './fit-size.android';

test.each([
  ['a phone of 420 dots an inch', 2.625, 14, 1, 38],
  ['the same in large text', 2.625, 14, 1.3, 48],
  ['one that loses nothing', 3, 14, 1, 42],
])('the pixels asked for on %s', (_phone, density, size, enlargement, pixels) => {
  jest.spyOn(PixelRatio, 'get').mockReturnValue(density);
  expect(Math.ceil(sizeToFit(size, enlargement) * density * enlargement)).toBe(pixels);
});

test.each([0, -8, 3, NaN])('a size of %s, as in a page without any room, is left alone', (size) => {
  expect(sizeToFit(size, 1)).toBe(size);
});
