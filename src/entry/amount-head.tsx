import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, fontFamily, radius, spacing, text } from '@/ui/theme';

import type { EntryFacts } from './entry-facts';
import type { EntryForm } from './entry-form';

type AmountHeadProps = { form: EntryForm; facts: EntryFacts; onPress: () => void };

/** The amount over the details; a tap leads back to the keypad. */
export function AmountHead({ form: { kind }, facts: { amount, readOnly }, onPress }: AmountHeadProps) {
  const t = useText();
  const locale = useNumberLocale();
  const { money, baseCurrency } = useApp();
  // What is being typed must be seen, somebody else's figure only while balances show.
  const shown = readOnly ? money(amount) : formatCurrency(amount, baseCurrency, locale);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${t('flow.edit.changeAmount')}: ${shown}`}
      disabled={readOnly}
      onPress={onPress}
      style={({ pressed }) => [styles.head, pressed && styles.pressed]}
    >
      <Text style={text.muted}>{t(`flow.add.${kind}`)}</Text>
      <View style={styles.line}>
        <FitText style={[styles.amount, text.num, kind === 'income' && styles.income]}>{shown}</FitText>
        {!readOnly && <Icon name="PencilSimple" size={20} color={colors.forest} />}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  head: {
    alignItems: 'center',
    gap: 2,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
  pressed: { backgroundColor: colors.neutral },
  line: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  amount: {
    flexShrink: 1,
    fontSize: 34,
    lineHeight: 42,
    fontFamily: fontFamily.extrabold,
    color: colors.ink,
  },
  income: { color: colors.positive },
});
