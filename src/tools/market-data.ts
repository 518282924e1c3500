import type { CurrencyCode } from '@/core/currencies';
import { isCalendarDate } from '@/core/dates';

// Every price is in US dollars or against the US dollar. A symbol is the code of what is priced, followed
// by the code that it is priced in.

/** In the order of the rows. */
export const MARKET_CURRENCIES = [
  'USD',
  'EUR',
  'GBP',
  'JPY',
  'CNY',
  'HKD',
  'SGD',
  'KRW',
  'AUD',
  'CAD',
  'VND',
] as const satisfies readonly CurrencyCode[];

export const MARKET_ASSETS = [
  { id: 'gold', symbol: 'XAUUSD', group: 'metal' },
  { id: 'silver', symbol: 'XAGUSD', group: 'metal' },
  { id: 'bitcoin', symbol: 'BTCUSD', group: 'crypto' },
  { id: 'ethereum', symbol: 'ETHUSD', group: 'crypto' },
] as const;
export type MarketAssetId = (typeof MARKET_ASSETS)[number]['id'];

/** In a troy ounce, which metals are priced by, and in a lượng. */
const OUNCE_GRAMS = 31.1034768;
const LUONG_GRAMS = 37.5;

type MarketQuote = { symbol: string; price: number; /** An instant. */ fetchedAt: string };
/** The last price of a UTC day. */
type MarketClose = { symbol: string; day: string; close: number };

export type MarketData = {
  quotes: MarketQuote[];
  daily: MarketClose[];
  /** Some prices are older than they should be. */
  partial: boolean;
};

export type MarketAnswer = { ok: true; data: MarketData } | { ok: false; fail: 'not_configured' | 'error' };

const isPrice = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0;

type Fields = { [field: string]: unknown };

function quoteFrom(entry: unknown): MarketQuote[] {
  const { symbol, price, fetchedAt }: Fields = Object(entry);
  const dated = typeof fetchedAt === 'string' && isCalendarDate(fetchedAt.slice(0, 10));
  return typeof symbol === 'string' && isPrice(price) && dated ? [{ symbol, price, fetchedAt }] : [];
}

function closeFrom(entry: unknown): MarketClose[] {
  const { symbol, day, close }: Fields = Object(entry);
  return typeof symbol === 'string' && isCalendarDate(day) && isPrice(close) ? [{ symbol, day, close }] : [];
}

/** Checks the body of an answer; `httpStatus` is that of a call that failed with one. */
export function parseMarketReply(body: unknown, httpStatus: number | null = null): MarketAnswer {
  const { status, quotes: listed, daily: closes, partial }: Fields = Object(body);
  const missing = httpStatus === 404 && typeof status !== 'string';
  if (status === 'not_configured' || missing) return { ok: false, fail: 'not_configured' };
  const quotes = status === 'ok' && Array.isArray(listed) ? listed.flatMap(quoteFrom) : [];
  if (quotes.length === 0) return { ok: false, fail: 'error' };
  const daily = Array.isArray(closes) ? closes.flatMap(closeFrom) : [];
  return { ok: true, data: { quotes, daily, partial: partial === true } };
}

/** The currency that prices are shown in, or null when there are none in it. */
export function marketCurrencyOf(code: string | null | undefined): CurrencyCode | null {
  return MARKET_CURRENCIES.find((currency) => currency === code) ?? null;
}

export const perGram = (pricePerOunce: number) => pricePerOunce / OUNCE_GRAMS;
export const perLuong = (pricePerOunce: number) => perGram(pricePerOunce) * LUONG_GRAMS;

/** How many decimals a rate is shown with. */
export function rateDigits(value: number): number {
  if (value >= 1000) return 0;
  return value >= 100 ? 2 : 4;
}
