import { useMemo } from 'react';

import { useApp } from '@/core/app-state';
import type { Liability } from '@/core/records';
import { interestBase, isFlatLoan } from '@/debts/classification';
import { isOwed } from '@/debts/payments';

import type { PayoffDebt } from './debt-payoff';

/** The debts that are still running, with today's balances; the same list as long as they stay, for plans made from it. */
export function useOpenDebts(): readonly Liability[] {
  const { liveLiabilities } = useApp();
  return useMemo(() => liveLiabilities.filter(isOwed), [liveLiabilities]);
}

export function payoffDebtOf(debt: Liability): PayoffDebt {
  return {
    id: debt.id,
    name: debt.name,
    balance: debt.current_balance,
    annualRate: debt.interest_rate ?? 0,
    flatBase: isFlatLoan(debt) ? interestBase(debt) : null,
  };
}
