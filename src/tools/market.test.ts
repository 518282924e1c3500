/*
 * Checks the path from a raw quote reply to market data, and from there to rows, histories and
 * range figures. The row tests build their data through parseMarketReply, so they cover the parser
 * and the row code together. Prices and days are picked so that each expected number can be worked
 * out by hand.
 */
import { type MarketData, parseMarketReply, perGram, perLuong } from './market-data';
import { marketRows, marketSeries, pointsInRange, rangeStats } from './market-rows';

const quote = (symbol: string, price: unknown, fetchedAt: unknown = '2025-03-09T02:00:00+00:00') => ({
  symbol,
  price,
  fetchedAt,
});

// The body's own status outranks the HTTP code: "error" with 404 stays an error, while 404 without
// a body means not configured.
test.each([
  [{ status: 'ok', quotes: [] }, null, 'error'],
  [{ status: 'ok', quotes: [quote('A', 0), quote('B', '1'), quote('C', 1, 'soon'), null] }, null, 'error'],
  [null, 404, 'not_configured'],
  [{ status: 'error' }, 404, 'error'],
  [{ status: 'not_configured' }, 503, 'not_configured'],
  [null, null, 'error'],
])('the reply %j with HTTP %p is %s', (body, status, fail) => {
  expect(parseMarketReply(body, status)).toEqual({ ok: false, fail });
});

/**
 * Throws when the parser refuses the fixture, so a bad quote shows up as its fail code and not as
 * missing rows.
 */
function market(quotes: object[], daily: object[] = []): MarketData {
  const answer = parseMarketReply({ status: 'ok', quotes, daily });
  if (!answer.ok) throw new Error(answer.fail);
  return answer.data;
}

test('a row says what one unit of the dearer currency is worth', () => {
  const data = market([quote('USDVND', 25_000), quote('EURUSD', 1.08), quote('XAUUSD', 2000)]);
  const pairs = (display: string, extra?: string[]) =>
    marketRows(data, display, extra).map(({ key, from, to, value }) => [
      key,
      from,
      to,
      Math.round(value * 1e4) / 1e4,
    ]);
  // Values cross through the dollar: 1.08 / (1 / 25,000) = 27,000 for the euro.
  expect(pairs('VND')).toEqual([
    ['fx:USD', 'USD', 'VND', 25_000],
    ['fx:EUR', 'EUR', 'VND', 27_000],
    ['asset:gold', null, 'VND', 50_000_000],
  ]);
  // VND is worth 0.00004 dollars, below 1, so its pair is turned round. USD, though asked for as
  // an extra, is the display currency and gets no row.
  expect(pairs('USD', ['VND', 'USD'])).toEqual([
    ['fx:VND', 'USD', 'VND', 25_000],
    ['fx:EUR', 'EUR', 'USD', 1.08],
    ['asset:gold', null, 'USD', 2000],
  ]);
  expect(perGram(2000)).toBeCloseTo(64.3015, 4);
  expect(perLuong(2000)).toBeCloseTo(2411.3059, 3);
});

test('the history of a pair reads in the direction of its row', () => {
  const close = (day: string, symbol: string, price: number) => ({ day, symbol, close: price });
  // The closes are out of order on purpose, and the one of 2025-03-09 gives way to the quote of
  // that day.
  const data = market(
    [quote('VNDUSD', 1 / 25_000), quote('EURUSD', 1.08, '2025-03-08T22:00:00+00:00')],
    [
      close('2025-03-07', 'VNDUSD', 1 / 20_000),
      close('2025-03-01', 'VNDUSD', 1 / 24_000),
      close('2025-03-09', 'VNDUSD', 1),
      // Without the other currency on that day there is no pair.
      close('2025-03-07', 'EURUSD', 1),
      close('2025-03-06', 'EURUSD', 1),
    ],
  );
  const series = marketSeries(data, 'fx:VND', 'USD');
  expect(series?.points.map(({ day, value }) => [day, Math.round(value)])).toEqual([
    ['2025-03-01', 24_000],
    ['2025-03-07', 20_000],
    ['2025-03-09', 25_000],
  ]);
  // From 20,000 to 25,000.
  expect(series?.row.changePct).toBeCloseTo(25, 8);
  // The older of the two quotes dates the row, so only days before 2025-03-08 are history.
  expect(marketSeries(data, 'fx:EUR', 'VND')).toMatchObject({
    row: { fetchedAt: '2025-03-08T22:00:00+00:00', prev: { day: '2025-03-07' } },
    points: { length: 2 },
  });
  expect(marketSeries(data, 'fx:EUR', 'EUR')).toBeNull();
});

test('a range and its figures', () => {
  const points = [
    { day: '2025-03-01', value: 9 },
    { day: '2025-03-04', value: 8 },
    { day: '2025-03-05', value: 12 },
    { day: '2025-03-11', value: 10 },
  ];
  // Seven days before 2025-03-11 is 2025-03-04, which still counts.
  const week = pointsInRange(points, 7);
  expect(week).toEqual(points.slice(1));
  expect(rangeStats(week)).toEqual({ first: points[1], last: points[3], changePct: 25, high: 12, low: 8 });
  expect(rangeStats(points.slice(3))).toBeNull();
});
