import { splashSizes } from './animated-splash';

it.each([
  [360, 75, [114, 21], [154, 8]],
  [402, 84, [131, 24], [154, 8]],
  [1280, 88, [136, 25], [154, 8]],
])('draws the logo to fit a window %i wide', (width, emblem, wordmark, tagline) => {
  const sizes = splashSizes(width);
  expect(sizes.emblem).toBe(emblem);
  expect([sizes.wordmark.width, sizes.wordmark.height]).toEqual(wordmark);
  expect([sizes.tagline.width, sizes.tagline.height]).toEqual(tagline);
});
