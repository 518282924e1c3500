import { type Href, useRouter } from 'expo-router';
import { Pressable, StyleSheet } from 'react-native';

import { accountName } from '@/core/account-name';
import { useApp } from '@/core/app-state';
import { type TextKey, useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { useDemoAuth } from '@/ui/demo';
import { colors } from '@/ui/theme';

type ProfileAvatarButtonProps = { href?: Href; labelKey?: TextKey };

/** The person's picture in the headers of both spaces; opens the profile. */
export function ProfileAvatarButton({
  href = '/profile',
  labelKey = 'tabs.settings',
}: ProfileAvatarButtonProps) {
  const t = useText();
  const router = useRouter();
  const { askSignIn } = useDemoAuth();
  const { demo, me, session } = useApp();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t(labelKey)}
      hitSlop={8}
      onPress={() => (demo ? askSignIn() : router.push(href))}
      style={({ pressed }) => [styles.ring, pressed && styles.pressed]}
    >
      <Avatar name={me?.name ?? accountName(session)} uri={me?.avatar_url} size={42} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  ring: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: 22,
  },
  pressed: { opacity: 0.9, transform: [{ scale: 0.96 }] },
});
