/*
 * Checks the path of an exchange rate: reading the server's answer, caching it, filling in an
 * amount, and turning the rate to the direction people know. The backend is replaced by one mock,
 * whose call count shows when the cache answered. That cache belongs to the module and outlives a
 * single test.
 */
import { convertedPreview, defaultRateDir, familiarPair, rpcRateOf, typedOf } from './rate-direction';
import { fetchFxRate, fxAutofillStep, fxBaseAmount, parseFxReply } from './exchange-rate';

const mockInvoke = jest.fn();
// The arrow function puts off the use of `mockInvoke` until a call, since Jest lifts this block
// above the line that creates it.
jest.mock('./backend', () => ({
  supabase: { functions: { invoke: (...call: unknown[]) => mockInvoke(...call) } },
}));

const good = { status: 'ok', rate: 25432.5, fetchedAt: '2025-06-11T03:00:00Z', source: 'x' };

// A rate has to be a positive number; the text "25432.5" is refused, not converted.
it.each([
  [good, { ok: true, quote: { rate: 25432.5, fetchedAt: good.fetchedAt, source: 'x' } }],
  [
    { ...good, rate: '25432.5' },
    { ok: false, fail: 'error' },
  ],
  [
    { ...good, rate: 0 },
    { ok: false, fail: 'error' },
  ],
  [{ status: 'unavailable' }, { ok: false, fail: 'unavailable' }],
  [null, { ok: false, fail: 'error' }],
])('reads the answer %p', (reply, result) => {
  expect(parseFxReply(reply)).toEqual(result);
});

it('asks once in five minutes, keeps no failure, and reads the body of a refusal', async () => {
  const clock = jest.spyOn(Date, 'now').mockReturnValue(0);
  const response = new Response('{"status":"unavailable"}', { status: 503 });
  // A refusal has no `data`; its reason must be read from the body of the response.
  mockInvoke.mockResolvedValueOnce({ data: null, error: {}, response });
  expect(await fetchFxRate('USD', 'VND')).toEqual({ ok: false, fail: 'unavailable' });
  mockInvoke.mockRejectedValueOnce(new Error('offline'));
  expect(await fetchFxRate('USD', 'VND')).toEqual({ ok: false, fail: 'error' });
  mockInvoke.mockResolvedValue({ data: good, error: null });
  await fetchFxRate('USD', 'VND');
  // The quote was stored at 0. At 299,999 ms it still serves; at exactly 300,000 it is asked for
  // again.
  clock.mockReturnValue(299_999);
  expect(await fetchFxRate('USD', 'VND')).toMatchObject({ ok: true });
  // Two failures and one success: had a failure been kept, there would be fewer calls.
  expect(mockInvoke).toHaveBeenCalledTimes(3);
  clock.mockReturnValue(300_000);
  await fetchFxRate('USD', 'VND');
  expect(mockInvoke).toHaveBeenCalledTimes(4);
  // A currency against itself is 1 without asking the server.
  expect(await fetchFxRate('VND', 'VND')).toMatchObject({ quote: { rate: 1, source: 'identity' } });
  clock.mockRestore();
});

it('fills in a base amount and never replaces a typed one', () => {
  // 10.5 × 1.08 is 11.34 at two decimals; a negative amount gives 0.
  expect([fxBaseAmount(10.5, 1.08, 2), fxBaseAmount(100, 25432.5, 0), fxBaseAmount(-1, 2, 0)]).toEqual([
    11.34, 2543250, 0,
  ]);
  // "500" differs from the last automatic "400", so it was typed and stays. Below, "600" was
  // filled in and goes with its quote.
  expect(fxAutofillStep('500', '400', '600')).toBeNull();
  expect(fxAutofillStep('', null, '600')).toEqual({ value: '600', lastAuto: '600' });
  expect(fxAutofillStep('600', '600', null)).toEqual({ value: '', lastAuto: null });
  expect(fxAutofillStep('', null, null)).toBeNull();
});

it('asks for a rate in the direction that people know', () => {
  expect([defaultRateDir('USD', 'VND'), defaultRateDir('VND', 'USD'), defaultRateDir('KRW', 'JPY')]).toEqual([
    'newUnit',
    'oldUnit',
    'oldUnit',
  ]);
  // Typing 4 old units for one new one sends 1 / 4 = 0.25, and 0.25 reads back as 4. A rate of 0
  // stays 0 instead of becoming infinite.
  expect([
    rpcRateOf(25000, 'newUnit'),
    rpcRateOf(4, 'oldUnit'),
    typedOf(0.25, 'oldUnit'),
    rpcRateOf(0, 'oldUnit'),
  ]).toEqual([25000, 0.25, 4, 0]);
  // 0.8 is turned over: 1 / 0.8 = 1.25 EUR per GBP.
  expect(familiarPair(0.8, 'GBP', 'EUR')).toEqual({ value: 1.25, unit: 'EUR', per: 'GBP' });
  // Divides by the rate: 100 / 25 = 4 and 25 / 25 = 1, net 3. With a rate of 0 there is no
  // preview.
  expect(convertedPreview({ assets: 100, debts: 25 }, 25)).toEqual({ assets: 4, debts: 1, net: 3 });
  expect(convertedPreview({ assets: 100, debts: 25 }, 0)).toBeNull();
});
