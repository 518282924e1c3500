import { ImageManipulator, type ImageRef } from 'expo-image-manipulator';

/** A JPEG knows no transparency and would show it in black. */
export function onWhite(image: ImageRef): Promise<ImageRef> {
  const { width, height } = image;
  return ImageManipulator.manipulate(image).extent({ backgroundColor: '#fff', width, height }).renderAsync();
}
