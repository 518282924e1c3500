import type { ImageRequireSource } from 'react-native';

import { SPLASH_FADE_MS, SPLASH_HOLD_MS } from './splash-times';

/** Fetches it once the start is over, when the browser has nothing better to do. */
export function preloadPicture(picture: ImageRequireSource) {
  const link = document.createElement('link');
  link.rel = 'prefetch';
  link.href = String(picture); // The bundler's pictures are their addresses here.
  setTimeout(() => document.head.append(link), SPLASH_HOLD_MS + SPLASH_FADE_MS);
}
