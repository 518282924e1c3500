import type { Page } from '@playwright/test';

import { answer, field, figureOf, notice, openScreen, press, settled, tap } from './forms.ts';
import {
  addEntry,
  addWallet,
  call,
  expect,
  invite,
  join,
  loseAnswer,
  monthsAgo,
  newHousehold,
  newPerson,
  type Person,
  signInBrowser,
  test,
} from './journey.ts';

/** An expense of the last month, which no longer changes. */
const spend = ({ client }: Person, wallet: string, category: string, amount: number, tags: string[] = []) =>
  addEntry(client, wallet, category, amount, { p_occurred_on: monthsAgo(1, 10), p_tags: tags });

async function newCategory({ client }: Person, name: string, more: object = {}) {
  const category = { p_id: null, p_kind: 'expense', p_name: name, ...more };
  return (await call<{ id: string }>(client, 'hf_save_category', category)).id;
}

/** Answers a question above an open sheet, which is a dialog too. */
async function agree(page: Page, question: string, name: string) {
  await expect(page.getByRole('dialog', { name: question })).toBeVisible();
  await answer(page, name);
}

/** A row or button that begins with this name. */
const open = (page: Page, name: RegExp) =>
  tap(page.getByRole('button', { name }).filter({ visible: true }).first());

test('a wallet is made, shared with rights for each, and brought to what is really in it', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const partner = await newPerson(backend, 'Minh Nguyễn');
  await join(backend, partner, await invite(household, partner.email));
  const savings = await addWallet(household.client, 'Tiền riêng', 'cash', 2_000_000);
  await signInBrowser(page.context(), household);

  await page.goto('/flow/wallets');
  await press(page, 'Add wallet');
  await field(page, 'Wallet name').fill('Tiền chợ');
  await field(page, 'Current balance').fill('1000000');
  await page.getByRole('switch', { name: 'Share this wallet with the family' }).click();
  await agree(page, 'Share this wallet with the family?', 'Share');
  // The wallet is stored, but the connection is gone before the answer.
  await page.route('**/rpc/hf_save_wallet', loseAnswer, { times: 1 });
  await press(page, 'Save wallet');
  await expect(page.getByRole('alert')).toBeVisible();
  await settled(page);
  await press(page, 'Save wallet');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByText('Shared wallets')).toBeVisible();

  const { data: seen } = await partner.client.from('hf_wallets').select('id, name');
  expect(seen).toMatchObject([{ name: 'Tiền chợ' }]);
  const wallet = String(seen?.[0]?.id);
  const bought = await newCategory(partner, 'Chợ');
  await expect(spend(partner, wallet, bought, 1)).rejects.toThrow('Bạn chỉ được xem ví này');

  await open(page, /^Tiền chợ/);
  await page
    .getByRole('group', { name: 'Minh Nguyễn' })
    .getByRole('button', { name: 'Add expenses' })
    .click();
  await notice(page, 'Access saved');
  await spend(partner, wallet, bought, 250_000);
  const gifts = await newCategory(household, 'Quà');
  await spend(household, savings, gifts, 250_000);
  await addEntry(household.client, savings, gifts, 600_000);

  await openScreen(page, '/flow/account');
  await openScreen(page, '/flow/wallets');
  // What the new wallet was said to hold contained last month's spending already.
  await open(page, /^Tiền chợ, 1,000,000\s₫/);
  await open(page, /^Reconcile balance/);
  // Perhaps it was a zero too many.
  await field(page, 'Real balance').fill('100000');
  await expect(page.getByText('only corrects the starting balance')).toBeVisible();
  await field(page, 'Real balance').fill('1050000');
  await expect(page.getByText('record INCOME of 50,000 ₫')).toBeVisible();
  await expect(page.getByText('Anything from today still to enter?')).toBeVisible();
  await field(page, 'Real balance').fill('950000');
  await expect(page.getByText('record an EXPENSE of 50,000 ₫')).toBeVisible();
  await press(page, 'Reconcile');
  await agree(page, 'Reconcile “Tiền chợ”?', 'Reconcile');
  await expect(page.getByRole('button', { name: 'Tiền chợ, 950,000 ₫' })).toBeVisible();

  await open(page, /^Tiền chợ, 950,000\s₫/);
  await open(page, /^Reconcile balance/);
  await field(page, 'Real balance').fill('1200000');
  await expect(page.getByText('record INCOME of 200,000 ₫')).toBeVisible();
  await expect(page.getByText('removes the adjustment of −50,000 ₫')).toBeVisible();
  await press(page, 'Reconcile');
  await agree(page, 'Reconcile “Tiền chợ”?', 'Reconcile');
  await expect(page.getByRole('button', { name: 'Tiền chợ, 1,200,000 ₫' })).toBeVisible();
  const { data: entries } = await household.client
    .from('hf_transactions')
    .select('kind, amount')
    .eq('wallet_id', wallet)
    .order('amount');
  expect(entries).toEqual([
    { kind: 'income', amount: 200_000 },
    { kind: 'expense', amount: 250_000 },
  ]);

  // Of the other one nobody has said so, but it may have, and what was bought on its first day, too.
  await open(page, /^Tiền riêng, 1,150,000\s₫/);
  await open(page, /^Reconcile balance/);
  await field(page, 'Real balance').fill('2000000');
  await expect(page.getByText('only corrects the starting balance')).toBeVisible();
  await press(page, 'Reconcile');
  await agree(page, 'Reconcile “Tiền riêng”?', 'Reconcile');
  await expect(page.getByRole('button', { name: 'Tiền riêng, 2,000,000 ₫' })).toBeVisible();

  await openScreen(page, '/overview');
  await press(page, /^Change wallet/);
  await press(page, /^All private wallets.*2,000,000\s₫/);
  await expect(page.getByRole('button', { name: /^Change wallet.*All private/ })).toBeVisible();
  // Nothing else tells on a small phone that this isn't the balance of all wallets.
  await page.setViewportSize({ width: 360, height: 740 });
  await expect(
    page.getByText('All private wallets', { exact: true }).filter({ visible: true }),
  ).toBeVisible();
});

