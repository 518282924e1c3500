import type { ImageStyle } from 'expo-image';
import type { ReactNode } from 'react';
import { type StyleProp, View } from 'react-native';
import { Picture } from '@/ui/picture';

import { useAvatarSource } from './avatar-source';
import { colors } from './theme';

type AvatarImageProps = {
  avatarUrl: string | null | undefined;
  /** The box to fill. */
  style: StyleProp<ImageStyle>;
  /** Shown for a record without a usable picture. */
  fallback?: ReactNode;
};

export function AvatarImage({ avatarUrl, style, fallback = null }: AvatarImageProps) {
  const avatar = useAvatarSource(avatarUrl);
  if (avatar.status === 'none') return fallback;
  if (avatar.status !== 'ready') return <View style={[style, { backgroundColor: colors.neutral }]} />;
  return <Picture source={avatar.source} contentFit="cover" style={style} />;
}
