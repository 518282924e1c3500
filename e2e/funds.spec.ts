import { choose, field, notice, press, settled, typeAmount } from './forms.ts';
import {
  addEntry,
  addWallet,
  call,
  expect,
  loseAnswer,
  newHousehold,
  signInBrowser,
  startCategories,
  test,
} from './journey.ts';

test('a fund is made once with its wallet, though both answers are lost, and fills up', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  const category = await startCategories(lan);
  await addWallet(lan.client, 'Yearly trip', 'bank', 5_000_000);
  await signInBrowser(page.context(), lan);
  await page.goto('/budget');
  await press(page, 'Sinking funds');

  await press(page, 'Yearly trip');
  await press(page, 'How much you need: 0');
  await typeAmount(page, 3_000_000);
  await press(page, 'Done');
  await expect(page.getByText('3,000,000 ₫ still to go.')).toBeVisible();
  await page.route('**/rpc/hf_save_wallet', loseAnswer, { times: 1 });
  await page.route('**/rpc/hf_save_fund', loseAnswer, { times: 1 });
  await press(page, 'Save');
  await notice(page, 'No connection');
  await settled(page);
  await press(page, 'Save');
  await notice(page, 'No connection');
  await settled(page);
  await field(page, 'Fund name').fill('Huế');
  await press(page, 'Save');
  await notice(page, 'Fund saved');
  await expect(page.getByText('of 3,000,000 ₫ needed · 1 fund')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Huế' })).toContainText('Yearly trip 2');

  await press(page, 'Add money');
  await typeAmount(page, 3_000_000);
  await press(page, 'Next');
  await choose(page, 'From', 'Yearly trip');
  await press(page, 'Save');
  await expect(page.getByRole('progressbar', { name: 'Huế' })).toHaveAttribute('aria-valuenow', '100');
  await expect(page.getByText(/^Fully funded/)).toBeVisible();

  const { data: wallets } = await lan.client
    .from('hf_wallets')
    .select('id, name, exclude_from_total')
    .order('name');
  expect(wallets).toMatchObject([
    { name: 'Yearly trip', exclude_from_total: false },
    { name: 'Yearly trip 2', exclude_from_total: true },
  ]);

  // The total balance never held what is paid from it: two cards of the overview speak of different sums.
  await addEntry(lan.client, wallets?.[1]?.id, category('travel'), 1_200_000);
  await page.getByRole('tab', { name: 'Overview' }).click();
  await expect(page.getByRole('link', { name: 'Spending: 1,200,000 ₫' })).toBeVisible();
  await expect(
    page.getByText('Includes wallets left out of the total balance: income 0 ₫, spending 1,200,000 ₫.'),
  ).toBeVisible();

  // Where no money can be added any more it says why.
  await call(lan.client, 'hf_archive_wallet', { p_id: wallets?.[1]?.id });
  await page.getByRole('tab', { name: 'Budget' }).click();
  await press(page, 'Sinking funds');
  await expect(page.getByRole('button', { name: 'Huế' })).toContainText('Yearly trip 2 · archived');
});
