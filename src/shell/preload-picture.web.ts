import type { ImageRequireSource } from 'react-native';

/** Fetches it when the browser has nothing better to do. */
export function preloadPicture(picture: ImageRequireSource) {
  const link = document.createElement('link');
  link.rel = 'prefetch';
  link.href = String(picture); // The bundler's pictures are their addresses here.
  document.head.append(link);
}
