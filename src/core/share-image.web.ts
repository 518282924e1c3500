import { ownFailure } from './errors';
import type { ImageToShare } from './share-image';
import { isCanvasTrue } from './true-canvas';

/** As on phones, where such a picture is looked at; a monitor has fewer. */
const DOTS_A_POINT = 3;

/** A browser hands the picture out as a download. */
export async function shareImage({ view, fileName }: ImageToShare): Promise<void> {
  const element: unknown = view.current;
  if (!(element instanceof HTMLElement)) throw new Error('There is nothing to take a picture of.');
  if (!isCanvasTrue()) throw ownFailure('canvas_blocked').error;
  // Large, and only needed here.
  const { default: draw } = await import('html2canvas-pro');
  const canvas = await draw(element, {
    scale: DOTS_A_POINT,
    backgroundColor: null,
    logging: false,
    onclone: lendFonts,
  });
  const link = document.createElement('a');
  link.href = canvas.toDataURL('image/png');
  link.download = `${fileName}.png`;
  link.click();
}

/** The texts are measured in a copy of the page, which knows the app's fonts only when they are given to it. */
function lendFonts(copy: Document) {
  for (const face of document.fonts) copy.fonts.add(face);
}
