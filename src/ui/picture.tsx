import { Image, type ImageProps } from 'expo-image';

export type PictureSource = ImageProps['source'];

/**
 * A picture that decorates. Without the empty label a browser's reader speaks the name of its file. Photos of a household
 * are not kept on the device's disk, where they would outlast their person; their addresses change every hour anyway.
 */
export function Picture(props: ImageProps) {
  return <Image contentFit="contain" accessibilityLabel="" cachePolicy="memory" {...props} />;
}
