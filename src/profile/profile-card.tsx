import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { maskEmail } from '@/core/email';
import { useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { PressScale } from '@/ui/press-scale';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { familyTitle } from './family-title';

/** Who is signed in; opens the personal details. */
export function ProfileCard() {
  const t = useText();
  const router = useRouter();
  const { session, me, family, householdKnown } = useApp();
  return (
    <PressScale
      accessibilityRole="button"
      onPress={() => router.push('/profile/personal')}
      style={styles.card}
    >
      <Avatar name={me?.name} uri={me?.avatar_url} size={80} />
      <Text style={styles.name}>{me?.name ?? (householdKnown ? '—' : '\u00a0')}</Text>
      <Text style={[text.muted, styles.centred]}>{maskEmail(session?.user.email)}</Text>
      {family?.name ? (
        <Text style={styles.household}>{familyTitle(family.name, t('settings.familyPrefix'))}</Text>
      ) : null}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 4,
    padding: spacing.lg,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
  },
  name: {
    marginTop: spacing.sm,
    fontSize: font.h3,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'center',
  },
  centred: { textAlign: 'center' },
  household: {
    marginTop: 4,
    fontSize: font.small,
    fontFamily: fontFamily.medium,
    color: colors.forest,
    textAlign: 'center',
  },
});
