import type { Page } from '@playwright/test';

import { answer, field, openScreen, press, settled } from './forms.ts';
import { addAsset, call, day, expect, insert, newHousehold, signInBrowser, test } from './journey.ts';

const million = 1_000_000;

/** Ends the closing without a look at the reports. */
async function close(page: Page) {
  await press(page, 'Close the books');
  await answer(page, 'Done');
  await settled(page);
}

test('two closings explain to the đồng why the net worth moved, and the later one can be taken back', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const { client, familyId } = household;
  const savings = await addAsset(household, 'Sổ tiết kiệm', 'Savings', 100 * million);
  await addAsset(household, 'Vàng miếng', 'Gold', 50 * million);
  const loan = await insert(client, 'liabilities', {
    family_id: familyId,
    name: 'Vay mua xe',
    category: 'CarLoan',
    current_balance: 40 * million,
  });

  await signInBrowser(page.context(), household);
  await page.goto(`/close-month?periodEnd=${day(-40)}`);
  // So long ago nobody remembers what things were worth: the records say it.
  await expect(page.getByText('100,000,000 ₫').first()).toBeVisible();
  await expect(field(page, 'Value today')).toHaveCount(0);
  await close(page);

  // 10 paid in, 15 paid off the loan with 1 of interest, and gold 6 dearer.
  await insert(client, 'cashflows', { asset_id: savings, type: 'In', amount: 10 * million, date: day(-3) });
  await call(client, 'pay_debt', {
    p_liability: loan,
    p_amount: 15 * million,
    p_interest: million,
    p_date: day(-2),
    p_asset: savings,
  });
  await openScreen(page, '/close-month');
  const [first, gold] = [field(page, 'Value today').first(), field(page, 'Value today').nth(1)];
  await expect(first).toHaveValue('95,000,000');
  await gold.fill('56,000,000');
  await expect(page.getByText('Edited 1 of 2 assets.')).toBeVisible();
  await close(page);

  // 95 + 56 − 26
  await openScreen(page, '/dashboard');
  await expect(page.getByText('125,000,000 ₫').first()).toBeVisible();
  await openScreen(page, '/reports');
  await page.getByRole('button', { name: /125,000,000\s₫/ }).click();
  const bridge = page.getByText('Why net worth changed').locator('..').locator('..');
  await expect(bridge).toContainText('Opening110,000,000 ₫');
  await expect(bridge).toContainText('Net contributions−5,000,000 ₫');
  await expect(bridge).toContainText('Revaluation P&L▲ +6,000,000 ₫');
  await expect(bridge).toContainText('Debt paid down▲ +14,000,000 ₫');
  await expect(bridge).toContainText('Closing125,000,000 ₫');

  await press(page, 'Delete this period');
  await answer(page, 'Delete');
  await expect(page.getByText('first period')).toBeVisible();
  await expect(page.getByRole('button', { name: /125,000,000\s₫/ })).toHaveCount(0);
});
