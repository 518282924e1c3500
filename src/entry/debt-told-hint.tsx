import { useText } from '@/i18n/text';

import type { EntryFacts } from './entry-facts';
import { Hint } from './hint';

/** What to do if the balance that was said of a debt contains a new entry already. */
export function DebtToldHint({ cardDebt }: Pick<EntryFacts, 'cardDebt'>) {
  const t = useText();
  // A purchase by card always changes the debt; a repayment need not be linked to it.
  const text = cardDebt ? t('flow.debtLink.cardHint', { name: cardDebt.name }) : t('flow.debtLink.payHint');
  return <Hint text={text} />;
}
