import { addDays } from '@/core/calendar';
import { groupedBy } from '@/core/grouped';
import { compareCode } from '@/core/sorting';

import { MARKET_ASSETS, MARKET_CURRENCIES, type MarketAssetId, type MarketData } from './market-data';

/** `day` is a UTC day. */
type MarketPoint = { day: string; value: number };

/** What one currency or asset is worth in the display currency. */
export type MarketRow = {
  /** "fx:EUR", "asset:gold". */
  key: string;
  group: 'fx' | 'metal' | 'crypto';
  /** One of the two is set. */
  currency: string | null;
  asset: MarketAssetId | null;
  /** One unit of `from` is worth `value` units of `to`; an asset has no `from`. */
  from: string | null;
  to: string;
  /** Of currencies at least 1: the pair is turned round where it would be less. */
  value: number;
  /** When the oldest price behind it was taken. */
  fetchedAt: string;
  prev: MarketPoint | null;
  /** Since `prev`. */
  changePct: number | null;
  /** The last values, oldest first. */
  spark: number[];
};

export type MarketSeries = {
  row: MarketRow;
  /** Oldest first; the last one is the row's value. */
  points: MarketPoint[];
};

const SPARK_VALUES = 30;

type Prices = ReadonlyMap<string, number>;

/** How something is priced in the display currency: from which symbols, and what they make. */
type PriceLeg = { symbols: string[]; valueOf: (prices: Prices) => number | null };

const dollarSymbols = (currency: string) => (currency === 'USD' ? [] : [`${currency}USD`, `USD${currency}`]);

/** US dollars for one unit of a currency. */
function usdPer(currency: string, prices: Prices): number | null {
  if (currency === 'USD') return 1;
  const direct = prices.get(`${currency}USD`) ?? 0;
  if (direct > 0) return direct;
  const inverse = prices.get(`USD${currency}`) ?? 0;
  return inverse > 0 ? 1 / inverse : null;
}

function legOf(symbols: string[], usdOf: (prices: Prices) => number | null, display: string): PriceLeg {
  return {
    symbols: [...symbols, ...dollarSymbols(display)],
    valueOf(prices) {
      const [worth, unit] = [usdOf(prices), usdPer(display, prices)];
      return worth && unit ? worth / unit : null;
    },
  };
}

function fxLeg(currency: string, display: string): PriceLeg {
  return legOf(dollarSymbols(currency), (prices) => usdPer(currency, prices), display);
}

function assetLeg(symbol: string, display: string): PriceLeg {
  return legOf([symbol], (prices) => prices.get(symbol) ?? null, display);
}

type Day = readonly [day: string, closes: Prices];

function pricesByDay({ daily }: MarketData): Day[] {
  return [...groupedBy(daily, ({ day }) => day)]
    .map(([day, closes]): Day => [day, new Map(closes.map(({ symbol, close }) => [symbol, close]))])
    .sort(([a], [b]) => compareCode(a, b));
}

/** The values of the days before one; a day counts when it has every price that is needed. */
function dayPoints(days: readonly Day[], leg: PriceLeg, inverted: boolean, before: string): MarketPoint[] {
  return days.flatMap(([day, closes]) => {
    const value = day < before ? leg.valueOf(closes) : null;
    return value ? [{ day, value: inverted ? 1 / value : value }] : [];
  });
}

type Subject = Pick<MarketRow, 'key' | 'group' | 'currency' | 'asset'> & { leg: PriceLeg };

function subjectsIn(display: string, extraCurrencies: readonly string[]): Subject[] {
  const currencies = new Set([...extraCurrencies, ...MARKET_CURRENCIES]);
  currencies.delete(display);
  return [
    ...Array.from(currencies, (currency): Subject => ({
      key: `fx:${currency}`,
      group: 'fx',
      currency,
      asset: null,
      leg: fxLeg(currency, display),
    })),
    ...MARKET_ASSETS.map(({ id, symbol, group }): Subject => ({
      key: `asset:${id}`,
      group,
      currency: null,
      asset: id,
      leg: assetLeg(symbol, display),
    })),
  ];
}

function seriesIn(data: MarketData, display: string, subjects: readonly Subject[]): MarketSeries[] {
  const prices = new Map(data.quotes.map(({ symbol, price }) => [symbol, price]));
  const times = new Map(data.quotes.map(({ symbol, fetchedAt }) => [symbol, fetchedAt]));
  const days = pricesByDay(data);
  return subjects.flatMap(({ leg, ...subject }) => {
    const worth = leg.valueOf(prices);
    const [fetchedAt] = leg.symbols.flatMap((symbol) => times.get(symbol) ?? []).sort(compareCode);
    if (!worth || !fetchedAt) return [];
    const { currency } = subject;
    const inverted = currency !== null && worth < 1;
    const value = inverted ? 1 / worth : worth;
    const day = fetchedAt.slice(0, 10);
    const earlier = dayPoints(days, leg, inverted, day);
    const points = [...earlier, { day, value }];
    const prev = earlier.at(-1) ?? null;
    const row: MarketRow = {
      ...subject,
      from: inverted ? display : currency,
      to: inverted ? currency : display,
      value,
      fetchedAt,
      prev,
      changePct: prev && ((value - prev.value) / prev.value) * 100,
      spark: points.slice(-SPARK_VALUES).map((point) => point.value),
    };
    return [{ row, points }];
  });
}

/** Currencies first, the extra ones before all others, then metals and crypto assets; what has no price is left out. */
export function marketRows(
  data: MarketData,
  display: string,
  extraCurrencies: readonly string[] = [],
): MarketRow[] {
  return seriesIn(data, display, subjectsIn(display, extraCurrencies)).map(({ row }) => row);
}

/** The row with its whole history; null when there is no such row. */
export function marketSeries(data: MarketData, key: string, display: string): MarketSeries | null {
  const extra = key.startsWith('fx:') ? [key.slice(3)] : [];
  const subjects = subjectsIn(display, extra).filter((subject) => subject.key === key);
  return seriesIn(data, display, subjects)[0] ?? null;
}

/** In days. */
export const MARKET_RANGES = [30, 7, 90, 365, 'all'] as const;
export type MarketRange = (typeof MARKET_RANGES)[number];
export const DEFAULT_MARKET_RANGE: MarketRange = 30;

/** Both ends included. */
export function pointsInRange(points: readonly MarketPoint[], range: MarketRange): readonly MarketPoint[] {
  const last = points.at(-1);
  if (!last || range === 'all') return points;
  const first = addDays(last.day, -range);
  return points.filter(({ day }) => day >= first);
}

type RangeStats = {
  first: MarketPoint;
  last: MarketPoint;
  changePct: number;
  high: number;
  low: number;
};

/** Null for less than two points. */
export function rangeStats(points: readonly MarketPoint[]): RangeStats | null {
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last || points.length < 2) return null;
  const values = points.map(({ value }) => value);
  return {
    first,
    last,
    changePct: ((last.value - first.value) / first.value) * 100,
    high: Math.max(...values),
    low: Math.min(...values),
  };
}
