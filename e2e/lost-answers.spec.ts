import type { Page, Route } from '@playwright/test';

import {
  answer,
  choose,
  field,
  notice,
  openScreen,
  press,
  seen,
  settled,
  stillness,
  typeAmount,
} from './forms.ts';
import {
  addAsset,
  addWallet,
  day,
  expect,
  fillSmallHousehold,
  holdRequests,
  insert,
  loseAnswer,
  newHousehold,
  newPartner,
  signInBrowser,
  test,
} from './journey.ts';

const million = 1_000_000;

/** Types a sentence into the entry sheet, which may be open, and saves it. */
async function record(page: Page, sentence: string) {
  const typed = field(page, 'Type or say one sentence');
  if (!(await typed.isVisible())) {
    await press(page, 'Add transaction');
    if (!(await typed.isVisible())) await press(page, 'Type / say');
  }
  await typed.fill(sentence);
  await press(page, 'Save now');
}

test('an entry whose answer was lost is stored once, and anew after it was deleted', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  await fillSmallHousehold(lan);
  const stored = async (note: string) => {
    const { data } = await lan.client.from('hf_transactions').select('id').eq('note', note);
    return data?.length;
  };
  await signInBrowser(page.context(), lan);
  await page.clock.install();
  await page.goto('/overview');

  await page.route('**/rpc/hf_save_transaction', loseAnswer, { times: 1 });
  await record(page, 'Bánh mì 45k Vietcombank');
  await notice(page, 'No connection');
  await page.clock.fastForward('50:00');
  await press(page, 'Save now');
  await notice(page, 'Logged 45,000 ₫');
  expect(await stored('Bánh mì')).toBe(1);

  await page.route('**/rpc/hf_save_transaction', loseAnswer, { times: 1 });
  await record(page, 'Bún chả 45k Vietcombank');
  await notice(page, 'No connection');
  await record(page, 'Bún chả 54k Vietcombank');
  await notice(page, 'Your first try was saved after all');
  expect(await stored('Bún chả')).toBe(1);

  await page.route('**/rpc/hf_save_transaction', loseAnswer, { times: 1 });
  await record(page, 'Phở 60k Vietcombank');
  await notice(page, 'No connection');
  await press(page, 'Close');
  await openScreen(page, '/transactions');
  await page.getByText('Phở').filter({ visible: true }).first().click();
  await press(page, 'Delete');
  await answer(page, 'Delete');
  await settled(page);
  expect(await stored('Phở')).toBe(0);
  await openScreen(page, '/overview');
  await record(page, 'Phở 60k Vietcombank');
  await notice(page, 'Logged 60,000 ₫');
  expect(await stored('Phở')).toBe(1);
});

test('an entry whose sheet was closed during a save that failed is there again', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  await fillSmallHousehold(lan);
  await signInBrowser(page.context(), lan);
  await page.goto('/overview');
  await settled(page);

  const failing = Promise.withResolvers<void>();
  const lateLoss = async (route: Route) => {
    await failing.promise;
    await route.abort();
  };
  await page.route('**/rpc/hf_save_transaction', lateLoss, { times: 1 });
  await record(page, 'Bánh mì 45k Vietcombank');
  await press(page, 'Close');
  await openScreen(page, '/transactions');
  await record(page, 'Phở 60k Vietcombank');
  await notice(page, 'Logged 60,000 ₫');
  failing.resolve();
  await notice(page, 'No connection');

  await press(page, 'Add transaction');
  await expect(field(page, 'Note')).toHaveValue('Bánh mì');
  await press(page, 'Back');
  await press(page, 'Next');
  await press(page, 'Save');
  await notice(page, 'Logged 45,000 ₫');
  await press(page, 'Add transaction');
  await expect(field(page, 'Type or say one sentence')).toHaveValue('');
  const { data } = await lan.client.from('hf_transactions').select('note').in('note', ['Bánh mì', 'Phở']);
  expect(data).toHaveLength(2);

  // A browser short of memory reads the page anew.
  await field(page, 'Type or say one sentence').fill('Trà 20k Vietcombank');
  await page.reload();
  await expect(field(page, 'Note')).toHaveValue('Trà');
});

test('a half-filled entry keeps its amount when the household is read after its wallets', async ({
  page,
  backend,
}) => {
  const priya = await newHousehold(backend, { currency: 'USD' });
  await addWallet(priya.client, 'Chase', 'bank', 900);
  await signInBrowser(page.context(), priya);
  await page.goto('/overview');
  await press(page, 'Add transaction');
  await press(page, 'Type / say');
  await field(page, 'Type or say one sentence').fill('Coffee 4.50 Chase');

  const readHousehold = await holdRequests(page, '**/rpc/household_lists*');
  const wallets = page.waitForResponse('**/rpc/hf_lists*');
  await page.reload();
  await (await wallets).finished();
  await stillness(page);
  readHousehold();
  await expect(field(page, 'Note')).toHaveValue('Coffee');
  await expect(page.getByRole('dialog')).toContainText('$4.5');
});

