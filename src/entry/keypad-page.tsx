import { useText } from '@/i18n/text';
import { pressKey } from '@/ui/amount-expression';
import { AmountKeypad } from '@/ui/amount-keypad';
import { amountWarning } from '@/ui/amount-limits';

import { withKind } from './entry-form';
import { KindChips } from './kind-chips';
import type { Entry } from './use-entry';

export function KeypadPage({ entry }: { entry: Entry }) {
  const t = useText();
  const { form, facts, books, stored, change } = entry;
  const warning = amountWarning(form.amount, facts.amount);
  return (
    <AmountKeypad
      above={
        !stored && (
          <KindChips
            value={form.kind}
            canTransfer={books.writableWallets.length > 1}
            onChange={(kind) => change((latest) => withKind(latest, kind, books))}
          />
        )
      }
      expr={form.amount}
      amount={facts.amount}
      currency={books.currency}
      decimals={books.decimals}
      onKey={(key) => change(({ amount }) => ({ amount: pressKey(amount, key, books.decimals) }))}
      tooBig={warning && t(warning)}
    />
  );
}
