import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { useNumberLocale } from '@/core/language';
import { formatCurrency } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { evalAmount, pressKey } from '@/ui/amount-expression';
import { AmountKeypad } from '@/ui/amount-keypad';
import { amountFits, amountWarning } from '@/ui/amount-limits';
import { Button } from '@/ui/button';
import { fieldStyles, useField } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { colors, spacing, text } from '@/ui/theme';

type AmountPanelProps = {
  /** What the keypad begins with. */
  initial: number;
  currency: string;
  decimals: number;
  onDone: (amount: number) => void;
};

/** Takes the place of a form's fields while its amount is typed. */
export function AmountPanel({ initial, currency, decimals, onDone }: AmountPanelProps) {
  const t = useText();
  const [expr, setExpr] = useState(initial > 0 ? String(initial) : '');
  const amount = evalAmount(expr, decimals) ?? 0;
  const warning = amountWarning(expr, amount);
  return (
    <View style={styles.panel}>
      <AmountKeypad
        expr={expr}
        amount={amount}
        currency={currency}
        decimals={decimals}
        onKey={(key) => setExpr((held) => pressKey(held, key, decimals))}
        tooBig={warning && t(warning)}
      />
      <Button title={t('common.done')} disabled={!amountFits(amount)} onPress={() => onDone(amount)} />
    </View>
  );
}

type AmountRowProps = {
  value: number;
  currency: string;
  onPress: () => void;
};

/** The amount of a form; a tap opens the panel. */
export function AmountRow({ value, currency, onPress }: AmountRowProps) {
  const locale = useNumberLocale();
  const { label } = useField();
  const shown = value > 0 ? formatCurrency(value, currency, locale) : '0';
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label === undefined ? shown : `${label}: ${shown}`}
      onPress={onPress}
      style={({ pressed }) => [fieldStyles.box, styles.row, pressed && styles.pressed]}
    >
      <FitText style={[text.h3, text.num, value <= 0 && styles.nothing]}>{shown}</FitText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spacing.md },
  row: { minHeight: 52, justifyContent: 'center', paddingHorizontal: spacing.md },
  pressed: { borderColor: colors.forest },
  nothing: { color: colors.tertiary },
});
