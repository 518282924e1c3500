import { isRecord, type Settings } from './serving.ts';

// Every source answers without a key. What each one sends is checked before anybody sees it.

/** Symbol to price: units of a currency for one US dollar, or US dollars for an ounce or a coin. */
export type Prices = Record<string, number>;
/** Day, as "YYYY-MM-DD" in UTC, to that day's last prices. */
type History = Map<string, Prices>;
export type Sources = {
  /** `recent` are the prices of the last day, which the next ones cannot be far from. */
  latest(recent: Prices): Promise<Prices>;
  history(from: string, to: string): Promise<History>;
};
type Get = (address: string, headers?: Record<string, string>) => Promise<unknown>;

/** The lowest and highest price that can be true: outside them a source has mixed up units or direction. */
const plausible: Record<string, [number, number]> = {
  USDEUR: [0.4, 2.5],
  USDGBP: [0.3, 2.5],
  USDJPY: [40, 500],
  USDCNY: [3, 20],
  USDHKD: [5, 12],
  USDSGD: [0.6, 3],
  USDKRW: [400, 5000],
  USDAUD: [0.6, 4],
  USDCAD: [0.6, 4],
  USDVND: [10_000, 100_000],
  XAUUSD: [500, 50_000],
  XAGUSD: [5, 1000],
  BTCUSD: [1000, 10_000_000],
  ETHUSD: [50, 1_000_000],
};
export const symbols = Object.keys(plausible);
const currencies = symbols.filter((symbol) => symbol.startsWith('USD')).map((symbol) => symbol.slice(3));

/** Nobody publishes on weekends and long holidays; a price older than this many days has been given up. */
const longestBreak = 10;
const dayMs = 86_400_000;

const isTrue = (symbol: string, price: unknown): price is number => {
  const [low, high] = plausible[symbol] ?? [Infinity, 0];
  return typeof price === 'number' && price >= low && price <= high;
};

const isNear = (price: number, recent = price) => price < recent * 1.5 && price > recent / 1.5;

const isFresh = (at: unknown) => typeof at === 'string' && Date.parse(at) > Date.now() - longestBreak * dayMs;

const rows = (answer: unknown) => (Array.isArray(answer) ? answer.filter(isRecord) : []);

/** Reference rates of central banks, a row for each day and currency: {date, base, quote, rate}. */
async function bankRates(get: Get, base: string, quotes: string[], range = '') {
  const answer = await get(
    `https://api.frankfurter.dev/v2/rates?base=${base}&quotes=${quotes.join(',')}${range}`,
  );
  return rows(answer).map(({ date, quote, rate }) => ({
    day: String(date),
    symbol: `${base}${String(quote)}`,
    price: rate,
  }));
}

const bankQuotes: [base: string, quotes: string[]][] = [
  ['USD', currencies],
  ['XAU', ['USD']],
  ['XAG', ['USD']],
];

async function latestBankRates(get: Get, base: string, quotes: string[]): Promise<Record<string, unknown>> {
  const found = await bankRates(get, base, quotes);
  return Object.fromEntries(
    found.filter(({ day }) => isFresh(day)).map(({ symbol, price }) => [symbol, price]),
  );
}

/** A trading place's rates for one unit: {data: {rates: {code: "text"}}}. */
async function exchangeRates(get: Get, unit: string): Promise<Record<string, unknown>> {
  const answer = await get(`https://api.coinbase.com/v2/exchange-rates?currency=${unit}`);
  const data = isRecord(answer) && isRecord(answer.data) ? answer.data.rates : null;
  const rates = isRecord(data) ? data : {};
  return unit === 'USD'
    ? Object.fromEntries(currencies.map((code) => [`USD${code}`, Number(rates[code])]))
    : { [`${unit}USD`]: Number(rates.USD) };
}

/** The market price of one thing: {price, updatedAt}. */
async function spotPrice(get: Get, unit: string): Promise<Record<string, unknown>> {
  const answer = await get(`https://api.gold-api.com/price/${unit}`);
  return isRecord(answer) && isFresh(answer.updatedAt) ? { [`${unit}USD`]: answer.price } : {};
}

