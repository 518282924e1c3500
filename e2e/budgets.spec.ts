import { answer, choose, field, notice, openScreen, press, settled, typeAmount } from './forms.ts';
import {
  addWallet,
  call,
  expect,
  holdRequests,
  newHousehold,
  signInBrowser,
  startCategories,
  test,
} from './journey.ts';

test('a budget that goes over says so wherever it shows, until its limit is raised', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  await startCategories(lan);
  await addWallet(lan.client, 'Tiền mặt', 'cash', 5_000_000);
  await signInBrowser(page.context(), lan);
  await page.goto('/budget');

  await press(page, 'Set a budget');
  const save = page.getByRole('button', { name: 'Save', exact: true });
  await expect(save).toBeDisabled();
  await press(page, 'Categories: Pick one or more categories');
  await page.getByRole('checkbox', { name: 'Debt repayment' }).click();
  await press(page, 'Done · 1 selected');
  await expect(page.getByText(/debt repaid.* not counted as Spending/)).toBeVisible();
  await press(page, 'Categories: Debt repayment');
  await page.getByRole('checkbox', { name: 'Debt repayment' }).click();
  await field(page, 'Search categories').fill('groc');
  await page.getByRole('checkbox', { name: /^Groceries/ }).click();
  await press(page, 'Done · 1 selected');
  await press(page, 'Limit per period: 0');
  await typeAmount(page, 1_000_000);
  await press(page, 'Done');
  await press(page, 'Save');
  await notice(page, 'Budget saved');
  await expect(page.getByRole('button', { name: 'Groceries, 0 ₫ / 1,000,000 ₫, 0%' })).toBeVisible();
  await press(page, /insights?, tap to open/);
  await expect(page.getByText('All on track')).toBeVisible();

  await press(page, 'Add transaction');
  await press(page, 'Keypad');
  await typeAmount(page, 1_250_000);
  await press(page, 'Next');
  await choose(page, 'Category', 'Groceries');
  await press(page, 'Save');
  await notice(page, 'Logged 1,250,000 ₫');
  await expect(page.getByText('1,250,000 ₫ spent of 1,000,000 ₫')).toBeVisible();
  await expect(page.getByText('Groceries is over by 250,000 ₫.')).toBeVisible();

  await page.getByRole('tab', { name: 'Overview' }).click();
  await expect(page.getByLabel('Groceries: 125%, 1.3M / 1M')).toBeVisible();
  await page.getByRole('link', { name: 'See all budgets' }).click();
  await press(page, 'Groceries, 1,250,000 ₫ / 1,000,000 ₫, 125%');
  await settled(page);
  await expect(page.getByText('1 / 6 periods')).toBeVisible();
  await expect(page.getByText('−250,000 ₫')).toBeVisible();
  await press(page, 'Edit budget');
  await press(page, 'Limit per period: 1,000,000 ₫');
  await press(page, 'Plus');
  await typeAmount(page, 500_000);
  await press(page, 'Done');
  await press(page, 'Save');
  await notice(page, 'Budget saved');
  await expect(page.getByText('0 / 6 periods')).toBeVisible();

  await page.goBack();
  await expect(page.getByRole('button', { name: 'Groceries, 1,250,000 ₫ / 1,500,000 ₫, 83%' })).toBeVisible();
  await expect(page.getByText(/^Groceries is at 83% with/)).toBeVisible();

  await press(page, /^Groceries, /);
  await expect(page).toHaveURL(/budget\/./);
  await page.reload(); // As a link opens it: there is nothing to go back to.
  await press(page, 'Delete budget');
  await answer(page, 'Delete budget', 'Budget deleted');
  await expect(page).toHaveURL(/\/overview$/);
  await openScreen(page, '/budget');
  await expect(page.getByText('Set a spending limit for a category or for total spending')).toBeVisible();
});

test('a device that has slept saves back nothing that another one changed meanwhile', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  const category = await startCategories(lan);
  await addWallet(lan.client, 'Tiền mặt', 'cash', 5_000_000);
  const budget = { p_category_id: category('groceries'), p_amount: 1_000_000 };
  await call(lan.client, 'hf_save_budget', budget);
  const { data } = await lan.client.from('hf_budgets').select('id').single();
  await signInBrowser(page.context(), lan);
  await page.goto(`/flow/budget/${data?.id}`);
  await press(page, 'Edit budget');
  await settled(page);

  const wake = await holdRequests(page, '**/rpc/hf_lists');
  await call(lan.client, 'hf_save_budget', { ...budget, p_id: data?.id, p_amount: 2_000_000 });
  await field(page, 'Budget name').fill('Đi chợ');
  await press(page, 'Save');
  wake();
  await notice(page, 'Budget saved');
  await expect(page.getByRole('heading', { name: 'Đi chợ' }).first()).toBeVisible();
  await expect(page.getByText('2,000,000 ₫').first()).toBeVisible();
});
