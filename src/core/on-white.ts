import type { ImageRef } from 'expo-image-manipulator';

/** The libraries for phones can only draw a picture as it is. */
export async function onWhite(image: ImageRef): Promise<ImageRef> {
  return image;
}
