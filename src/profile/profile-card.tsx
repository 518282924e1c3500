/*
 * Draws a pressable card with the avatar, name, masked e-mail address and household of the
 * signed-in person, and leads to the personal details. The app state supplies these, and `known`
 * gives what stands in for a name or household that is lacking.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { accountName } from '@/core/account-name';
import { useApp } from '@/core/app-state';
import { maskEmail } from '@/core/email';
import { useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { FitText } from '@/ui/fit-text';
import { PressScale } from '@/ui/press-scale';
import { cardFrame, colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { familyTitle } from './family-title';
import { useKnownLine } from './known-line';

/** Who is signed in; opens the personal details. */
export function ProfileCard() {
  const t = useText();
  const router = useRouter();
  const { session, me, family } = useApp();
  const known = useKnownLine();
  // Only a missing member record or a null name falls back to the account; an empty name is kept
  // and ends up as the dash below.
  const name = me?.name ?? accountName(session);
  // An empty family name counts as none. When this comes out as an empty string, the last line of
  // the card is left out.
  const household = family?.name ? familyTitle(family.name, t('settings.familyPrefix')) : known('');
  return (
    <PressScale
      accessibilityRole="button"
      onPress={() => router.push('/profile/personal')}
      style={styles.card}
    >
      <Avatar name={name} uri={me?.avatar_url} size={80} />
      <Text style={styles.name}>{name || known('—')}</Text>
      <FitText style={text.muted}>{maskEmail(session?.user.email)}</FitText>
      {household !== '' && <Text style={styles.household}>{household}</Text>}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 4,
    padding: spacing.lg,
    ...cardFrame,
  },
  name: { ...text.h3, marginTop: spacing.sm, maxWidth: '100%', textAlign: 'center' },
  household: {
    maxWidth: '100%',
    marginTop: 4,
    fontSize: font.small,
    fontFamily: fontFamily.medium,
    color: colors.forest,
    textAlign: 'center',
  },
});
