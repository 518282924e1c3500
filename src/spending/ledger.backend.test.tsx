import { runInThisContext } from 'node:vm';
import { act, render, waitFor } from '@testing-library/react-native';

import * as addresses from '@/core/addresses';
import type * as AppModule from '@/core/app-state';
import type { AppValue } from '@/core/app-value';
import type * as BackendModule from '@/core/backend';
import { addDays } from '@/core/calendar';
import type * as ConsentModule from '@/core/consent';
import type { Outcome } from '@/core/outcome';
import { fixToday, today } from '@/core/today';

import { startTestBackend, type TestBackend, testPassword } from '../../local-backend/testing';
import type * as ProviderModule from './hf-provider';
import type { HfValue } from './ledger-value';
import type * as TxnsModule from './txn-requests';
import type { TxnInput } from './txn-requests';

jest.mock('@/core/routes', () => ({ resetTo: jest.fn() }));

// The preset puts a phone's fetch in place, which has no phone here.
const nodeFetch: typeof fetch = runInThisContext('fetch');
/** While this is held back, only writes of entries get an answer. */
let reads = Promise.resolve();
/** What the ledger was told of its entries, each time it asked. */
const answers: { changed: string[] | null }[] = [];
let listReads = 0;
let householdReads = 0;
/** Writes are stored, but their answers say nothing: so it is when one is sent again after its answer was lost. */
let mute = false;
globalThis.fetch = async (input, options) => {
  const { url } = new Request(input);
  if (!/hf_(save|delete)_transaction/.test(url)) await reads;
  if (url.includes('hf_lists')) listReads += 1;
  if (url.includes('household_lists')) householdReads += 1;
  const response = await nodeFetch(input, options);
  if (mute && /hf_(save|delete)_transaction/.test(url)) return Response.json(null);
  if (url.includes('hf_entries')) answers.push(await response.clone().json());
  return response;
};

let backend: TestBackend;

beforeAll(async () => {
  backend = await startTestBackend();
  // The client is made when its module loads, so that has to wait for the address.
  jest.doMock('@/core/addresses', () => ({ ...addresses, BACKEND_ADDRESS: backend.address }));
});

afterAll(() => backend.close());

const day = today();
fixToday(day);

