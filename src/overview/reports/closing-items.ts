import { exact } from '@/core/exact';
import { pctChange } from '@/core/pct-change';
import type { AssetSnapshot, Snapshot } from '@/core/records';

/** A closing with what changed since the one before it; nothing for the first. */
export type ClosingItem = {
  snapshot: Snapshot;
  /** The date of the one before. */
  since: string | null;
  deltaNet: number | null;
  deltaPct: number | null;
};

/** From the oldest to the newest, given as they come from the household; the newest first. */
export function monthItems(snapshots: readonly Snapshot[]): ClosingItem[] {
  return snapshots
    .map((snapshot, place) => {
      const before = snapshots[place - 1];
      if (!before) return { snapshot, since: null, deltaNet: null, deltaPct: null };
      return {
        snapshot,
        since: before.as_of,
        deltaNet: exact(snapshot.net_worth - before.net_worth),
        deltaPct: pctChange(snapshot.net_worth, before.net_worth),
      };
    })
    .reverse();
}

/** The last closing of each year. */
export function yearItems(snapshots: readonly Snapshot[]): ClosingItem[] {
  const yearOf = ({ as_of }: Snapshot) => as_of.slice(0, 4);
  return monthItems(
    snapshots.filter((snapshot, place) => {
      const next = snapshots[place + 1];
      return !next || yearOf(next) !== yearOf(snapshot);
    }),
  );
}

/** What the assets had cost at a closing, and what those that had cost anything had gained without being sold. */
export type ClosingCost = { cost: number; pnl: number };

export function costByClosing(rows: readonly AssetSnapshot[]): Map<string, ClosingCost> {
  const sums = new Map<string, ClosingCost>();
  for (const { snapshot_id: id, value, principal } of rows) {
    const sum = sums.get(id) ?? { cost: 0, pnl: 0 };
    const gain = principal > 0 ? value - principal : 0;
    sums.set(id, { cost: exact(sum.cost + principal), pnl: exact(sum.pnl + gain) });
  }
  return sums;
}
