import { answer, choose, field, notice, pickDate, press, settled, typeAmount } from './forms.ts';
import { expect, fillSmallHousehold, monthsAgo, newHousehold, signInBrowser, test } from './journey.ts';

const nextMonth = (date: number) => monthsAgo(-1, date);

test('a yearly subscription begins with a free trial, gets dearer and is cancelled', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend);
  await fillSmallHousehold(lan);
  await signInBrowser(page.context(), lan);
  await page.goto('/budget');
  await press(page, 'Subscriptions');
  await expect(page.getByText('No active subscriptions yet.')).toBeVisible();

  await press(page, 'Add subscription');
  await field(page, 'Name').fill('Films');
  await press(page, 'Amount per cycle: 0');
  await typeAmount(page, 1_200_000);
  await press(page, 'Done');
  await expect(page.getByRole('button', { name: /^Amount per cycle: 1,200,000/ })).toBeFocused();
  await press(page, 'Yearly');
  await pickDate(page, 'Next payment date', nextMonth(15));
  await press(page, 'Save');
  await notice(page, 'Subscription saved');
  await expect(page.getByText('100,000 ₫', { exact: true })).toBeVisible();
  await press(page, /insights?, tap to open/);
  await expect(page.getByText('Next month costs 1,200,000 ₫ more than this month')).toBeVisible();

  // The new price holds before the first payment, today's is still the old one.
  await press(page, /^Films, 1,200,000\s₫, In \d+ days/);
  // Whoever uses the browser next reads the titles in its history.
  await expect(page.getByRole('heading', { name: 'Films' })).toBeVisible();
  await expect(page).toHaveTitle('Subscription · Halcyra');
  await press(page, 'Edit');
  await press(page, 'Amount per cycle: 1,200,000 ₫');
  await press(page, 'Plus');
  await typeAmount(page, 300_000);
  await press(page, 'Done');
  await expect(page.getByText('the old price is replaced')).toBeVisible();
  await pickDate(page, 'New price applies from', nextMonth(1));
  await press(page, 'Save');
  await notice(page, 'Subscription saved');
  await expect(page.getByText('+300,000 ₫')).toBeVisible();

  await page.goBack();
  await press(page, 'Calendar');
  await expect(page.getByText('0 ₫ this month', { exact: true })).toBeVisible();
  await press(page, 'Next month');
  await expect(page.getByText('1,500,000 ₫ this month')).toBeVisible();
  await press(page, /, Films$/);
  await press(page, 'Films 1,500,000 ₫');

  // A payment made early stands on its day, and nobody records it twice unawares, be it with the sheet open elsewhere, too.
  const elsewhere = await page.context().newPage();
  await elsewhere.goto(page.url());
  for (const screen of [elsewhere, page]) {
    await press(screen, 'Log a transaction');
    await choose(screen, 'Wallet', 'Tiền mặt');
  }
  await press(page, 'Save');
  await notice(page, 'Logged 1,500,000');
  await press(elsewhere, 'Previous day');
  await press(elsewhere, 'Save');
  await notice(elsewhere, 'This payment is already logged');
  await elsewhere.close();
  await settled(page);
  await press(page, 'Log a transaction');
  await expect(page.getByRole('dialog', { name: 'Already logged' })).toContainText(
    /^Already logged.*Films was/,
  );
  await answer(page, 'Cancel');

  // An impatient second tap takes nothing back.
  await page.getByRole('button', { name: 'Cancel plan' }).dblclick();
  await notice(page, 'Marked as cancelled');
  await settled(page);
  await expect(page.getByText('Cancelled from')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('0 ₫ this month', { exact: true })).toBeVisible();
});
