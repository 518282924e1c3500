import { useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import type { Liability } from '@/core/records';
import { type Translate, useText } from '@/i18n/text';
import { useHolderName } from '@/ledger/owner-label';

import { isFlatLoan } from './classification';
import { isOwed } from './payments';
import { monthsRemaining } from './terms';

type DebtTexts = {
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

export function termText(t: Translate, months: number): string {
  return months % 12 === 0
    ? t('liabilityDetail.years', { n: months / 12 })
    : t('liabilityDetail.months', { n: months });
}

/** A debt's terms in words; "—" for what is not known. */
export function useDebtTexts(debt: Liability): DebtTexts {
  const t = useText();
  const holderName = useHolderName();
  const { numUpTo } = useNumberFormat();
  const { owner_id: owner, interest_rate: rate, term_months: term, start_date: start } = debt;
  const today = useToday();
  // What is paid off has nothing left to run.
  const left = isOwed(debt) ? monthsRemaining(start, term, today) : null;
  const due = left !== null && left <= 0;

  return {
    borrower: holderName(owner),
    rate: rate === null ? '—' : t('holdings.perYear', { rate: numUpTo(rate, 3) }),
    method: t(isFlatLoan(debt) ? 'liabilityDetail.interestFlat' : 'liabilityDetail.interestReducing'),
    term: term ? termText(t, term) : '—',
    remaining:
      left === null ? null : due ? t('liabilityDetail.due') : t('liabilityDetail.months', { n: left }),
    due,
  };
}
