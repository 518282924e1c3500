import { runInThisContext } from 'node:vm';
import { act, render, waitFor } from '@testing-library/react-native';

import * as addresses from '@/core/addresses';
import type * as AppModule from '@/core/app-state';
import type { AppValue } from '@/core/app-value';
import type * as BackendModule from '@/core/backend';
import { addDays } from '@/core/calendar';
import type * as ConsentModule from '@/core/consent';
import { fixToday, today } from '@/core/today';

import { startTestBackend, type TestBackend, testPassword } from '../../local-backend/testing';
import type * as ProviderModule from './hf-provider';
import type { HfValue } from './ledger-value';

jest.mock('@/core/routes', () => ({ resetTo: jest.fn() }));

// The preset puts a phone's fetch in place, which has no phone here.
const nodeFetch: typeof fetch = runInThisContext('fetch');
const requests: string[] = [];
let running = 0;
globalThis.fetch = async (input, options) => {
  requests.push(new Request(input).url);
  running += 1;
  return nodeFetch(input, options).finally(() => (running -= 1));
};

let backend: TestBackend;

beforeAll(async () => {
  backend = await startTestBackend();
  // The client is made when its module loads, so that has to wait for the address.
  jest.doMock('@/core/addresses', () => ({ ...addresses, BACKEND_ADDRESS: backend.address }));
}, 60_000);

afterAll(() => backend.close(), 20_000);

const soon = { timeout: 20_000 };
const day = today();
fixToday(day);

test('an entry saved on one phone appears on the other, and nothing stays after the sign-out', async () => {
  const { AppProvider, useApp } = jest.requireActual<typeof AppModule>('@/core/app-state');
  const { supabase } = jest.requireActual<typeof BackendModule>('@/core/backend');
  const { recordConsents } = jest.requireActual<typeof ConsentModule>('@/core/consent');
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
  await waitFor(() => expect(hf.tags).toHaveLength(6), soon);
  expect(hf).toMatchObject({ loading: false, error: null, wallets: [], currencyPending: null });
  expect(hf.myCategories).toHaveLength(28 + 15);

  const otherPhone = backend.newClient();
  expect((await otherPhone.auth.signInWithPassword({ email, password: testPassword })).error).toBeNull();
  const call = async (name: string, args: object) => {
    const { data, error } = await otherPhone.rpc(name, args);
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
  await waitFor(() => expect(txns).toMatchObject({ loading: false, rows: [{ amount: 1.1 }] }), soon);
  const [held] = txns.rows;
  await save(40, addDays(day, 3));
  await waitFor(() => expect(txns.rows).toHaveLength(2), soon);
  expect(txns.rows[1]).toBe(held);
  // What is still to come is in no balance.
  const figures = { wallets: [{ balance: 98.9, scheduled: -40 }], scopeBalance: 98.9 };
  await waitFor(() => expect(hf).toMatchObject(figures), soon);

  // Entries are read again only when something has changed, or when somebody asks for it.
  const windowReads = async (refresh: () => Promise<void>) => {
    const before = requests.length;
    await act(refresh);
    await waitFor(() => expect(requests.slice(before).join()).toContain('ledger_pulse'), soon);
    await waitFor(() => expect(running).toBe(0), soon);
    return requests.slice(before).filter((url) => url.includes(addDays(day, -800))).length;
  };
  // What the signals of the entries above still bring is over once this has ended.
  await act(() => hf.sync());
  expect(await windowReads(() => app.refresh())).toBe(0);
  expect(await windowReads(() => hf.sync())).toBe(1);

  // Whoever erases the ledger begins anew, with the starter categories and tags.
  await call('hf_delete_my_data', {});
  await waitFor(() => expect(hf.wallets).toEqual([]), soon);
  await waitFor(() => expect([hf.myCategories.length, hf.tags.length]).toEqual([28 + 15, 6]), soon);

  await act(async () => {
    expect((await hf.setPayday(25)).error).toBeNull();
    await app.signOut();
  });
  expect(hf).toMatchObject({ wallets: [], tags: [], txnWindow: null, payday: 1, loading: false });
  await screen.unmount();
  await supabase.removeAllChannels();
  await supabase.auth.stopAutoRefresh();
}, 180_000);
