/*
 * These tests ask the two price handlers for rates and quotes while made-up sources, keyed by host
 * in `world.answers`, stand in for the public ones. The first three share one backend, its stored
 * prices and a clock that moves only when told, so the second goes on from the prices and the hour
 * at which the first ended. The fixtures read `perDollar` and `dollars` at the moment of a
 * request, which lets a test change the market between two questions. The last two go back to the
 * real clock and try a source of the operator's choice.
 */
import assert from 'node:assert/strict';
import { after, before, mock, test } from 'node:test';

import { startTestBackend, type TestBackend } from '../../../local-backend/testing.ts';
import fxRate from '../fx-rate/handler.ts';
import marketQuotes from '../market-quotes/handler.ts';
import { priceSources } from './price-sources.ts';
import { answerOf, callerOf, startWorld, tokenOf } from './testing.ts';

let backend: TestBackend;
let world: Awaited<ReturnType<typeof startWorld>>;
let rateOf: ReturnType<typeof callerOf>;
let marketOf: ReturnType<typeof callerOf>;

/**
 * Only `Date` is mocked, so this ages stored prices without firing timeouts; those still run in
 * real time.
 */
const hours = (count: number) => mock.timers.tick(count * 3_600_000);
const dayBefore = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10);

const perDollar: Record<string, number> = {
  EUR: 0.8,
  GBP: 0.75,
  JPY: 157.1,
  CNY: 7.02,
  HKD: 7.78,
  SGD: 1.29,
  KRW: 1480,
  AUD: 1.51,
  CAD: 1.37,
  VND: 26_000,
};
/**
 * Tests change these values and do not put them back, so a later test starts from the last ones
 * set.
 */
const dollars: Record<string, number> = { XAU: 4200, XAG: 62.5, BTC: 90_000, ETH: 3100 };

/** Central banks publish on weekdays only. */
function bankRates({ url }: { url: URL }) {
  // Without `from` the answer holds today alone, whatever the weekday; with it, the weekdays up to
  // now. For a metal the quote is USD, which `perDollar` lacks, so the rate falls back to the
  // metal's own price.
  const base = url.searchParams.get('base')!;
  const from = url.searchParams.get('from');
  const quotes = url.searchParams.get('quotes')!.split(',');
  const days = [];
  for (let time = Date.parse(from ?? dayBefore(0)); time <= Date.now(); time += 86_400_000) {
    const weekday = new Date(time).getUTCDay();
    if (!from || (weekday !== 0 && weekday !== 6)) days.push(new Date(time).toISOString().slice(0, 10));
  }
  return days.flatMap((date) =>
    quotes.map((quote) => ({ date, base, quote, rate: perDollar[quote] ?? dollars[base] })),
  );
}

const exchangeRates = ({ url }: { url: URL }) => {
  const currency = url.searchParams.get('currency')!;
  // One percent above the bank rates, so that a result shows which source it came from: 26,000
  // dong becomes 26,260.
  const rates =
    currency === 'USD'
      ? Object.fromEntries(Object.entries(perDollar).map(([code, rate]) => [code, String(rate * 1.01)]))
      : { USD: String(dollars[currency]) };
  return { data: { currency, rates } };
};

const spotPrice = ({ url }: { url: URL }) => {
  const symbol = url.pathname.split('/')[2]!;
  return { symbol, price: dollars[symbol], currency: 'USD', updatedAt: new Date().toISOString() };
};

const candles = ({ url }: { url: URL }) => {
  const coin = url.searchParams.get('pair') === 'XBTUSD' ? 'BTC' : 'ETH';
  const list = [];
  const day = 86_400;
  // `since` is one second before a midnight, and rounding up to whole days brings back that
  // midnight as the first candle.
  for (
    let time = Math.ceil(Number(url.searchParams.get('since')) / day) * day;
    time < Date.now() / 1000;
    time += day
  )
    list.push([time, '1', '2', '1', String(dollars[coin]), '1', '10.5', 12]);
  // The list stands under a name other than the one asked for, and beside a number: the reader has
  // to take the first array it finds.
  return { error: [], result: { [`X${coin}ZUSD`]: list, last: 0 } };
};

before(async () => {
  // A Monday: the days before it had no bank rates.
  mock.timers.enable({ apis: ['Date'], now: Date.parse('2026-12-21T09:00:00Z') });
  [backend, world] = await Promise.all([startTestBackend(), startWorld()]);
  const token = await tokenOf(await backend.signUp('prices@example.com'));
  rateOf = callerOf(backend, fxRate, token, world);
  marketOf = callerOf(backend, marketQuotes, token, world);
});
after(() => Promise.all([backend.close(), world.close()]));

