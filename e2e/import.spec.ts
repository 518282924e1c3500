import type { Page } from '@playwright/test';

import { openScreen, press, settled } from './forms.ts';
import {
  addWallet,
  call,
  expect,
  fillSmallHousehold,
  newHousehold,
  newPartner,
  type Person,
  signInBrowser,
  test,
} from './journey.ts';

const header = 'Id;Date;Category;Amount;Currency;Note;Wallet';

async function chooseFile(page: Page, lines: readonly string[]) {
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Choose file');
  const buffer = Buffer.from(['\ufeff' + header, ...lines].join('\r\n'));
  await (await chooser).setFiles({ name: 'MoneyLover.csv', mimeType: 'text/csv', buffer });
}

async function openImport(page: Page) {
  await openScreen(page, '/flow/import');
  await press(page, /^Money Lover/);
}

/** What each wallet holds, as the database adds it up. */
async function balances({ client }: Person): Promise<Record<string, number>> {
  const { data: wallets } = await client.from('hf_wallets').select('id, name');
  const { data: sums } = await client.from('hf_wallet_balances').select('wallet_id, balance').throwOnError();
  const nameOf = new Map(wallets?.map(({ id, name }) => [id, name]));
  return Object.fromEntries(sums.map(({ wallet_id: id, balance }) => [nameOf.get(id), Number(balance)]));
}

test('a file that is imported twice leaves the same balances', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  await fillSmallHousehold(owner);
  await signInBrowser(page.context(), owner);
  await page.goto('/overview');
  await settled(page);
  const before = await balances(owner);

  const file = [
    '1;01/03/2024;Initial Balance;2000000;VND;;Tiền mặt',
    '2;02/03/2024;Food & Beverage;-45000;VND;Phở #sáng;Tiền mặt',
    '3;02/03/2024;Food & Beverage;-45000;VND;Phở #sáng;Tiền mặt',
    '4;30/02/2024;Food & Beverage;-45000;VND;No such day;Tiền mặt',
    '5;05/03/2024;Salary;18000000;VND;;Techcombank',
    '6;06/03/2024;Outgoing Transfer;-500000;VND;Send to Tiền mặt;Techcombank',
    '7;06/03/2024;Incoming Transfer;500000;VND;Received from Techcombank;Tiền mặt',
    '8;07/03/2024;Withdrawal;-1000000;VND;;Techcombank',
    '9;08/03/2024;Rent;-7000000;VND;;Vietcombank',
  ];
  await openImport(page);
  await chooseFile(page, [
    '1;08/03/2024;Rent;700;USD;;Vietcombank',
    '2;08/03/2024;Fuel;7000000;VND;;Vietcombank',
    '3;09/03/2024;Salary;-18000000;VND;;Vietcombank',
  ]);
  await expect(page.getByText('Most amounts in this file have no minus')).toBeVisible();
  await expect(page.getByText("Amounts in USD aren't converted: 100 becomes 100 VND.")).toBeVisible();
  await press(page, 'Choose another file');
  await chooseFile(page, file);
  await expect(page.getByText('Read 8 rows')).toBeVisible();
  await expect(page.getByText("1 row couldn't be read and will be skipped (row 5).")).toBeVisible();
  // The second of the two wallets that are here already stays as it is.
  await page.getByRole('button', { name: 'Keep separate' }).last().click();
  await expect(
    page.getByText('A new wallet named "Vietcombank (Money Lover)" will be created.'),
  ).toBeVisible();
  // The file knows nothing of what the other one was made with.
  const kept = page.getByRole('button', { name: 'Wallet’s balance' });
  await expect(kept).toHaveAttribute('aria-pressed', 'true');
  await press(page, 'File’s balance');
  await press(page, 'Import 6 entries');
  await expect(page.getByText('Saved 6 entries into 4 wallets.')).toBeVisible();

  const after = await balances(owner);
  expect(after).toEqual({
    'Tiền mặt': after['Tiền mặt'],
    Vietcombank: before.Vietcombank,
    'Vietcombank (Money Lover)': -7_000_000,
    Techcombank: 16_500_000,
    'Outside wallet (Money Lover)': 1_000_000,
  });
  // What was recorded here since then still counts.
  const { data: later } = await owner.client
    .from('hf_transactions')
    .select('amount, wallet:hf_wallets!wallet_id!inner(name)')
    .gt('occurred_on', '2024-03-06')
    .eq('wallet.name', 'Tiền mặt');
  const spent = later?.reduce((sum, { amount }) => sum + Number(amount), 0) ?? 0;
  expect(after['Tiền mặt']).toBe(2_410_000 - spent);

  await press(page, 'See transactions');
  await expect(page.getByText('Rent', { exact: true }).first()).toBeVisible();
  await openImport(page);
  await chooseFile(page, file);
  await press(page, 'Import 6 entries');
  await expect(page.getByText('Saved 0 entries into 4 wallets.')).toBeVisible();
  await expect(page.getByText('6 entries were already there and were skipped.')).toBeVisible();
  expect(await balances(owner)).toEqual(after);
});

test('an import whose connection is lost halfway is finished afterwards, with every entry once', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  await call(owner.client, 'hf_ensure_default_categories');
  await signInBrowser(page.context(), owner);
  await page.goto('/overview');
  await settled(page);

  // Equal entries on one day are no duplicates of each other.
  const file = Array.from(
    { length: 1_200 },
    (_, at) => `${at};05/${(at % 12) + 1}/2023;Coffee;-1000;VND;;Cash`,
  );
  await openImport(page);
  await chooseFile(page, file);

  let batches = 0;
  await page.route('**/rpc/hf_import_txns', async (route) => {
    batches += 1;
    if (batches === 1) return route.continue();
    // The second one is stored, but its answer never comes, nor does any later one.
    await route.fetch();
    await page.context().setOffline(true);
    await route.abort('internetdisconnected');
  });
  await press(page, 'Import 1,200 entries');
  await expect(page.getByText('What was saved stays')).toBeVisible();
  await page.unroute('**/rpc/hf_import_txns');
  await page.context().setOffline(false);

  await press(page, 'Import 1,200 entries');
  await expect(page.getByText('Saved 200 entries into 1 wallet.')).toBeVisible();
  await expect(page.getByText('1,000 entries were already there and were skipped.')).toBeVisible();
  expect(await balances(owner)).toEqual({ Cash: -1_200_000 });
});

test("what a partner's shared wallet holds already can be left out of the other's file", async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  await addWallet(owner.client, 'Joint', 'bank', 900, { p_shared: true });
  const partner = await newPartner(backend, owner);
  await call(partner.client, 'hf_ensure_default_categories');
  await signInBrowser(page.context(), partner);
  await page.goto('/overview');
  await settled(page);

  await openImport(page);
  await chooseFile(page, [
    '1;05/03/2024;Salary;5000;VND;;Bank',
    '2;06/03/2024;Outgoing Transfer;-1000;VND;Send to Joint;Bank',
    '3;06/03/2024;Incoming Transfer;1000;VND;Received from Bank;Joint',
    '4;07/03/2024;Rent;-100;VND;;Joint',
  ]);
  await press(page, 'Leave it out: Joint');
  await expect(page.getByText('Read 2 rows')).toBeVisible();
  await press(page, 'Import 2 entries');
  await expect(page.getByText('Saved 2 entries into 2 wallets.')).toBeVisible();
  expect(await balances(partner)).toEqual({
    Bank: 4000,
    Joint: 900,
    'Outside wallet (Money Lover)': 1000,
  });
});
