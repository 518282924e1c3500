import type { TextKey } from '@/i18n/text';
import { hasOp } from '@/ui/amount-expression';

/** The largest amount that the forms of the spending space take, one less than 10^15. */
export const HF_MAX_AMOUNT = 999_999_999_999_999;

export const amountFits = (amount: number) => amount > 0 && amount <= HF_MAX_AMOUNT;

/** What is wrong with a calculation; a plain number that is not finished yet is not. */
export function amountWarning(expr: string, amount: number): TextKey | null {
  if (amount > HF_MAX_AMOUNT) return 'flow.add.tooBig';
  return amount < 0 || (amount === 0 && hasOp(expr)) ? 'flow.add.notPositive' : null;
}
