import { runInThisContext } from 'node:vm';

import { act, render, waitFor } from '@testing-library/react-native';

import { startTestBackend, type TestBackend, testPassword } from '../../local-backend/testing';
import * as addresses from './addresses';
import type * as AppModule from './app-state';
import type { AppValue } from './app-value';
import type * as BackendModule from './backend';
import type * as ConsentModule from './consent';
import type * as DepartureModule from './departure';
import type * as ServerFunctionsModule from './server-functions';
import type * as TriggersModule from './triggers';

jest.mock('./routes', () => ({ resetTo: jest.fn() }));

/** The currency that the last write named. */
let named: string | null = null;
// The preset puts a phone's fetch in place, which has no phone here.
const nodeFetch: typeof fetch = runInThisContext('fetch');
globalThis.fetch = (input, options) => {
  const headers = new Headers(options?.headers);
  if (headers.has('X-Write-Key')) named = headers.get('X-Base-Currency');
  return nodeFetch(input, options);
};

let backend: TestBackend;

beforeAll(async () => {
  backend = await startTestBackend();
  // The client is made when its module loads, so that has to wait for the address.
  jest.doMock('./addresses', () => ({ ...addresses, BACKEND_ADDRESS: backend.address }));
});

afterAll(() => backend.close());

test("one person's change arrives in the other's app, and the next person sees nothing of it", async () => {
  const { AppProvider, useApp } = jest.requireActual<typeof AppModule>('./app-state');
  const { supabase } = jest.requireActual<typeof BackendModule>('./backend');
  const { recordConsents } = jest.requireActual<typeof ConsentModule>('./consent');
  const { onSessionLost } = jest.requireActual<typeof DepartureModule>('./departure');
  const { send } = jest.requireActual<typeof ServerFunctionsModule>('./server-functions');
  const { confirmSession } = jest.requireActual<typeof TriggersModule>('./triggers');

  let app!: AppValue;
  function Probe() {
    app = { ...useApp() };
    return null;
  }
  const screen = await render(
    <AppProvider>
      <Probe />
    </AppProvider>,
  );
  await waitFor(() => expect(app.loading).toBe(false));
  expect(app.session).toBeNull();

  // Ann signs up, agrees and makes a household.
  await act(async () => {
    expect(
      (await supabase.auth.signUp({ email: 'ann@example.com', password: testPassword })).error,
    ).toBeNull();
  });
  await waitFor(() => expect(app.consentOk).toBe(false));
  expect(app.dataLoading).toBe(true);
  await act(async () => {
    expect(await recordConsents({ terms: true, core_processing: true })).toEqual({ data: null, error: null });
    await app.refreshConsent();
  });
  await waitFor(() => expect(app.dataLoading).toBe(false));
  expect(app.family).toBeNull();
  await act(() => app.createFamily('Home', 'Ann', 'EUR'));
  expect(app).toMatchObject({ myRole: 'owner', baseCurrency: 'EUR', error: null, goalsError: null });

  // Ben joins with a client of his own.
  const email = 'ben@example.com';
  const ben = await backend.signUp(email);
  await ben.auth.signInWithOtp({ email });
  const token = (await backend.mailTo(email))?.code ?? '';
  expect((await ben.auth.verifyOtp({ email, token, type: 'email' })).error).toBeNull();
  const invitation = await send('create_family_invite', {
    p_member_id: null,
    p_family_role: 'full',
    p_email: email,
  });
  expect(named).toBe('EUR'); // What is typed in another one than the household's is refused.
  expect((await ben.rpc('accept_family_invite', { p_token: invitation.data })).error).toBeNull();
  await waitFor(() => expect(app.members).toHaveLength(2));

  const created = await ben.rpc('create_asset', {
    p_family: app.family?.id,
    p_name: 'Piggy bank',
    p_category: 'Cash',
    p_currency: 'EUR',
    p_liquidity: 'High',
    p_start_date: '2025-01-31',
    p_owner_ids: [],
    p_initial_amount: 12.5,
  });
  expect(created.error).toBeNull();
  await waitFor(() => expect(app.liveAssets).toMatchObject([{ name: 'Piggy bank', current_value: 12.5 }]));

  // Rows made at one moment keep their places, also when one of them is written again.
  await backend.sql(
    `insert into liabilities (family_id, name, category, current_balance)
      select id, 'Debt ' || n, 'Other', 100 from families, generate_series(1, 9) as n`,
  );
  await act(() => app.refresh());
  const debts = app.liabilities.map(({ id }) => id);
  await ben.from('liabilities').update({ notes: 'Paid' }).eq('id', debts[4]);
  await act(() => app.refresh());
  expect(app.liabilities[4]).toMatchObject({ id: debts[4], notes: 'Paid' });
  expect(app.liabilities.map(({ id }) => id)).toEqual(debts);

  // Goals are written through the app state.
  await act(async () => {
    const { data: goal } = await app.saveGoal({
      name: 'Boat',
      type: 'SaveUp',
      targetAmount: 900,
      targetDate: '2030-01-31',
    });
    await app.setGoalAllocations(goal?.id ?? '', [{ assetId: String(created.data), percentage: 40 }]);
  });
  // The household's emergency fund stands first.
  const [, goal] = app.goals;
  expect(goal).toMatchObject({ name: 'Boat', expected_return: 8, target_in_today_money: true });
  expect(app.allocationsOf(goal?.id ?? '')).toMatchObject([{ percentage: 40 }]);
  await act(() => app.setGoalArchived(goal?.id ?? '', true));
  expect([app.goals.length, app.archivedGoals.length, app.goalAllocations.length]).toEqual([1, 1, 0]);
  expect(await app.deleteGoal(crypto.randomUUID())).toMatchObject({ error: { code: 'PGRST116' } });

  // Ben signs in on the same device, and Ann has not signed out.
  await act(async () => {
    await supabase.auth.signInWithPassword({ email, password: testPassword });
  });
  await waitFor(() => expect(app.consentOk).toBe(false));
  await act(() => app.refresh());
  expect(app).toMatchObject({ family: null, assets: [], archivedGoals: [], dataLoading: true });

  const lost = jest.fn();
  onSessionLost(lost);
  await act(async () => {
    expect(await app.signOut()).toBe('server');
  });
  expect(app).toMatchObject({ session: null, consentOk: null, dataLoading: false });
  expect(lost).not.toHaveBeenCalled();

  // Ben signs in again, and out of all devices on another one.
  await act(async () => {
    await supabase.auth.signInWithPassword({ email, password: testPassword });
  });
  await waitFor(() => expect(app.consentOk).toBe(false));
  await ben.auth.signOut({ scope: 'global' });
  await act(() => confirmSession());
  expect(app.session).toBeNull();
  await waitFor(() => expect(lost.mock.calls).toEqual([['expired']]));

  // On another device he deletes his account.
  await act(async () => {
    await supabase.auth.signInWithPassword({ email, password: testPassword });
    expect((await supabase.rpc('delete_my_account', { p_role: 'full' })).error).toBeNull();
    await confirmSession();
  });
  expect(app.session).toBeNull();
  await waitFor(() => expect(lost).toHaveBeenLastCalledWith('deleted'));
  await screen.unmount();
  await supabase.removeAllChannels();
  await supabase.auth.stopAutoRefresh();
});
