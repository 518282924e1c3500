import { parseDecimalOrZero } from '@/core/typed-numbers';

/** Whole years as typed: the usual number while the field is empty, and never less than one. */
export function yearsFrom(typed: string, usual: number, most: number): number {
  if (typed.trim() === '') return usual;
  return Math.min(most, Math.max(1, Math.round(parseDecimalOrZero(typed))));
}
