import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { monthsSince } from '@/core/dates';
import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

/** Declared income and expenses count as old from so many months on. */
const FINANCIALS_STALE_MONTHS = 6;

/** Says that the income the score rests on is missing, or that the declared figures are old. */
export function FinancialsAge() {
  const t = useText();
  const formatDate = useDateFormat();
  const { family } = useApp();
  if (!family?.monthly_expense || family.monthly_expense < 0) return null;
  // An income of 0 is declared: who lives on savings has none.
  if (family.monthly_income === null) return <DeclareNote text={t('health.financialsNever')} />;
  const months = monthsSince(family.financials_updated_at);
  if (months === null || months < FINANCIALS_STALE_MONTHS) return null;
  const date = formatDate(family.financials_updated_at);
  return <DeclareNote text={t('health.financialsStale', { months, date })} />;
}

/** Leads to the page where a household declares its income and expenses. */
export function DeclareNote({ text }: { text: string }) {
  const router = useRouter();
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() => router.push('/profile/family')}
      style={({ pressed }) => [styles.note, pressed && styles.pressed]}
    >
      <Icon name="Info" size={18} color={colors.warning} />
      <Text style={styles.text}>{text.replace(/ →$/, '\u00a0→')}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.warningSoft,
  },
  pressed: { opacity: 0.6 },
  text: {
    flex: 1,
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: colors.ink,
  },
});
