import type { Liability } from '@/core/records';
import { today } from '@/core/today';

import { interestBase, isFlatLoan } from './classification';
import { remainingTermMonths } from './terms';

/** What the loan calculators start with for a debt. */
export type LoanPrefill = {
  balance: number;
  remainingMonths: number | null;
  /** Percent a year on today's balance, which a flat loan charges more than it quotes. */
  annualRate: number | null;
  quotedRate: number | null;
  method: 'FlatRate' | null;
  flat: boolean;
};

export function loanPrefillFrom(debt: Liability, now: string = today()): LoanPrefill {
  const { current_balance, interest_rate, start_date, term_months } = debt;
  const flat = isFlatLoan(debt);
  const onBalance = flat && current_balance > 0 ? interestBase(debt) / current_balance : 1;
  return {
    balance: Math.max(0, current_balance),
    remainingMonths: remainingTermMonths(start_date, term_months, now),
    annualRate: interest_rate && interest_rate * onBalance,
    quotedRate: interest_rate,
    method: flat ? 'FlatRate' : null,
    flat,
  };
}
