import { useText } from '@/i18n/text';
import { categoryLabelOf } from '@/spending/labels';

import { Hint } from '@/spending-ui/hint';
import type { Entry } from './use-entry';

type OwnRepaymentProps = Pick<Entry, 'facts' | 'books' | 'change'>;

/** Only entries among the debt repayments are recorded with a loan, too. */
export function OwnRepayment({ facts: { ownRepayment }, books, change }: OwnRepaymentProps) {
  const t = useText();
  const category = books.categories.find(({ id }) => id === ownRepayment?.categoryId);
  if (!ownRepayment || !category) return null;
  const title = t('flow.debtLink.toRepayment', { name: categoryLabelOf(t, category) });
  return (
    <Hint text={t('flow.debtLink.ownCategoryHint')} action={{ title, onPress: () => change(ownRepayment) }} />
  );
}
