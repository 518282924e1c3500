import type { Page } from '@playwright/test';

import { answer, field, openScreen, press, settled } from './forms.ts';
import { call, expect, newHousehold, signInBrowser, test } from './journey.ts';

const million = 1_000_000;
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10);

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
  const { client, familyId, memberId } = household;
  const asset = (name: string, category: string, amount: number) =>
    call<string>(client, 'create_asset', {
      p_family: familyId,
      p_name: name,
      p_category: category,
      p_currency: 'VND',
      p_liquidity: 'High',
      p_start_date: daysAgo(90),
      p_owner_ids: [memberId],
      p_initial_amount: amount * million,
    });
  const savings = await asset('Sổ tiết kiệm', 'Savings', 100);
  await asset('Vàng miếng', 'Gold', 50);
  const { data: loan } = await client
    .from('liabilities')
    .insert({ family_id: familyId, name: 'Vay mua xe', category: 'CarLoan', current_balance: 40 * million })
    .select('id')
    .single();

  await signInBrowser(page.context(), household);
  await page.goto(`/close-month?periodEnd=${daysAgo(40)}`);
  // So long ago nobody remembers what things were worth: the records say it.
  await expect(page.getByText('100,000,000 ₫').first()).toBeVisible();
  await expect(field(page, 'Value today')).toHaveCount(0);
  await close(page);

  // 10 paid in, 15 paid off the loan with 1 of interest, and gold 6 dearer.
  await client
    .from('cashflows')
    .insert({ asset_id: savings, type: 'In', amount: 10 * million, date: daysAgo(3) });
  await call(client, 'pay_debt', {
    p_liability: loan!.id,
    p_amount: 15 * million,
    p_interest: million,
    p_date: daysAgo(2),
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
