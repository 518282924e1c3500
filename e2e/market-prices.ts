import type { TestBackend } from '../local-backend/testing.ts';

/** Round numbers, so that a journey can reckon with them. */
export const PRICES = {
  USDEUR: 0.8,
  USDGBP: 0.75,
  USDJPY: 150,
  USDCNY: 7.2,
  USDHKD: 7.8,
  USDSGD: 1.25,
  USDKRW: 1400,
  USDAUD: 1.5,
  USDCAD: 1.4,
  USDVND: 25_000,
  XAUUSD: 3000,
  XAGUSD: 40,
  BTCUSD: 100_000,
  ETHUSD: 4000,
} as const;

/**
 * Prices of this moment, with 400 days behind them. Yesterday gold was a tenth cheaper; all else moved in waves.
 * Journeys that share a backend may each ask for them.
 */
export async function fillMarket({ sql }: TestBackend) {
  const symbols = Object.entries(PRICES).map(([symbol, price]) => ({ symbol, price }));
  const prices = JSON.stringify(symbols);
  await sql(
    `insert into public.market_quotes (symbol, price, fetched_at)
     select symbol, price, now() from json_to_recordset($1::json) as p(symbol text, price numeric)
     on conflict (symbol) do update set price = excluded.price, fetched_at = excluded.fetched_at`,
    [prices],
  );
  await sql(
    `insert into public.market_closes (symbol, day, close)
     select symbol, ((now() at time zone 'utc')::date - ago),
       case when symbol = 'XAUUSD' and ago = 1 then price * 0.9
         else price * (1 + 0.04 * sin(ago / 9.0 + ascii(substr(symbol, 4))) - ago / 4000.0) end
     from json_to_recordset($1::json) as p(symbol text, price numeric), generate_series(1, 401) as ago
     on conflict (symbol, day) do update set close = excluded.close`,
    [prices],
  );
}
