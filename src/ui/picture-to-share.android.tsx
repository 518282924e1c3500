import { Image, type ImageProps } from 'react-native';

/**
 * Stands in a view that a picture is taken of. Android keeps the kit's other pictures where only its screen can draw them, and
 * then none can be taken.
 */
export function PictureToShare(props: ImageProps) {
  return <Image resizeMode="contain" {...props} />;
}
