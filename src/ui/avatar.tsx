import { StyleSheet, Text, View } from 'react-native';

import { useAvatarSource } from '@/ui/avatar-source';
import { Picture } from '@/ui/picture';
import { colors, fontFamily } from '@/ui/theme';

type AvatarProps = {
  name?: string | null;
  size?: number;
  /** The stored avatar value: empty, a picture's id or a photo's path. */
  uri?: string | null;
};

/** It stands beside the name, so readers skip it. */
export function Avatar({ name, size = 36, uri }: AvatarProps) {
  const avatar = useAvatarSource(uri);
  const initial = Array.from(name?.trim() ?? '')[0]?.toUpperCase() ?? '?';
  const inset = avatar.status === 'ready' && avatar.kind === 'preset' ? Math.round(size * 0.08) : 0;
  return (
    <View aria-hidden style={[styles.circle, { width: size, height: size, borderRadius: size / 2 }]}>
      {avatar.status === 'none' && (
        <Text allowFontScaling={false} style={[styles.initial, { fontSize: size * 0.42 }]}>
          {initial}
        </Text>
      )}
      {avatar.status === 'ready' && (
        <Picture
          source={avatar.source}
          contentFit={avatar.kind === 'preset' ? 'contain' : 'cover'}
          style={{ width: size - 2 * inset, height: size - 2 * inset }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: colors.neutral,
  },
  initial: { fontFamily: fontFamily.bold, color: colors.forest },
});