type Market = {
  status: string;
  partial: boolean;
  quotes: { symbol: string; price: number; fetchedAt: string }[];
  daily: { symbol: string; day: string; close: number }[];
};
const pricesIn = (answer: unknown) =>
  Object.fromEntries((answer as Market).quotes.map(({ symbol, price }) => [symbol, price]));

test('prices come from public sources, with their past, and outlive a source', async () => {
  assert.deepEqual(await rateOf({ from: 'USD', to: 'VND' }), { code: 502, status: 'error' });

  Object.assign(world.answers, {
    'api.frankfurter.dev': bankRates,
    'api.coinbase.com': exchangeRates,
    'api.gold-api.com': spotPrice,
    'api.kraken.com': candles,
  });
  // Six minutes, because a failed refresh is followed by a rest of one minute in which no source
  // would be asked.
  hours(0.1);
  const rate = await rateOf({ from: 'EUR', to: 'VND' });
  // 26,000 dong and 0.8 euros for a dollar make 26,000 / 0.8 = 32,500 dong for a euro.
  assert.deepEqual(rate, {
    code: 200,
    status: 'ok',
    rate: 32_500,
    fetchedAt: rate.fetchedAt,
    source: 'market_quotes',
  });
  assert.equal(Date.parse(String(rate.fetchedAt)), Date.now());

  const first = (await marketOf({ days: 30 })) as unknown as Market;
  assert.equal(first.partial, false);
  const expected = Object.fromEntries([
    ...Object.entries(perDollar).map(([code, price]) => [`USD${code}`, price]),
    ...Object.entries(dollars).map(([code, price]) => [`${code}USD`, price]),
  ]);
  assert.deepEqual(pricesIn(first), expected);
  // Today's closes come from the refresh, earlier ones from the history. Weekends have no bank
  // rates and must show Friday's, which are the same here because the fixture's prices have not
  // changed yet.
  for (let days = 0; days <= 30; days++) {
    const closes = first.daily.filter(({ day }) => day === dayBefore(days));
    assert.deepEqual(Object.fromEntries(closes.map(({ symbol, close }) => [symbol, close])), expected);
  }

  const before = world.asked.length;
  await Promise.all([marketOf({ days: 30 }), rateOf({ from: 'VND', to: 'USD' })]);
  assert.equal(world.asked.length, before, 'fresh prices are not read again');

  // The first source for currencies is silent, the one for metals gives grams: the second ones help out.
  hours(4);
  Object.assign(dollars, { BTC: 95_000, XAG: 65 });
  delete world.answers['api.frankfurter.dev'];
  // Half of 4200 is 2100, a possible price for gold, but below 4200 / 1.5 = 2800 and so too far
  // from the last one. Silver at 32.5 fails likewise against 62.5. The bank rates that would help
  // out are gone too, so both metals keep their stored prices.
  world.answers['api.gold-api.com'] = (asked) => ({
    ...spotPrice(asked),
    price: spotPrice(asked).price! / 2,
  });
  const { mock: warnings } = mock.method(console, 'warn', () => {});
  const second = await marketOf({ days: 1 });
  // The warning passes its text and the symbols as separate arguments, hence the joining.
  const told = warnings.calls.map((call) => call.arguments.join(' '));
  assert.ok(told.includes('No source has a price for XAUUSD, XAGUSD'), 'the log names what is missing');
  warnings.restore();
  const prices = pricesIn(second);
  assert.deepEqual([prices.USDVND, prices.BTCUSD, prices.XAUUSD], [26_260, 95_000, 4200]);
  assert.equal(second.partial, true, 'gold and silver are the older ones');
  assert.equal(prices.XAGUSD, 62.5);

  hours(24);
  Object.assign(world.answers, { 'api.frankfurter.dev': bankRates, 'api.gold-api.com': spotPrice });
  const third = (await marketOf({ days: 2 })) as unknown as Market;
  assert.deepEqual([third.partial, pricesIn(third).XAGUSD], [false, 65]);
  // Sunday was filled from the history at 90,000. Monday was first stored at 90,000 and written
  // over with 95,000 four hours later; Tuesday has today's price.
  assert.deepEqual(
    third.daily.filter(({ symbol }) => symbol === 'BTCUSD').map(({ close }) => close),
    [90_000, 95_000, 95_000],
    'the last price of a day stays as its close',
  );
});

