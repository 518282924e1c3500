import { exact } from './exact';

export function sumOf<T>(rows: readonly T[], amountOf: (row: T) => number): number {
  return exact(rows.reduce((sum, row) => sum + amountOf(row), 0));
}

/** Adds to what the map holds under a key. */
export function addTo<K>(sums: Map<K, number>, key: K, amount: number): void {
  sums.set(key, (sums.get(key) ?? 0) + amount);
}

/** A part of a whole above 0. Divided in whole cents, so that 2.4 of 3 reaches a limit of 0.8 as on paper. */
export function ratioOf(part: number, whole: number): number {
  const cents = Math.round(whole * 100);
  return cents > 0 ? Math.round(part * 100) / cents : 0;
}
