import { isRecord } from '../_shared/serving.ts';

const sumOf = (amounts: unknown): number =>
  Array.isArray(amounts)
    ? amounts.reduce<number>((sum, amount) => (typeof amount === 'number' ? sum + amount : sum), 0)
    : 0;

/**
 * The entries of a receipt, one for each part. Models copy figures well and add them up badly, so that is done here: the
 * entries come to exactly what was paid, and share discounts, taxes and tips in proportion.
 */
export function entriesOf(receipt: Record<string, unknown>, currency: string): Record<string, unknown>[] {
  const { total, parts, ...shared } = receipt;
  const bought = (Array.isArray(parts) ? parts : [])
    .filter(isRecord)
    .map(({ amounts, ...part }) => ({ part, sum: sumOf(amounts) }))
    .filter(({ sum }) => sum > 0);
  const goods = bought.reduce((all, { sum }) => all + sum, 0);
  const paid = typeof total === 'number' && total > 0 ? total : goods;
  if (goods === 0) return [{ ...shared, amount: paid }]; // Its lines can't be read.
  const format = new Intl.NumberFormat('en', { style: 'currency', currency });
  const decimals = format.resolvedOptions().maximumFractionDigits;
  const rounded = (amount: number) => Number(amount.toFixed(decimals));
  let counted = 0;
  let given = 0;
  return bought.map(({ part, sum }) => {
    counted += sum;
    const amount = rounded((paid * counted) / goods - given);
    given += amount;
    return { ...shared, ...part, amount };
  });
}
