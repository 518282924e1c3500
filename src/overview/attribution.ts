import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import type { AssetCategory, AssetSnapshot, Cashflow } from '@/core/records';
import { ACCOUNTS } from '@/ledger/value-rules';

// Why the net worth changed from one closing to the next: money put in or taken out, gains and losses, debt.

/** What a closing says of one asset. */
export type ClosingRow = Pick<AssetSnapshot, 'asset_id' | 'value' | 'principal'>;

/** "Other": assets that the household no longer has. */
export type AttributionCategory = AssetCategory | 'Other';

/** `open` + `contrib` + `revalPnl` = `close`. */
export type AttributionRow = {
  category: AttributionCategory;
  open: number;
  /** Put in less taken out. */
  contrib: number;
  /** Gained, or lost when negative. */
  revalPnl: number;
  close: number;
};

type AttributionOptions = {
  /** Gains taken in the period, by asset id. */
  realizedByAsset?: ReadonlyMap<string, number>;
  /** Whether the household owned an asset on the earlier closing's date already. */
  heldBefore?: (assetId: string) => boolean;
};

type PeriodAttribution = {
  /** The largest first. */
  rows: AttributionRow[];
  /** Some of the money in or out is an asset that only entered or left the records. */
  hasTrackingChange: boolean;
};

export function realizedByAssetOf(
  flows: readonly Pick<Cashflow, 'asset_id' | 'realized_pnl'>[],
): Map<string, number> {
  const sums = new Map<string, number>();
  for (const { asset_id, realized_pnl } of flows)
    if (realized_pnl !== null) sums.set(asset_id, (sums.get(asset_id) ?? 0) + Number(realized_pnl));
  return sums;
}

/** What was put into an asset from one closing to the next, less what was taken out. */
function paidInto(
  category: AttributionCategory,
  first: ClosingRow | undefined,
  last: ClosingRow,
  realized: number | undefined,
): number {
  const change = last.value - (first?.value ?? 0);
  // A sale takes its cost out of the principal; with the gain that is what the household got for it.
  const recorded = last.principal - (first?.principal ?? 0) - (realized ?? 0);
  if (last.principal !== 0) return recorded;
  // Who types that something is sold or an account empty has taken out what was there, and lost nothing.
  if (last.value === 0 && realized === undefined) return change;
  return ACCOUNTS.some((account) => account === category) ? Math.min(recorded, change) : recorded;
}

export function computePeriodAttributionDetailed(
  closing: readonly ClosingRow[],
  opening: readonly ClosingRow[],
  categoryOf: (assetId: string) => AttributionCategory,
  { realizedByAsset, heldBefore }: AttributionOptions = {},
): PeriodAttribution {
  const before = new Map(opening.map((row) => [row.asset_id, row]));
  const after = new Map(closing.map((row) => [row.asset_id, row]));
  const rows = new Map<AttributionCategory, AttributionRow>();
  let hasTrackingChange = false;

  for (const id of new Set([...before.keys(), ...after.keys()])) {
    const [first, last] = [before.get(id), after.get(id)];
    const [open, close] = [first?.value ?? 0, last?.value ?? 0];
    const entered = !first && heldBefore?.(id) === true;
    const tracked = !last || entered;
    const category = categoryOf(id);
    const contrib = tracked ? close - open : paidInto(category, first, last, realizedByAsset?.get(id));
    if (tracked && contrib !== 0) hasTrackingChange = true;

    const row = rows.get(category) ?? { category, open: 0, contrib: 0, revalPnl: 0, close: 0 };
    rows.set(category, {
      category,
      open: exact(row.open + open),
      contrib: exact(row.contrib + contrib),
      revalPnl: exact(row.revalPnl + close - open - contrib),
      close: exact(row.close + close),
    });
  }

  return {
    rows: [...rows.values()]
      .filter(({ open, contrib, revalPnl, close }) => open || contrib || revalPnl || close)
      .sort((a, b) => b.close - a.close),
    hasTrackingChange,
  };
}

/** `openNw` + `contribTotal` + `revalTotal` − `debtChange` = `closeNw`. */
export type PeriodBridge = {
  openNw: number;
  contribTotal: number;
  revalTotal: number;
  /** Positive: the household owes more. */
  debtChange: number;
  closeNw: number;
};

export function computePeriodBridge(
  rows: readonly AttributionRow[],
  openingDebt: number,
  closingDebt: number,
): PeriodBridge {
  const totalOf = (part: 'open' | 'contrib' | 'revalPnl' | 'close') => sumOf(rows, (row) => row[part]);
  return {
    openNw: exact(totalOf('open') - openingDebt),
    contribTotal: totalOf('contrib'),
    revalTotal: totalOf('revalPnl'),
    debtChange: exact(closingDebt - openingDebt),
    closeNw: exact(totalOf('close') - closingDebt),
  };
}
