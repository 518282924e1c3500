import { LARGEST_AMOUNT } from '@/core/exact';
import type { TextKey } from '@/i18n/text';

import { hasOp } from './amount-expression';

// Of every amount that is typed on a keypad.

export const amountFits = (amount: number) => amount > 0 && amount <= LARGEST_AMOUNT;

/** What is wrong with a calculation; a plain number that is not finished yet is not. */
export function amountWarning(expr: string, amount: number): TextKey | null {
  if (amount > LARGEST_AMOUNT) return 'flow.add.tooBig';
  return amount < 0 || (amount === 0 && hasOp(expr)) ? 'flow.add.notPositive' : null;
}
