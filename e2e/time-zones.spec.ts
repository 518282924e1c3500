import { startTestBackend } from '../local-backend/testing.ts';
import { answer, field, openScreen, press, settled } from './forms.ts';
import {
  addAsset,
  addEntry,
  addWallet,
  call,
  expect,
  insert,
  newHousehold,
  signInBrowser,
  startCategories,
  test,
} from './journey.ts';

const million = 1_000_000;

// In Saigon it is the morning of the 29th, in Los Angeles still the evening before.
test('what Saigon recorded today has happened in Los Angeles, too', async ({ browser }) => {
  test.skip(Boolean(process.env.DATABASE_URL), 'The clock of a database server cannot be moved.');
  const time = '2026-03-29T02:00:00Z';
  const backend = await startTestBackend();
  await backend.setClock(time);
  const lan = await newHousehold(backend);
  const { client, familyId } = lan;
  const old = { p_start_date: '2026-01-01' };
  const savings = await addAsset(lan, 'Savings', 'Savings', 100 * million, old);
  await addAsset(lan, 'Gold', 'Gold', 50 * million, old);
  const debt = { family_id: familyId, name: 'Car', category: 'CarLoan', current_balance: 40 * million };
  const loan = await insert(client, 'liabilities', debt);
  const category = await startCategories(lan);
  const bank = await addWallet(client, 'Bank', 'bank', 5 * million);
  const spend = (amount: number, date: string) =>
    addEntry(client, bank, category('coffee'), amount, { p_occurred_on: date });
  const figures = async () => {
    const { data: assets } = await client.from('assets').select('current_value').order('current_value');
    const { data: debts } = await client.from('liabilities').select('current_balance');
    const { data: wallets } = await client.from('hf_wallet_balances').select('balance');
    return [...assets!.map((row) => row.current_value), debts![0]!.current_balance, wallets![0]!.balance].map(
      (amount) => Number(amount) / million,
    );
  };
  // Recorded in Saigon: today's and tomorrow's.
  for (const [amount, date] of [
    [10 * million, '2026-03-29'],
    [3 * million, '2026-03-30'],
  ] as const) {
    await insert(client, 'cashflows', { asset_id: savings, type: 'In', amount, date });
    await call(client, 'pay_debt', { p_liability: loan, p_amount: amount, p_date: date });
    await spend(amount / 10, date);
  }
  expect(await figures()).toEqual([50, 113, 27, 3.7]);

  const open = async (timezoneId: string) => {
    const context = await browser.newContext({ baseURL: backend.address, timezoneId, locale: 'en-GB' });
    await context.clock.install({ time });
    await signInBrowser(context, lan);
    return context.newPage();
  };
  const angeles = await open('America/Los_Angeles');
  await angeles.goto('/cashflow');
  await expect(angeles.getByText('29 Mar 2026')).toBeVisible();
  await expect(angeles.getByText('30 Mar 2026')).toHaveCount(0);
  await angeles.goto(`/asset/revalue?assetId=${savings}`);
  await expect(angeles.getByText('110,000,000 ₫').first()).toBeVisible();
  await field(angeles, 'New market value (Vietnamese Dong)').fill('110000000');
  await press(angeles, 'Update value');
  await settled(angeles);
  expect(await figures()).toEqual([50, 113, 27, 3.7]);

  await openScreen(angeles, `/liability/edit?id=${loan}`);
  await field(angeles, 'Current balance (Vietnamese Dong)').fill('29000000');
  await press(angeles, 'Save changes');
  await settled(angeles);
  expect(await figures()).toEqual([50, 113, 26, 3.7]);

  await openScreen(angeles, '/flow/wallets');
  await angeles.getByText('Bank', { exact: true }).filter({ visible: true }).first().click();
  await angeles.getByRole('button', { name: /^Reconcile balance/ }).click();
  await expect(angeles.getByText('4,000,000 ₫').filter({ visible: true }).first()).toBeVisible();
  await field(angeles, 'Real balance').fill('3900000');
  await press(angeles, 'Reconcile');
  const question = angeles.getByRole('dialog', { name: 'Reconcile “Bank”?' });
  await question.getByRole('button', { name: 'Reconcile', exact: true }).click();
  await settled(angeles);
  expect(await figures()).toEqual([50, 113, 26, 3.6]);

  await openScreen(angeles, '/close-month');
  await field(angeles, 'Value today, Savings').fill('111000000');
  await press(angeles, 'Close the books');
  await answer(angeles, 'Done');
  await settled(angeles);
  expect(await figures()).toEqual([50, 114, 26, 3.6]);

  const saigon = await open('Asia/Ho_Chi_Minh');
  await saigon.goto('/dashboard');
  await expect(saigon.getByText('132,000,000 ₫').first()).toBeVisible();
  await openScreen(saigon, '/close-month');
  await press(saigon, 'Close the books');
  await answer(saigon, 'Done');
  await openScreen(angeles, '/reports');
  await expect(angeles.getByRole('button', { name: /132,000,000\s₫/ })).toBeVisible();
  await saigon.context().close();
  await angeles.context().close();
  await backend.close();
});

test('a card that is linked in the small hours owes that day’s purchases once', async () => {
  test.skip(Boolean(process.env.DATABASE_URL), 'The clock of a database server cannot be moved.');
  const backend = await startTestBackend();
  await backend.setClock('2026-03-29T05:00:00+07:00');
  const lan = await newHousehold(backend);
  const { client } = lan;
  const category = await startCategories(lan);
  const card = await addWallet(client, 'Visa', 'credit_card', -100);
  await addEntry(client, card, category('coffee'), 40, { p_occurred_on: '2026-03-29' });
  const debt = { family_id: lan.familyId, name: 'Visa', category: 'CreditCard', current_balance: 140 };
  await call(client, 'hf_link_card_wallet', {
    p_wallet: card,
    p_mode: 'existing',
    p_liability: await insert(client, 'liabilities', debt),
    p_keep: 'wealth',
  });
  expect((await client.from('liabilities').select('current_balance')).data).toEqual([
    { current_balance: 140 },
  ]);
  await backend.close();
});