test('a closing or a value whose answer was lost can be made again later', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  const gold = await addAsset(lan, 'Vàng miếng', 'Gold', 150 * million);
  await signInBrowser(page.context(), lan);
  await page.goto('/reports');
  await settled(page);

  await page.route('**/rpc/close_month', loseAnswer, { times: 1 });
  await openScreen(page, '/close-month');
  await press(page, 'Close the books');
  await notice(page, 'No connection');
  await openScreen(page, '/reports');
  await page.getByRole('button', { name: /150,000,000\s₫/ }).click();
  await press(page, 'Delete this period');
  await answer(page, 'Delete');
  await settled(page);
  await openScreen(page, '/close-month');
  await press(page, 'Close the books');
  await answer(page, 'Done');
  expect((await lan.client.from('snapshots').select('id')).data).toHaveLength(1);

  await page.route('**/rpc/revalue_asset', loseAnswer, { times: 1 });
  for (const value of ['180000000', '200000000', '180000000']) {
    await openScreen(page, `/asset/revalue?assetId=${gold}`);
    await field(page, 'New market value (Vietnamese Dong)').fill(value);
    await press(page, 'Update value');
    await settled(page);
  }
  const { data } = await lan.client.from('assets').select('current_value').single();
  expect(data).toEqual({ current_value: 180 * million });
});

test('what used up all there was is not refused when its answer was lost', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  await addAsset(lan, 'Vietcombank', 'Cash', 100 * million);
  await addAsset(lan, 'Sổ tiết kiệm', 'Savings', 0);
  const dollars = { p_currency: 'USD', p_foreign_amount: 1000 };
  await addAsset(lan, 'Đô la', 'ForeignCurrency', 25 * million, dollars);
  const loan = await insert(lan.client, 'liabilities', {
    family_id: lan.familyId,
    name: 'Vay mua xe',
    category: 'CarLoan',
    current_balance: 60 * million,
  });
  await signInBrowser(page.context(), lan);
  await page.goto(`/liability/${loan}`);
  await page.route('**/rpc/pay_debt', loseAnswer, { times: 1 });
  await press(page, 'Repay');
  await field(page, 'Payment amount (Vietnamese Dong)').fill('60000000');
  await press(page, 'Confirm repayment');
  // The figures have it by now.
  await expect(page.getByText('Paid off', { exact: true })).toBeVisible();
  await press(page, 'Confirm repayment');
  await press(page, 'Awesome!');

  await openScreen(page, '/cashflow');
  await page.route('**/rpc/create_transfer', loseAnswer, { times: 1 });
  await press(page, 'Add transaction');
  await page.getByRole('radio', { name: 'Transfer', exact: true }).click();
  await typeAmount(page, 30 * million);
  await press(page, 'Next');
  await choose(page, 'Transfer to asset', 'Sổ tiết kiệm');
  await press(page, 'Save transaction');
  const source = page.getByRole('button', { name: 'Transfer from asset: Vietcombank' });
  await expect(source).toContainText('10,000,000');
  await press(page, 'Save transaction');
  await notice(page, 'Transaction saved');

  // What all dollars were worth follows from the sale of half of them, not from what is left.
  await page.route('**/cashflows?select=id', loseAnswer, { times: 1 });
  await press(page, 'Add transaction');
  await page.getByRole('radio', { name: 'Money out', exact: true }).click();
  await typeAmount(page, 13 * million);
  await press(page, 'Next');
  await choose(page, 'Asset', 'Đô la');
  await field(page, 'Foreign amount (USD) — optional').fill('500');
  const worth = field(page, 'Asset value right before this sale');
  await expect(worth).toHaveAttribute('placeholder', '26,000,000');
  await press(page, 'Save transaction');
  await expect(page.getByRole('button', { name: 'Asset: Đô la' })).toContainText('13,000,000');
  await press(page, 'Save transaction');
  await notice(page, 'Transaction saved');
  const { data } = await lan.client.from('assets').select('name, current_value').order('name');
  expect(data).toEqual([
    { name: 'Đô la', current_value: 13 * million },
    { name: 'Sổ tiết kiệm', current_value: 30 * million },
    { name: 'Vietcombank', current_value: 10 * million },
  ]);
});