test('a source that hangs keeps nobody waiting who can be shown older prices', async () => {
  hours(4);
  dollars.BTC = 99_000;
  const { promise: released, resolve: release } = Promise.withResolvers<void>();
  // A copy, since the loop replaces the entries that it wraps and the end of the test puts them
  // back.
  const working = { ...world.answers };
  for (const [name, answer] of Object.entries(working))
    world.answers[name] = async (asked) => {
      await released;
      return answer(asked);
    };
  // This takes about 2.5 real seconds, the time the handler waits when it has a stored price for
  // all symbols.
  const older = (await marketOf({ days: 2 })) as unknown as Market;
  assert.deepEqual([older.partial, pricesIn(older).BTCUSD], [true, 95_000]);

  // What was begun is finished behind the answer.
  release();
  let newer = older;
  // A question asked while the refresh still runs joins it instead of starting another, so a few
  // tries are enough.
  for (let tries = 0; newer.partial && tries < 10; tries++)
    newer = (await marketOf({ days: 2 })) as unknown as Market;
  assert.equal(pricesIn(newer).BTCUSD, 99_000);
  Object.assign(world.answers, working);
});

test('what cannot be asked is refused', async () => {
  // The same currency twice, no target, and a metal where a currency belongs.
  const bodies = [{ from: 'USD', to: 'USD' }, { from: 'USD' }, { from: 'USD', to: 'XAU' }];
  for (const body of bodies) assert.deepEqual(await rateOf(body), { code: 400, status: 'invalid' });
  const stranger = callerOf(backend, marketQuotes, 'nobody', world);
  assert.deepEqual(await stranger({ days: 1 }), { code: 401, status: 'error' });
  const preflight = await fxRate(new Request('http://localhost', { method: 'OPTIONS' }), {});
  assert.equal(preflight.headers.get('Access-Control-Allow-Origin'), '*');
});

test('a service of the operator replaces the public sources', async () => {
  // From here the real clock runs, and `hours` can no longer be used.
  mock.timers.reset();
  const at = new Date().toISOString();
  // Requests for the past carry `from` and get nothing. The gold price is dated far beyond the ten
  // days that count as fresh, so it is dropped.
  world.answers['own.example'] = ({ url, headers }) =>
    headers.authorization === 'Bearer own-key' && !url.searchParams.has('from')
      ? [
          { symbol: 'EURUSD', price: 1.25, at },
          { symbol: 'USDVND', price: 26_000, at },
          { symbol: 'XAUUSD', price: 4100, at: '2020-01-01T00:00:00Z' },
        ]
      : [];
  process.env.PRICES_URL = `${world.place}/own.example/prices`;
  process.env.PRICES_KEY = 'own-key';
  const own = await startTestBackend();
  try {
    const client = await own.signUp('own@example.com');
    const ask = async (name: string, body: object) => answerOf(await client.functions.invoke(name, { body }));
    assert.equal((await ask('fx-rate', { from: 'EUR', to: 'VND' })).rate, 32_500);
    assert.equal((await ask('fx-rate', { from: 'EUR', to: 'JPY' })).status, 'unavailable');
    const market = await ask('market-quotes', { days: 35 });
    // EURUSD at 1.25 is turned round into USDEUR at 1 / 1.25 = 0.8.
    assert.deepEqual([pricesIn(market), market.partial], [{ USDEUR: 0.8, USDVND: 26_000 }, true]);
  } finally {
    // The environment belongs to the whole process, so it is cleared even when an assertion fails.
    delete process.env.PRICES_URL;
    delete process.env.PRICES_KEY;
    await own.close();
  }
});

test("a price far from yesterday's is left out, whoever sends it", async () => {
  const at = new Date().toISOString();
  // 90,000 lies within the fixed range for the dong but above 26,000 * 1.5 = 39,000. Gold at 4100
  // is between 2800 and 6300 and stays.
  const answer = [
    { symbol: 'USDVND', price: 90_000, at },
    { symbol: 'XAUUSD', price: 4100, at },
  ];
  const own = priceSources({ PRICES_URL: 'https://own.example' }, async () => Response.json(answer));
  assert.deepEqual(await own.latest({ USDVND: 26_000, XAUUSD: 4200 }), { XAUUSD: 4100 });
});
