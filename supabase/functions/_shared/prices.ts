import type { SupabaseClient } from '@supabase/supabase-js';

import { priceSources, symbols, type Prices, type Sources } from './price-sources.ts';
import { connect, type Call, type Host } from './serving.ts';

type Quote = { symbol: string; price: number; fetched_at: string };
export type Close = { symbol: string; day: string; close: number };

const minute = 60_000;
export const hour = 60 * minute;
const dayMs = 24 * hour;

export const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10);

const isPast = (time: string, age: number) => Date.parse(time) < Date.now() - age;

/** Whether any price is missing or was read longer ago than `age`, in milliseconds. */
export const isOld = (quotes: Quote[], age: number) =>
  symbols.some((symbol) => {
    const quote = quotes.find((entry) => entry.symbol === symbol);
    return !quote || isPast(quote.fetched_at, age);
  });

/** One run at a time, which everybody waits for; after one that left something open, a rest in milliseconds. */
function paced<Input extends unknown[]>(rest: number, work: (...input: Input) => Promise<boolean>) {
  let running: Promise<void> | undefined;
  let restUntil = 0;
  return async (...input: Input) => {
    if (!running && Date.now() < restUntil) return;
    running ??= work(...input)
      .catch((error: unknown) => {
        console.warn('Prices were not refreshed:', error instanceof Error ? error.message : error);
        return false;
      })
      .then((complete) => {
        running = undefined;
        if (!complete) restUntil = Date.now() + rest;
      });
    await running;
  };
}

/** How long somebody who can be shown older prices waits for new ones, in milliseconds. */
const patience = 2500;

/** Waits for `work` only so long; it goes on behind the answer. */
async function patiently(work: Promise<void>, host: Host) {
  host.waitUntil?.(work);
  let timer: ReturnType<typeof setTimeout> | undefined;
  const enough = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, patience);
  });
  await Promise.race([work, enough]);
  clearTimeout(timer);
}

async function readQuotes(store: SupabaseClient): Promise<Quote[]> {
  const { data, error } = await store.from('market_quotes').select('symbol, price, fetched_at');
  if (error) throw error;
  // The database may write times in its own zone; the app reads the UTC day off their beginning.
  return data.map((quote) => ({ ...quote, fetched_at: new Date(quote.fetched_at).toISOString() }));
}

async function readCloses(store: SupabaseClient, from: string): Promise<Close[]> {
  const { data, error } = await store
    .from('market_closes')
    .select('symbol, day, close')
    .gte('day', from)
    .order('day')
    .order('symbol');
  if (error) throw error;
  return data;
}

/** A day's prices are written over until the day is over: the last ones stay as its close. */
const refreshQuotes = paced(minute, async (store: SupabaseClient, sources: Sources) => {
  const lastDay = (await readQuotes(store)).filter(({ fetched_at }) => !isPast(fetched_at, dayMs));
  const recent = Object.fromEntries(lastDay.map(({ symbol, price }) => [symbol, price]));
  const latest = await sources.latest(recent);
  // A source that answers in a new form fails without an error.
  const missing = symbols.filter((symbol) => !(symbol in latest));
  if (missing.length > 0) console.warn('No source has a price for', missing.join(', '));
  const found = Object.entries(latest);
  if (found.length === 0) return false;
  const fetched_at = new Date().toISOString();
  const quotes = await store
    .from('market_quotes')
    .upsert(found.map(([symbol, price]) => ({ symbol, price, fetched_at })));
  if (quotes.error) throw quotes.error;
  // Older prices count too, so that every symbol has its close on the same days.
  const day = dayOf(Date.now());
  const known = (await readQuotes(store)).map(({ symbol, price }) => ({ symbol, day, close: price }));
  const closes = await store.from('market_closes').upsert(known);
  if (closes.error) throw closes.error;
  return missing.length === 0;
});

/** The days from `from` to yesterday on which a symbol has no close, oldest first. */
function gaps(closes: Close[], from: string): string[] {
  const counts = new Map<string, number>();
  for (const { day } of closes) counts.set(day, (counts.get(day) ?? 0) + 1);
  const days: string[] = [];
  for (let time = Date.parse(from); dayOf(time) < dayOf(Date.now()); time += dayMs) {
    if ((counts.get(dayOf(time)) ?? 0) < symbols.length) days.push(dayOf(time));
  }
  return days;
}

/** Fills missing closes; where a market was shut, its last price before holds on. */
const fillGaps = paced(10 * minute, async (store: SupabaseClient, sources: Sources, missing: string[]) => {
  const [first = '', last = ''] = [missing[0], missing.at(-1)];
  const history = await sources.history(dayOf(Date.parse(first) - 10 * dayMs), last);
  const held: Prices = {};
  const wanted = new Set(missing);
  const found: Close[] = [];
  for (let time = Date.parse(first) - 10 * dayMs; dayOf(time) <= last; time += dayMs) {
    const day = dayOf(time);
    Object.assign(held, history.get(day));
    if (!wanted.has(day)) continue;
    for (const [symbol, close] of Object.entries(held)) found.push({ symbol, day, close });
  }
  if (found.length === 0) return false;
  const { error } = await store.from('market_closes').upsert(found, { ignoreDuplicates: true });
  if (error) throw error;
  return found.length === missing.length * symbols.length;
});

export function market({ settings, host }: Call) {
  const store = connect(settings, 'SUPABASE_SECRET_KEYS', host.fetch);
  const sources = priceSources(settings, host.fetch);
  return {
    /** The latest prices, read anew when one is older than `age`. */
    quotes: async (age: number): Promise<Quote[]> => {
      const quotes = await readQuotes(store);
      if (!isOld(quotes, age)) return quotes;
      const refreshed = refreshQuotes(store, sources);
      await (quotes.length === symbols.length ? patiently(refreshed, host) : refreshed);
      return readQuotes(store);
    },
    closes: async (from: string): Promise<Close[]> => {
      const closes = await readCloses(store, from);
      const missing = gaps(closes, from);
      if (missing.length === 0) return closes;
      const filled = fillGaps(store, sources, missing);
      await (closes.length > missing.length * symbols.length ? patiently(filled, host) : filled);
      return readCloses(store, from);
    },
  };
}
