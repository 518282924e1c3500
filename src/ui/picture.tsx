import { Image, type ImageProps } from 'expo-image';
import type { ImageRequireSource } from 'react-native';

export type PictureSource = ImageRequireSource | { uri: string };

export type PictureProps = Pick<ImageProps, 'contentFit' | 'style' | 'accessibilityIgnoresInvertColors'> & {
  source: PictureSource | undefined;
};

/**
 * A picture that decorates. Photos of a household are not kept on the device's disk, where they would outlast their person;
 * their addresses change every hour anyway.
 */
export function Picture(props: PictureProps) {
  return <Image contentFit="contain" accessibilityLabel="" cachePolicy="memory" {...props} />;
}
