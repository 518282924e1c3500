/*
 * Drives the closing of a month in a browser, on data laid down through the backend client, and
 * reads the results from the screen or from the tables. Each test makes a household of its own and
 * signs the browser in before it opens a page. The amounts expected are worked out from those put
 * in, so changing one of these means redoing the sums further down.
 */
import type { Page } from '@playwright/test';

import { answer, field, openScreen, pickDate, press, settled } from './forms.ts';
import {
  addAsset,
  call,
  day,
  expect,
  giveRate,
  insert,
  newHousehold,
  signInBrowser,
  test,
} from './journey.ts';

const million = 1_000_000;

/** Ends the closing without a look at the reports. */
async function close(page: Page) {
  // The question comes only after the books are closed. Its other answer, 'View report', is taken
  // in the test that needs the report.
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
  await expect(field(page, 'Value today, Vàng miếng')).toHaveCount(0);
  await close(page);

  // 10 paid in, 15 paid off the loan with 1 of interest, and gold 6 dearer.
  await insert(client, 'cashflows', { asset_id: savings, type: 'In', amount: 10 * million, date: day(-3) });
  // Of the 15 million that leave the savings, 1 million is interest, so the loan falls by 14
  // million, from 40 to 26.
  await call(client, 'pay_debt', {
    p_liability: loan,
    p_amount: 15 * million,
    p_interest: million,
    p_date: day(-2),
    p_asset: savings,
  });
  await openScreen(page, '/close-month');
  await expect(field(page, 'Value today, Sổ tiết kiệm')).toHaveValue('95,000,000');
  await field(page, 'Value today, Vàng miếng').fill('56,000,000');
  await expect(page.getByText('Edited 1 of 2 assets.')).toBeVisible();
  await close(page);

  // 95 + 56 − 26
  await openScreen(page, '/dashboard');
  await expect(page.getByText('125,000,000 ₫').first()).toBeVisible();
  await openScreen(page, '/reports');
  // \s accepts a no-break space before the sign as well as an ordinary one. The click opens the
  // later period, which is the one deleted below.
  await page.getByRole('button', { name: /125,000,000\s₫/ }).click();
  const bridge = page.getByText('Why net worth changed').locator('..').locator('..');
  // Text content joins label and amount without a space. The parts must lead from opening to
  // closing: 110 − 5 + 6 + 14 = 125, where −5 is the 10 paid in less the 15 paid out.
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

test('what is typed into a filtered list arrives whole, and Enter leads on to the next amount', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const { client, familyId } = household;
  const gold = await addAsset(household, 'Vàng miếng', 'Gold', 365 * million);
  await addAsset(household, 'Sổ tiết kiệm', 'Savings', 100 * million);
  const trip = await call<{ id: string }>(client, 'save_goal', {
    p_family_id: familyId,
    p_name: 'Nhật Bản',
    p_type: 'SaveUp',
    p_target_amount: 90 * million,
    p_target_date: day(900),
  });
  const filterBy = async (choice: string) => {
    await press(page, 'Filters');
    await press(page, choice);
    await page.keyboard.press('Escape');
    await settled(page);
  };
  await signInBrowser(page.context(), household);

  await page.goto(`/goal/allocate?id=${trip.id}`);
  await filterBy('Not chosen');
  // The first digit already makes the asset a chosen one, which no longer fits the filter. If its
  // row went away then, 5 would be saved instead of 50. fill() would set the value in one go and
  // miss this, hence the single keys.
  await field(page, 'Percent of Vàng miếng for this goal').focus();
  await page.keyboard.type('50');
  await press(page, 'Save funding');
  await expect
    .poll(async () => (await client.from('goal_allocations').select('asset_id, percentage')).data)
    .toEqual([{ asset_id: gold, percentage: 50 }]);

  await openScreen(page, '/close-month');
  await filterBy('Not edited');
  await field(page, 'Value today, Vàng miếng').click();
  await settled(page);
  // After the first digit the asset no longer counts as not edited, yet the row must keep its
  // focus for the other eight.
  await page.keyboard.type('370000000'); // In place of the value from before.
  await page.keyboard.press('Enter');
  await expect(field(page, 'Value today, Sổ tiết kiệm')).toBeFocused();
  await page.keyboard.type('101000000');
  await page.keyboard.press('Enter');
  // Marks the extra million in the savings as paid in, which raises their principal to 101
  // million, while gold keeps a principal of 365 million at a value of 370 million.
  await press(page, 'Money in or out');
  await close(page);
  const { data: closings } = await client.from('snapshots').select('net_worth');
  expect(closings).toEqual([{ net_worth: 471 * million }]);
  const { data: paidIn } = await client.from('assets').select('principal').order('principal');
  expect(paidIn).toEqual([{ principal: 101 * million }, { principal: 365 * million }]);
});

test('a month that is opened and closed again starts with what was said of it then', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const { client, familyId } = household;
  const gold = await addAsset(household, 'Vàng miếng', 'Gold', 100 * million, { p_start_date: day(-60) });
  await call(client, 'close_month', {
    p_family: familyId,
    p_as_of: day(-1),
    p_values: [{ asset_id: gold, value: 150 * million }],
  });
  // A newer value on top, so that the 150 million below can come only from the closing.
  await call(client, 'revalue_asset', { p_asset: gold, p_new_value: 180 * million });

  await signInBrowser(page.context(), household);
  await page.goto('/reports');
  await page.getByRole('button', { name: /150,000,000\s₫/ }).click();
  await press(page, 'Delete this period');
  await answer(page, 'Delete');
  await press(page, 'Close now');
  await pickDate(page, 'Close date (period-end)', day(-1));
  // The label contains the chosen day, which the pattern leaves open. Neither the first 100
  // million nor the present 180 million may stand here.
  await expect(page.getByRole('textbox', { name: /^Value on .+, Vàng miếng$/ })).toHaveValue('150,000,000');
  await press(page, 'Close the books');
  await answer(page, 'View report');
  await expect(page.getByRole('button', { name: /150,000,000\s₫/ })).toBeVisible();
  // The reports have not been opened a second time, above those that the closing was opened from.
  await press(page, 'Back');
  await expect(page).toHaveURL(/dashboard$/);
});

test('dollars take their value from the rate of today, at any time and when a month is closed', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const held = { p_currency: 'USD', p_foreign_amount: 1000 };
  const dollars = await addAsset(household, 'Đô la', 'ForeignCurrency', 25 * million, held);
  // The rate is given before the first page opens: 1,000 × 26,000 makes the 26,000,000 offered
  // below, against the 25 million entered.
  await giveRate(page, 26_000);
  await signInBrowser(page.context(), household);
  await page.goto(`/asset/revalue?assetId=${dollars}`);
  await expect(page.getByText('You hold 1,000 USD.')).toBeVisible();
  await press(page, 'Use the amount at this rate');
  await expect(field(page, 'New market value (Vietnamese Dong)')).toHaveValue('26,000,000');
  await press(page, 'Update value');

  // The next goto() leaves this page, and the 26,000,000 expected there rests on this update
  // having been stored.
  await settled(page);
  await giveRate(page, 26_500);
  await page.goto('/close-month');
  // A new rate alone leaves the form at the stored value; pressing the button makes it 1,000 ×
  // 26,500.
  await expect(field(page, 'Value today, Đô la')).toHaveValue('26,000,000');
  await press(page, 'Use the amount at this rate');
  await close(page);
  await openScreen(page, '/dashboard');
  await expect(page.getByText('26,500,000 ₫').first()).toBeVisible();
});