test('an entry saved on one phone appears on the other, and nothing stays after the sign-out', async () => {
  const { AppProvider, useApp } = jest.requireActual<typeof AppModule>('@/core/app-state');
  const { supabase } = jest.requireActual<typeof BackendModule>('@/core/backend');
  const { recordConsents } = jest.requireActual<typeof ConsentModule>('@/core/consent');
  const { deleteTransaction, saveTransaction } = jest.requireActual<typeof TxnsModule>('./txn-requests');
  const { HfProvider, useHf, useHfActive, useHfTxns } =
    jest.requireActual<typeof ProviderModule>('./hf-provider');

  let app!: AppValue;
  let hf!: HfValue;
  let txns!: ReturnType<typeof useHfTxns>;
  function Probe() {
    useHfActive();
    app = { ...useApp() };
    hf = useHf();
    txns = useHfTxns(addDays(day, -30), addDays(day, 30));
    return null;
  }
  const screen = await render(
    <AppProvider>
      <HfProvider>
        <Probe />
      </HfProvider>
    </AppProvider>,
  );
  const email = 'ann@example.com';
  await act(async () => {
    expect((await supabase.auth.signUp({ email, password: testPassword })).error).toBeNull();
    expect((await recordConsents({ terms: true, core_processing: true })).error).toBeNull();
    await app.refreshConsent();
  });
  await act(() => app.createFamily('Home', 'Ann', 'EUR'));

  // Somebody new gets categories and tags to begin with.
  await waitFor(() => expect(hf.tags).toHaveLength(6));
  expect(hf).toMatchObject({ loading: false, error: null, wallets: [], currencyPending: null });
  expect(hf.myCategories).toHaveLength(28 + 15);

  const otherPhone = backend.newClient();
  expect((await otherPhone.auth.signInWithPassword({ email, password: testPassword })).error).toBeNull();
  const call = async (name: string, args: object) => {
    const { data, error } = await act(async () => otherPhone.rpc(name, args));
    expect(error).toBeNull();
    return data;
  };
  const wallet = { p_id: null, p_name: 'Cash', p_kind: 'cash', p_opening_balance: 100 };
  const { id } = await call('hf_save_wallet', wallet);
  const food = hf.categories.find((category) => category.default_key === 'food')?.id;
  const save = (p_amount: number, p_occurred_on: string) =>
    call('hf_save_transaction', {
      p_id: null,
      p_kind: 'expense',
      p_wallet_id: id,
      p_to_wallet_id: null,
      p_amount,
      p_category_id: food,
      p_note: null,
      p_tags: [],
      p_occurred_on,
    });
  await save(1.1, day);
  await waitFor(() => expect(txns).toMatchObject({ loading: false, rows: [{ amount: 1.1 }] }));
  const [held] = txns.rows;
  const before = [householdReads, listReads];
  await save(40, addDays(day, 3));
  await waitFor(() => expect(txns.rows).toHaveLength(2));
  expect([householdReads, listReads]).toEqual(before);
  expect(txns.rows[1]).toBe(held);
  // What is still to come is in no balance.
  const figures = { wallets: [{ balance: 98.9, scheduled: -40 }], scopeBalance: 98.9 };
  await waitFor(() => expect(hf).toMatchObject(figures));

  // A write shows with its own answer.
  let release = () => {};
  reads = new Promise((resolve) => (release = resolve));
  const shownAfter = async (write: () => Promise<Outcome>) => {
    await act(async () => expect((await write()).error).toBeNull());
    return [txns.rows.map((row) => row.amount), hf.scopeBalance];
  };
  const lunch: TxnInput = {
    ...{ id: null, kind: 'expense', walletId: id, categoryId: food, note: null, tags: [] },
    ...{ amount: 3, occurredOn: day },
  };
  expect(await shownAfter(() => saveTransaction(lunch))).toEqual([[40, 3, 1.1], 95.9]);
  const own = txns.rows[1]?.id ?? '';
  const edited = { ...lunch, id: own, amount: 4 };
  expect(await shownAfter(() => saveTransaction(edited))).toEqual([[40, 4, 1.1], 94.9]);
  expect(await shownAfter(() => deleteTransaction(own))).toEqual([[40, 1.1], 98.9]);
  // It does not wait for years that another screen has asked for.
  await act(async () => hf.ensureTxns('2001-01-01', day));
  expect(await shownAfter(() => saveTransaction(lunch))).toEqual([[40, 3, 1.1], 95.9]);
  expect(await shownAfter(() => deleteTransaction(txns.rows[1]?.id ?? ''))).toEqual([[40, 1.1], 98.9]);
  release();
  mute = true;
  expect(await shownAfter(() => saveTransaction(lunch))).toEqual([[40, 3, 1.1], 95.9]);
  expect(await shownAfter(() => deleteTransaction(txns.rows[1]?.id ?? ''))).toEqual([[40, 1.1], 98.9]);

  // Entries that did not change are not read again.
  await act(() => hf.sync());
  const [asked, listed] = [answers.length, listReads];
  await act(() => app.refresh());
  await act(() => hf.sync());
  // On a slow machine news of the last entry may come only now, and have the ledger ask once more.
  expect(answers.slice(asked).flatMap(({ changed }) => changed ?? 'everything')).toEqual([]);
  expect(listReads).toBe(listed + 1);

  // Whoever erases the ledger begins anew, with the starter categories and tags.
  await call('hf_delete_my_data', {});
  await waitFor(() => expect(hf.wallets).toEqual([]));
  await waitFor(() => expect([hf.myCategories.length, hf.tags.length]).toEqual([28 + 15, 6]));

  await act(async () => {
    expect((await hf.setPayday(25)).error).toBeNull();
    await app.signOut();
  });
  expect(hf).toMatchObject({ wallets: [], tags: [], txnWindow: null, payday: 1, loading: false });
  await screen.unmount();
  await supabase.removeAllChannels();
  await supabase.auth.stopAutoRefresh();
});
