import { exact } from './exact';

// What a repayment may be, in both ledgers.

export function interestValid(amount: number, interest: number): boolean {
  return interest >= 0 && interest <= amount;
}

/** What a balance owed may be off by before it counts as below zero. */
const BALANCE_EPS = 0.000001;

export function isNegativeBalance(balance: number): boolean {
  return balance < -BALANCE_EPS;
}

/** "overpayScheduled": it would fit today, but repayments that are scheduled need the rest. */
export type Overpaid = 'overpay' | 'overpayScheduled';

/** Why a debt cannot take so much principal; null when it can. The stored balance contains what is scheduled. */
export function overpaidBy(principal: number, owed: { stored: number; live: number }): Overpaid | null {
  const paid = exact(principal);
  if (!isNegativeBalance(owed.stored - paid)) return null;
  return isNegativeBalance(owed.live - paid) ? 'overpay' : 'overpayScheduled';
}