test('a correction whose answer was lost is told as saved at the second try', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  const savings = await addAsset(lan, 'Sổ tiết kiệm', 'Savings', 100 * million);
  const bonus = { asset_id: savings, type: 'In', amount: 5 * million, date: day() };
  const entry = await insert(lan.client, 'cashflows', bonus);
  await signInBrowser(page.context(), lan);
  await page.goto(`/txn/${entry}`);
  await press(page, 'Edit');
  await field(page, 'Amount (Vietnamese Dong)').fill('6000000');
  await page.route('**/cashflows?id=eq.*&select=id', loseAnswer, { times: 1 });
  await press(page, 'Save changes');
  await notice(page, 'No connection');
  await settled(page); // By now the form finds nothing left to change.
  await press(page, 'Save changes');
  await notice(page, 'Transaction updated');
  await expect(page.getByText('6,000,000 ₫').filter({ visible: true }).first()).toBeVisible();
});

test('a form left by a step back and opened again makes something new', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  const minh = await newPartner(backend, lan);
  await signInBrowser(page.context(), lan);
  await page.goto('/holdings');
  async function add() {
    await press(page, 'Add a new asset');
    await field(page, 'Asset name').fill('Vàng miếng');
    await press(page, 'Add asset');
  }
  await page.route('**/rpc/create_asset', loseAnswer, { times: 1 });
  await add();
  await notice(page, 'No connection');
  await settled(page);
  await page.goBack();
  await answer(page, 'Close');
  await minh.client.from('assets').delete().eq('name', 'Vàng miếng').throwOnError();
  await add();
  await notice(page, 'Added successfully');
  expect((await lan.client.from('assets').select('name')).data).toEqual([{ name: 'Vàng miếng' }]);
});

test('a new card has its wallet once, though the answer to that was lost', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  await signInBrowser(page.context(), lan);
  await page.goto('/liability/new');
  await field(page, 'Debt name').fill('Visa');
  await choose(page, 'Debt type', 'Credit card');
  await page.route('**/rpc/hf_create_card_wallet', loseAnswer, { times: 1 });
  await press(page, 'Save debt');
  await notice(page, 'Added successfully');
  expect((await lan.client.from('hf_wallets').select('name')).data).toEqual([{ name: 'Visa' }]);
});

test('a switch that is tapped again and again ends as it shows', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  await signInBrowser(page.context(), lan);
  await page.goto('/flow/account');
  const sharing = page.getByRole('switch', { name: 'Count in Wealth cash flow' });
  await settled(page);
  const answers: Promise<unknown>[] = [];
  await page.route('**/rpc/hf_save_settings', async (route) => {
    await new Promise((over) => setTimeout(over, 1000));
    answers.push(route.request().response());
    await route.continue();
  });
  for (const on of [true, false, true]) {
    await sharing.click();
    await expect(sharing).toBeChecked({ checked: on });
  }
  await expect.poll(() => answers.length).toBe(3);
  await Promise.all(answers);
  const isShared = async () =>
    (await lan.client.from('hf_user_settings').select('include_in_wealth').single()).data?.include_in_wealth;
  expect(await isShared()).toBe(true);

  await page.route('**/rpc/hf_save_settings', loseAnswer, { times: 1 });
  await sharing.click();
  await notice(page, 'No connection');
  await expect(sharing).toBeChecked({ checked: false });
  expect(await isShared()).toBe(false);
});

test('what a lost connection kept from being read comes by itself once it is back', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  await fillSmallHousehold(lan);
  await signInBrowser(page.context(), lan);
  await page.goto('/overview');
  await settled(page);
  await page.context().setOffline(true);
  await record(page, 'Bánh mì 45k Vietcombank');
  const retry = page.getByText('Retry', { exact: true });
  await expect(retry.filter({ visible: true }).first()).toBeVisible();
  await press(page, 'Close');
  await page.context().setOffline(false);
  await expect(retry).toHaveCount(0);
  // Nor has the entry to be typed again, whether or not it is saved at once.
  for (const next of ['Close', 'Save']) {
    await press(page, 'Add transaction');
    await expect(seen(page, 'This transaction isn’t saved yet.')).toBeVisible();
    await expect(field(page, 'Note')).toHaveValue('Bánh mì');
    await press(page, next);
  }
  await notice(page, 'Logged 45,000 ₫');

  // What only one screen reads, too, and where the device stays connected to a line that carries nothing.
  await openScreen(page, '/cashflow');
  await page.route('**/rest/**', (route) => route.abort());
  await press(page, '3 months');
  await expect(retry.filter({ visible: true }).first()).toBeVisible();
  await page.unroute('**/rest/**');
  await expect(retry).toHaveCount(0);
});
