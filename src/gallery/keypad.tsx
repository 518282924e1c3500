/*
 * Tries the amount keypad in two currencies, one without decimals and one with two. Each sample
 * holds its own amount and opens and closes its own panel.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';

import { AmountPanel, AmountRow } from '@/entry/amount-panel';
import { Field } from '@/ui/field';
import { formColumn } from '@/ui/responsive';
import { colors, spacing } from '@/ui/theme';

function Amount({ currency, decimals, initial }: { currency: string; decimals: number; initial: number }) {
  const [amount, setAmount] = useState(initial);
  // Starts open. When done, the panel is unmounted; pressing the row mounts a new one, which
  // starts from the amount held by then.
  const [typing, setTyping] = useState(true);
  return (
    <View style={{ gap: spacing.md, padding: spacing.md, backgroundColor: colors.white }}>
      <Field label={`Limit in ${currency}`}>
        <AmountRow value={amount} currency={currency} onPress={() => setTyping(true)} />
      </Field>
      {typing && (
        <AmountPanel
          initial={amount}
          currency={currency}
          decimals={decimals}
          onDone={(typed) => {
            // Only a finished entry arrives here, so the row keeps the old amount while typing
            // goes on.
            setAmount(typed);
            setTyping(false);
          }}
        />
      )}
    </View>
  );
}

export default function KeypadPage() {
  return (
    <ScrollView contentContainerStyle={formColumn}>
      <Amount currency="VND" decimals={0} initial={1_250_000} />
      <Amount currency="USD" decimals={2} initial={0} />
    </ScrollView>
  );
}
