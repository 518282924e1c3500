import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

import type { centerSquare } from './avatars';
import { ownFailure } from './errors';
import { type Outcome, succeeded } from './outcome';

export type Photo = { uri: string; width: number; height: number };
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

/** The photo as a JPEG in base64. Rejects where it cannot be read. */
export async function drawPhoto(photo: Photo, shapeOf: ShapeOf): Promise<Outcome<string>> {
  const { crop, resize, compress } = shapeOf(photo.width, photo.height);
  const drawing = ImageManipulator.manipulate(photo.uri);
  if (crop) drawing.crop(crop);
  if (resize) drawing.resize(resize);
  const image = await drawing.renderAsync();
  const { base64 } = await image.saveAsync({ format: SaveFormat.JPEG, compress, base64: true });
  return base64 ? succeeded(base64) : ownFailure('photo_read');
}
