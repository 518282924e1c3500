import { addDays } from '@/core/calendar';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import { roundDown } from '@/core/number-format';
import { pctChange } from '@/core/pct-change';
import { type Asset, isActive, type Liability, type Snapshot } from '@/core/records';
import { today } from '@/core/today';
import { FILTER_ALL, isHeldBy } from '@/household/owner-selection';
import { type DateRange, fromMonthsBefore, inRange } from '@/ledger/date-range';

// Assets and debts come in as they stand today, in the household's base currency.

export type OwnersOf = (assetId: string) => readonly string[];

type NetWorthFigures = {
  totalAssets: number;
  totalLiabilities: number;
  netWorth: number;
  investedCapital: number;
  holdingsCount: number;
  /** Of the assets that have a cost basis. */
  unrealizedPnl: number;
};

/** The household's wealth; every screen takes it from here. */
export function computeNetWorth(
  assets: readonly Asset[],
  liabilities: readonly Liability[],
): NetWorthFigures {
  const held = assets.filter(isActive);
  const totalAssets = sumOf(held, (asset) => asset.current_value);
  const totalLiabilities = sumOf(liabilities.filter(isActive), (debt) => debt.current_balance);
  return {
    totalAssets,
    totalLiabilities,
    netWorth: exact(totalAssets - totalLiabilities),
    investedCapital: sumOf(held, (asset) => asset.principal),
    holdingsCount: held.length,
    unrealizedPnl: sumOf(held, ({ current_value, principal }) =>
      principal > 0 ? current_value - principal : 0,
    ),
  };
}

/** Percent gained on the principal; null without one. */
export function assetPnlPct({ current_value, principal }: Pick<Asset, 'current_value' | 'principal'>) {
  return principal > 0 ? ((current_value - principal) / principal) * 100 : null;
}

/**
 * What each of several owners has of an amount, in their order: equal parts in whole smallest units of the currency, and the
 * last one the rest, so that together they make the amount.
 */
export function equalParts(amount: number, count: number, decimals: number): number[] {
  const scale = 10 ** decimals;
  const units = Math.round(amount * scale);
  const each = Math.floor(units / count);
  const last = units - each * (count - 1);
  return Array.from({ length: count }, (_, place) => (place < count - 1 ? each : last) / scale);
}

/** A member's view counts an equal share of what several own together. */
export function filterAssetsByOwner(
  assets: readonly Asset[],
  holder: string,
  ownersOf: OwnersOf,
  decimals: number,
): readonly Asset[] {
  if (holder === FILTER_ALL) return assets;
  return assets.flatMap((asset) => {
    const owners = ownersOf(asset.id);
    if (!isHeldBy(holder, owners)) return [];
    if (owners.length < 2) return asset;
    const partOf = (amount: number) =>
      equalParts(amount, owners.length, decimals)[owners.indexOf(holder)] ?? 0;
    return { ...asset, current_value: partOf(asset.current_value), principal: partOf(asset.principal) };
  });
}

/** Debts are never shared out. */
export function filterLiabilitiesByOwner(
  liabilities: readonly Liability[],
  holder: string,
): readonly Liability[] {
  return liabilities.filter(({ owner_id }) => isHeldBy(holder, owner_id ? [owner_id] : []));
}

export function monthAgoISO(day: string = today()): string {
  return fromMonthsBefore(1, day);
}

export type NetWorthTrend = {
  has: boolean;
  /** Oldest first, today's last. */
  values: readonly number[];
  dates: readonly string[];
  growthAbs: number | null;
  growthPct: number | null;
  sinceDate: string | null;
};

const NO_TREND: NetWorthTrend = {
  has: false,
  values: [],
  dates: [],
  growthAbs: null,
  growthPct: null,
  sinceDate: null,
};

const HALF_A_MONTH = 15; // In days.

/**
 * The range from the latest closing before it on, unless that is long ago: the closing of 31 December, not that of 31 January, is
 * where the year since 5 January began.
 */
export function fromClosingBefore({ from, to }: DateRange, snapshots: readonly Snapshot[]): DateRange {
  const before = from && snapshots.findLast(({ as_of }) => as_of <= from)?.as_of;
  return { from: before && before >= addDays(from, -HALF_A_MONTH) ? before : from, to };
}

type TrendInput = {
  /** Oldest first. */
  snapshots: readonly Snapshot[];
  range: DateRange;
  /** Closings are not split by owner, so a person's view has no trend. */
  enabled: boolean;
  liveNetWorth: number;
  today?: string;
};

export function buildNetWorthTrend({
  snapshots,
  range,
  enabled,
  liveNetWorth,
  today: now = today(),
}: TrendInput): NetWorthTrend {
  const closings = enabled ? snapshots.filter(({ as_of }) => inRange(as_of, range)) : [];
  const first = closings[0];
  if (!first) return NO_TREND;
  const growthAbs = exact(liveNetWorth - first.net_worth);
  return {
    has: true,
    values: [...closings.map(({ net_worth }) => net_worth), liveNetWorth],
    dates: [...closings.map(({ as_of }) => as_of), now],
    growthAbs,
    growthPct: first.net_worth > 0 ? pctChange(liveNetWorth, first.net_worth) : null,
    sinceDate: first.as_of,
  };
}

/** A month's closing may come some days late; one that is older than this, in days, is not of a month ago. */
const ABOUT_A_MONTH = 42;

type MonthComparison = {
  /** The latest closing that is at least a month old. */
  base: Snapshot | null;
  /** It is much older than that. */
  old: boolean;
  assetsPct: number | null;
  liabilitiesPct: number | null;
};

type ComparisonInput = {
  /** Oldest first. */
  snapshots: readonly Snapshot[];
  netWorth: NetWorthFigures;
  enabled: boolean;
  today?: string;
};

export function oneMonthComparison({
  snapshots,
  netWorth,
  enabled,
  today: now = today(),
}: ComparisonInput): MonthComparison {
  const cutoff = monthAgoISO(now);
  const base = enabled ? (snapshots.findLast(({ as_of }) => as_of <= cutoff) ?? null) : null;
  return {
    base,
    old: base !== null && base.as_of < addDays(now, -ABOUT_A_MONTH),
    assetsPct: pctChange(netWorth.totalAssets, base?.total_assets),
    liabilitiesPct: pctChange(netWorth.totalLiabilities, base?.total_liabilities),
  };
}

/**
 * How many times the assets cover the debts, with the decimals to show; null without debts. Rounded down: "1.0" would say
 * that debts are covered when they are not.
 */
export function coverageOf({ totalAssets, totalLiabilities }: NetWorthFigures) {
  if (totalLiabilities <= 0) return null;
  const ratio = totalAssets / totalLiabilities;
  const decimals = ratio < 1 ? 2 : 1;
  return { ratio: roundDown(ratio, decimals), decimals };
}

/** The assets' percentage of assets and debts together. */
export function assetShareOfTotal({ totalAssets, totalLiabilities }: NetWorthFigures): number {
  const total = totalAssets + totalLiabilities;
  return total > 0 ? (totalAssets / total) * 100 : 100;
}

export function unrealizedPnlPct({ unrealizedPnl, investedCapital }: NetWorthFigures): number {
  return investedCapital > 0 ? (unrealizedPnl / investedCapital) * 100 : 0;
}
