import type { Cashflow } from '@/core/records';

export type TransferPair<T> = {
  group: string;
  /** Null when that leg is not among those read. */
  from: T | null;
  to: T | null;
};

type Leg = Pick<Cashflow, 'id' | 'type' | 'transfer_group_id'>;

/** Puts the two entries of each transfer together, in the order in which the transfers first occur. */
export function pairsOf<T extends Leg>(legs: readonly T[]): TransferPair<T>[] {
  const pairs = new Map<string, TransferPair<T>>();
  for (const leg of legs) {
    const group = leg.transfer_group_id ?? leg.id;
    const pair = pairs.get(group) ?? { group, from: null, to: null };
    pairs.set(group, { ...pair, [leg.type === 'Out' ? 'from' : 'to']: leg });
  }
  return [...pairs.values()];
}