test('merging categories and tags loses no entry, and every report names the same total', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const { client } = household;
  await call(client, 'hf_ensure_default_categories');
  const wallet = await addWallet(client, 'Tiền mặt', 'cash', 5_000_000);
  const [coffee, tea, drinks] = [
    await newCategory(household, 'Cà phê sáng'),
    await newCategory(household, 'Trà chiều'),
    await newCategory(household, 'Đồ uống'),
  ];
  const latte = await newCategory(household, 'Latte', { p_parent_id: drinks, p_parent_set: true });
  for (const name of ['Huế', 'Đi Huế'])
    await call(client, 'hf_save_tag', { p_id: null, p_name: name, p_color: 'mint' });
  await spend(household, wallet, coffee, 300_000, ['Huế']);
  await spend(household, wallet, tea, 120_000, ['Đi Huế']);
  await spend(household, wallet, latte, 80_000);
  await signInBrowser(page.context(), household);

  await page.goto('/flow/categories');
  await open(page, /^Trà chiều/);
  await open(page, /^Merge into another category/);
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Debt repayment/ })
    .click();
  await expect(page.getByText('no longer counts as income or spending')).toBeVisible();
  await answer(page, 'Cancel');

  for (const choice of ['Cancel', 'Merge']) {
    await open(page, /^Trà chiều/);
    await open(page, /^Merge into another category/);
    const others = page.getByRole('dialog');
    await others.getByLabel('Search categories').fill('ca phe');
    await expect(others.getByRole('button', { name: /^Đồ uống/ })).toHaveCount(0);
    await others.getByRole('button', { name: /^Cà phê sáng/ }).click();
    await open(page, /^Merge fully into "Cà phê sáng"/);
    await answer(page, choice, choice === 'Merge' ? 'Merged into Cà phê sáng' : undefined);
  }
  await expect(page.getByRole('button', { name: /^Cà phê sáng.*2 transactions/ })).toBeVisible();

  await openScreen(page, '/flow/tags');
  await open(page, /^Đi Huế/);
  await press(page, 'Merge tags');
  await page.getByRole('checkbox', { name: 'Huế', exact: true }).click();
  await page.getByRole('radio', { name: 'Huế', exact: true }).click();
  await press(page, 'Merge 2 tags');
  await expect(page.getByRole('button', { name: /^Huế.*2 transactions/ })).toBeVisible();
  const { data: tagged } = await client.from('hf_transactions').select('amount').contains('tags', ['Huế']);
  expect(tagged).toHaveLength(2);

  const [from, to] = [monthsAgo(1, 1), monthsAgo(1, 31)];
  await openScreen(page, `/flow/breakdown?from=${from}&to=${to}`);
  await expect(page.getByText('Total spending').locator('..')).toContainText('500,000 ₫');
  await open(page, /^Đồ uống/);
  await expect(page.getByText('Total spending').locator('..')).toContainText('80,000 ₫');
  await page.goBack();
  await expect(page.getByText('Total spending').locator('..')).toContainText('500,000 ₫');
  // Back leads to the row that was tapped, below the chart.
  await expect(page.getByRole('button', { name: /^Đồ uống/ })).toBeInViewport({ ratio: 0.9 });

  await openScreen(page, `/transactions?from=${from}&to=${to}`);
  await expect(figureOf(page, 'Spending')).toHaveText('500,000 ₫');
  await openScreen(page, '/overview');
  await press(page, 'Last month');
  await expect(page.getByRole('link', { name: 'Spending: 500,000 ₫' })).toBeVisible();

  await openScreen(page, `/flow/insights?from=${from}&to=${to}`);
  await settled(page);
  await expect(page.getByText('Spending', { exact: true }).locator('..').locator('..')).toContainText(
    '500,000 ₫',
  );
});