/** Daily candles [seconds, open, high, low, close, …], prices as texts, under the market's own name. */
async function coinCloses(get: Get, unit: string, market: string, from: string) {
  const since = Date.parse(from) / 1000 - 1;
  const answer = await get(
    `https://api.kraken.com/0/public/OHLC?pair=${market}&interval=1440&since=${since}`,
  );
  const result = isRecord(answer) && isRecord(answer.result) ? answer.result : {};
  const candles: unknown[] = Object.values(result).find(Array.isArray) ?? [];
  return candles.filter(Array.isArray).map((candle: unknown[]) => ({
    day: new Date(Number(candle[0]) * 1000).toISOString().slice(0, 10),
    symbol: `${unit}USD`,
    price: Number(candle[4]),
  }));
}

/** Which source to ask for what, and whom to ask when it fails. */
const latestSources: { wanted: string[]; ask: ((get: Get) => Promise<Record<string, unknown>>)[] }[] = [
  {
    wanted: currencies.map((code) => `USD${code}`),
    ask: [(get) => latestBankRates(get, 'USD', currencies), (get) => exchangeRates(get, 'USD')],
  },
  ...['XAU', 'XAG'].map((metal) => ({
    wanted: [`${metal}USD`],
    ask: [(get: Get) => spotPrice(get, metal), (get: Get) => latestBankRates(get, metal, ['USD'])],
  })),
  ...['BTC', 'ETH'].map((coin) => ({
    wanted: [`${coin}USD`],
    ask: [(get: Get) => exchangeRates(get, coin), (get: Get) => spotPrice(get, coin)],
  })),
];

function publicSources(get: Get): Sources {
  return {
    async latest(recent) {
      const found: Prices = {};
      await Promise.all(
        latestSources.map(async ({ wanted, ask }) => {
          for (const source of ask) {
            const prices = await source(get).catch(() => null);
            for (const symbol of wanted) {
              const price = prices?.[symbol];
              if (!(symbol in found) && isTrue(symbol, price) && isNear(price, recent[symbol]))
                found[symbol] = price;
            }
            if (wanted.every((symbol) => symbol in found)) return;
          }
        }),
      );
      return found;
    },
    async history(from, to) {
      const lists = [
        ...bankQuotes.map(([base, quotes]) => bankRates(get, base, quotes, `&from=${from}&to=${to}`)),
        coinCloses(get, 'BTC', 'XBTUSD', from),
        coinCloses(get, 'ETH', 'ETHUSD', from),
      ];
      const found = await Promise.all(lists.map((list) => list.catch(() => [])));
      return byDay(found.flat());
    },
  };
}

function byDay(closes: { day: string; symbol: string; price: unknown }[]): History {
  const history: History = new Map();
  for (const { day, symbol, price } of closes) {
    if (!isTrue(symbol, price)) continue;
    const prices = history.get(day) ?? {};
    prices[symbol] = price;
    history.set(day, prices);
  }
  return history;
}

/** One service of the operator's choice in place of all others. */
function ownSource(get: Get, address: string, key: string): Sources {
  const read = async (from = '', to = '') => {
    const url = new URL(address);
    if (from) url.searchParams.set('from', from);
    if (to) url.searchParams.set('to', to);
    return rows(await get(url.href, { Authorization: `Bearer ${key}` })).map((row) => {
      const symbol = String(row.symbol);
      const turned = `USD${symbol.slice(0, 3)}`;
      const price = row.price ?? row.close;
      const found = { at: row.at, day: String(row.day), symbol, price };
      // A currency may come as dollars for one unit.
      return turned in plausible && symbol.endsWith('USD')
        ? { ...found, symbol: turned, price: 1 / Number(price) }
        : found;
    });
  };
  return {
    async latest(recent) {
      const prices: Prices = {};
      for (const { at, symbol, price } of await read().catch(() => [])) {
        if (isFresh(at) && isTrue(symbol, price) && isNear(price, recent[symbol])) prices[symbol] = price;
      }
      return prices;
    },
    history: async (from, to) => byDay(await read(from, to)),
  };
}

export function priceSources(settings: Settings, fetch: typeof globalThis.fetch): Sources {
  const get: Get = async (address, headers) => {
    const { host } = new URL(address);
    try {
      const answer = await fetch(address, { headers, signal: AbortSignal.timeout(10_000) });
      if (!answer.ok) throw new Error(`it answered ${answer.status}`);
      return await answer.json();
    } catch (error) {
      console.warn(`No prices from ${host}:`, error instanceof Error ? error.message : error);
      throw error;
    }
  };
  return settings.PRICES_URL
    ? ownSource(get, settings.PRICES_URL, settings.PRICES_KEY ?? '')
    : publicSources(get);
}
