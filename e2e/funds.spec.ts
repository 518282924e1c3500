import { choose, field, notice, press, settled, typeAmount } from './forms.ts';
import {
  addWallet,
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
  await startCategories(lan);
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
    .select('name, exclude_from_total')
    .order('name');
  expect(wallets).toEqual([
    { name: 'Yearly trip', exclude_from_total: false },
    { name: 'Yearly trip 2', exclude_from_total: true },
  ]);
});
