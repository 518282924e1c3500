import { act, renderHook } from '@testing-library/react-native';

import { callAi, fetchAiStatus, useAiEnabled } from './ai';
import { type AiTxnContext, assetRowsOf, txnRowReady, txnRowsOf } from './ai-rows';
import { forgetPerson } from './departure';
import { painted } from './painted';

const mockInvoke = jest.fn();
const mockStatus = jest.fn();
jest.mock('./backend', () => ({
  supabase: { functions: { invoke: () => mockInvoke() }, rpc: async () => ({ data: await mockStatus() }) },
}));

const context: AiTxnContext = {
  categories: [
    { id: 'food', kind: 'expense' },
    { id: 'salary', kind: 'income' },
  ],
  walletIds: ['cash', 'bank'],
  defaultWallet: 'cash',
  today: '2025-06-11',
};

const read = (item: unknown, decimals?: number, given = context) => txnRowsOf([item], given, decimals)[0];

it.each([
  [
    { amount: 12.345, category_id: 'food' },
    { kind: 'expense', amount: 12.35, category_id: 'food', wallet_id: 'cash' },
  ],
  [
    { amount: 5, kind: 'income', category_id: 'food' },
    { kind: 'income', category_id: null },
  ],
  [
    { amount: 5, kind: 'transfer', wallet_id: 'bank', to_wallet_id: 'cash' },
    { kind: 'transfer', to_wallet_id: 'cash' },
  ],
  [
    { amount: 5, kind: 'transfer', wallet_id: 'bank', to_wallet_id: 'bank', category_id: 'food' },
    { kind: 'expense', to_wallet_id: null, category_id: 'food' },
  ],
  [
    { amount: 5, kind: 'transfer', to_wallet_id: 'cash' },
    { kind: 'transfer', wallet_id: null, to_wallet_id: 'cash' },
  ],
  [{ amount: 5, wallet_id: 'theirs' }, { wallet_id: 'cash' }],
  [{ amount: 5, date: '2025-06-10' }, { date: '2025-06-10' }],
  [{ amount: 5, date: '2025-06-12' }, { date: '2025-06-11' }],
  [{ amount: 5, date: '1/2/2025' }, { date: '2025-06-11' }],
  [{ amount: 5, date: '0025-06-10' }, { date: '2025-06-11' }],
  [{ amount: 5, note: 7 }, { note: '' }],
  [{ amount: 5, note: 'Ph\0o \ud83d👍\nbò\u0007 ' }, { note: 'Pho 👍\nbò' }],
  [{ amount: 5, note: ` ${'a'.repeat(199)}😀` }, { note: 'a'.repeat(199) }],
])('takes from %p what fits', (item, row) => {
  expect(read(item)).toMatchObject(row);
});

it('drops amounts that are none', () => {
  const amounts = ['45000', 0, -1, 1e13, Number.NaN, 0.001, 9999999999999.99];
  const items = [null, ...amounts.map((amount) => ({ amount }))];
  expect(txnRowsOf(items, context).map(({ key }) => key)).toEqual(['7']);
  expect(read({ amount: 0.4 }, 0)).toBeUndefined();
  expect(read({ amount: 1234.5 }, 0)?.amount).toBe(1235);
});

it('knows which rows can be saved', () => {
  const ready = (item: object, given = context) => txnRowsOf([item], given).map(txnRowReady)[0];
  expect(ready({ amount: 5, category_id: 'food' })).toBe(true);
  expect(ready({ amount: 5, kind: 'income', category_id: 'food' })).toBe(false);
  expect(ready({ amount: 5, kind: 'transfer', to_wallet_id: 'bank' })).toBe(true);
  expect(ready({ amount: 5, category_id: 'food' }, { ...context, defaultWallet: null })).toBe(false);
});

it('reads assets', () => {
  const items = [
    { name: '  ', value: 5 },
    { name: 'x'.repeat(100), value: 5, category: 'Castle', start_date: '2025-06-12' },
    { name: 'Gold', value: 0.004, category: 'Gold' },
    { name: 'Gold', value: 160, category: 'Gold', start_date: '2024-03-01' },
  ];
  expect(assetRowsOf(items, ['Cash', 'Gold'], context.today)).toEqual([
    { key: '1', keep: true, name: 'x'.repeat(80), category: 'Cash', value: 5, start_date: null, note: '' },
    { key: '3', keep: true, name: 'Gold', category: 'Gold', value: 160, start_date: '2024-03-01', note: '' },
  ]);
});

it('names every failure', async () => {
  const request = {
    action: 'txns',
    text: 'pho 45k',
    today: context.today,
    lang: 'en',
    currency: 'VND',
  } as const;
  const refusal = (body: string) => ({ error: {}, response: new Response(body, { status: 429 }) });
  const answers = [
    refusal('{"status":"quota"}'),
    refusal('{"status":"busy"}'),
    refusal('<html>'),
    { data: { status: 'ok' } },
  ];
  for (const answer of answers) mockInvoke.mockResolvedValueOnce(answer);
  const fails = [];
  for (let count = 0; count < answers.length; count++) fails.push(await callAi(request));
  expect(fails).toEqual(['quota', 'error', 'error', 'error'].map((fail) => ({ ok: false, fail })));
  mockInvoke.mockResolvedValueOnce({ data: { status: 'ok', items: [1], left_out: 2 } });
  expect(await callAi(request)).toEqual({ ok: true, items: [1], leftOut: 2 });
  mockStatus.mockReturnValue({ enabled: 'true', consented: true });
  expect(await fetchAiStatus()).toEqual({ enabled: false, consented: true });
});

it('does not take the answer for a person who has left as that for the next', async () => {
  let answer = (_status: object) => {};
  mockStatus.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { rerender } = await renderHook(useAiEnabled, { initialProps: true });
  await act(painted);
  await rerender(false);
  forgetPerson();
  await act(async () => answer({ enabled: true }));
  mockStatus.mockReturnValue(new Promise(() => {}));
  const { result } = await renderHook(() => useAiEnabled(true));
  await act(painted);
  expect(result.current).toBe(false);
});
