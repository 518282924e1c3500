import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { evalAmount, hasOp, pressKey } from '@/ui/amount-expression';
import { AmountKeypad } from '@/ui/amount-keypad';
import { Button } from '@/ui/button';
import { formColumn } from '@/ui/responsive';
import { colors, spacing, text } from '@/ui/theme';

const LARGEST = 999_999_999_999_999;

function warningFor(expr: string, amount: number) {
  if (amount > LARGEST) return 'That number is too large — check the calculation.';
  if (amount < 0 || (hasOp(expr) && amount <= 0))
    return 'The amount must be more than 0 — check the calculation.';
  return null;
}

function Keypad({ currency, decimals, start }: { currency: string; decimals: number; start: string }) {
  const [expr, setExpr] = useState(start);
  const amount = evalAmount(expr, decimals) ?? 0;
  return (
    <View style={{ gap: spacing.md, padding: spacing.md, backgroundColor: colors.white }}>
      <Text style={text.muted}>{currency}</Text>
      <AmountKeypad
        expr={expr}
        amount={amount}
        currency={currency}
        decimals={decimals}
        tooBig={warningFor(expr, amount)}
        onKey={(key) => setExpr((held) => pressKey(held, key, decimals))}
      />
      <Button title="Next" disabled={!(amount > 0 && amount <= LARGEST)} onPress={() => {}} />
    </View>
  );
}

export default function KeypadPage() {
  return (
    <ScrollView contentContainerStyle={formColumn}>
      <Keypad currency="VND" decimals={0} start="1250000+45000×3" />
      <Keypad currency="USD" decimals={2} start="" />
      <Keypad currency="EUR" decimals={2} start="5÷0" />
    </ScrollView>
  );
}
