import { Directory, Paths } from 'expo-file-system';
import { ImageManipulator, type ImageRef, SaveFormat } from 'expo-image-manipulator';

import type { centerSquare } from './avatars';
import { ownFailure } from './errors';
import { type Outcome, succeeded } from './outcome';

export type Photo = { uri: string; width: number; height: number; mimeType?: string };
/** What is made of a photo of some size. */
export type ShapeOf = (
  width: number,
  height: number,
) => {
  crop?: ReturnType<typeof centerSquare>;
  /** One side; the other follows. */
  resize?: { width?: number; height?: number };
  compress: number;
};

/** In pixels, and enough for all that is made of a photo: one of 200 megapixels would take 800 MB as it is. */
const DECODED = { maxWidth: 2048, maxHeight: 2048 };

/** Pictures of these kinds can be transparent; a camera's are not. */
const SEE_THROUGH = ['image/png', 'image/webp', 'image/gif'];

/** The photo as a JPEG in base64. Rejects where it cannot be read. */
export async function drawPhoto({ uri, mimeType = '' }: Photo, shapeOf: ShapeOf): Promise<Outcome<string>> {
  const photo = await ImageManipulator.manipulate(uri, DECODED).renderAsync();
  const { crop, resize, compress } = shapeOf(photo.width, photo.height);
  const drawing = ImageManipulator.manipulate(photo);
  if (crop) drawing.crop(crop);
  if (resize) drawing.resize(resize);
  const drawn = await drawing.renderAsync();
  const image = SEE_THROUGH.includes(mimeType) ? await onWhite(drawn) : drawn;
  const { base64 } = await image.saveAsync({ format: SaveFormat.JPEG, compress, base64: true });
  return base64 ? succeeded(base64) : ownFailure('photo_read');
}

/** A JPEG knows no transparency and would show it in black; the system offers nothing to draw on. */
async function onWhite(image: ImageRef): Promise<ImageRef> {
  const { base64 } = await image.saveAsync({ format: SaveFormat.PNG, base64: true });
  if (!base64) return image;
  // Rarely needed.
  const { opaqueBitmap } = await import('./opaque-bitmap');
  const bitmap = opaqueBitmap(base64);
  return bitmap ? ImageManipulator.manipulate(`data:image/bmp;base64,${bitmap}`).renderAsync() : image;
}

/** Where the system's picker and the drawing leave their copies, each of some megabytes: receipts and faces. */
const COPIES = ['ImagePicker', 'ImageManipulator'];

/** The copies of the last photo go with the next one or with their person. */
export function removePhotoCopies(): void {
  for (const name of COPIES) {
    const folder = new Directory(Paths.cache, name);
    if (folder.exists) folder.delete();
  }
}
