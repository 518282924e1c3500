import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';

import { isFlatLoan } from './classification';
import { monthsRemaining } from './terms';

export type DebtTexts = {
  /** Who bears it. */
  borrower: string;
  rate: string;
  method: string;
  term: string;
  /** Of the term; null for a debt without one. */
  remaining: string | null;
  /** The term is over. */
  due: boolean;
};

/** A debt's terms in words; "—" for what is not known. */
export function useDebtTexts(debt: Liability): DebtTexts {
  const t = useText();
  const { members } = useApp();
  const { numUpTo } = useNumberFormat();
  const { owner_id: owner, interest_rate: rate, term_months: term, start_date: start } = debt;
  const left = monthsRemaining(start, term);
  const due = left !== null && left <= 0;

  const monthsText = (n: number) =>
    n === 1 ? t('holding.month', { count: n }) : t('liabilityDetail.months', { n });

  function termText() {
    if (!term) return '—';
    if (term % 12 > 0) return monthsText(term);
    return term === 12 ? t('holding.year', { count: 1 }) : t('liabilityDetail.years', { n: term / 12 });
  }

  return {
    borrower: owner ? (members.find(({ id }) => id === owner)?.name ?? '—') : t('dashboard.shared'),
    rate: rate === null ? '—' : t('holdings.perYear', { rate: numUpTo(rate, 3) }),
    method: t(isFlatLoan(debt) ? 'liabilityDetail.interestFlat' : 'liabilityDetail.interestReducing'),
    term: termText(),
    remaining: left === null ? null : due ? t('liabilityDetail.due') : monthsText(left),
    due,
  };
}
