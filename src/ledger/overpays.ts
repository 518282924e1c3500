import { exact } from '@/core/exact';

/** What a balance owed may be off by before it counts as below zero. */
const BALANCE_EPS = 0.000001;

export function isNegativeBalance(balance: number): boolean {
  return balance < -BALANCE_EPS;
}

/** Whether a payment pays off more than the stored balance, which contains the movements still to come. */
export function overpays(storedBalance: number, amount: number, interest: number): boolean {
  return isNegativeBalance(storedBalance - exact(amount - interest));
}
