import { Image, type ImageProps } from 'expo-image';

export type PictureSource = ImageProps['source'];

/** A picture that decorates. Without the empty label a browser's reader speaks the name of its file. */
export function Picture(props: ImageProps) {
  return <Image contentFit="contain" accessibilityLabel="" {...props} />;
}
