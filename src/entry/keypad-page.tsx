import { useText } from '@/i18n/text';
import { pressKey } from '@/ui/amount-expression';
import { AmountKeypad } from '@/ui/amount-keypad';
import { amountWarning } from '@/ui/amount-limits';

import { KindChips } from './kind-chips';
import type { Entry } from './use-entry';

export function KeypadPage({ entry }: { entry: Entry }) {
  const t = useText();
  const { form, facts, books, stored, change } = entry;
  const warning = amountWarning(form.amount, facts.amount);
  return (
    <AmountKeypad
      above={!stored && <KindChips entry={entry} />}
      expr={form.amount}
      amount={facts.amount}
      currency={books.currency}
      decimals={books.decimals}
      onKey={(key) => change(({ amount }) => ({ amount: pressKey(amount, key, books.decimals) }))}
      tooBig={warning && t(warning)}
    />
  );
}
