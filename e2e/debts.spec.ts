/*
 * Follows debts through the browser from the first entry to the last repayment, and checks that
 * the balance on the page agrees with what was paid, charged and corrected. Each test sets up its
 * own household through the backend client, then works on the debt's page. Within a test every
 * balance builds on the one before it, so steps can't be reordered or dropped without new sums.
 * repay() and owed() carry most of the first test: one sends a payment, the other waits for the
 * balance that follows.
 */
import type { Locator, Page } from '@playwright/test';

import { answer, choose, field, notice, press, seen, settled, typeAmount } from './forms.ts';
import {
  addAsset,
  addEntry,
  call,
  day,
  expect,
  insert,
  monthsAgo,
  newHousehold,
  signInBrowser,
  startCategories,
  test,
} from './journey.ts';

/**
 * Both fields are filled on every call, so leaving out the interest empties that field and the
 * whole amount goes against the debt. It doesn't wait for an outcome: the caller checks for a
 * success or a refusal.
 */
async function repay(page: Page, amount: string, interest = '') {
  await press(page, 'Repay');
  await field(page, 'Payment amount (Vietnamese Dong)').fill(amount);
  await field(page, 'Interest portion (optional)').fill(interest);
  await press(page, 'Confirm repayment');
}

/**
 * A balance can stand in several places, and last() keeps the check to one element. The promise is
 * returned, so callers have to await it.
 */
const owed = (page: Page, balance: string) => expect(seen(page, balance).last()).toBeVisible();

test('a loan is taken, repaid, corrected, paid off and closed', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  const bank = await addAsset(owner, 'Vietcombank', 'Cash', 200_000_000);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await signInBrowser(page.context(), owner);
  await page.goto('/holdings');
  await press(page, 'Debt');
  await press(page, 'Add debt');
  await field(page, 'Debt name').fill('Car loan from Mum');
  await choose(page, 'Debt type', 'Family loan');
  await field(page, 'Current balance (Vietnamese Dong)').fill('1000000000');
  await field(page, 'Loan term (optional)').fill('1.5');
  await choose(page, 'Who bears this debt?', 'Lan Nguyễn');
  await expect(page.getByText('Your family can see it in Wealth, whoever it belongs to.')).toBeVisible();
  await press(page, 'Save debt');
  await notice(page, 'Added successfully');
  await page.getByText('Car loan from Mum').click();
  // The term was typed in years: 1.5 × 12.
  await expect(page.getByText('18 months', { exact: true })).toBeVisible();

  // A zero too many stood in the amount borrowed, too.
  await press(page, 'Edit');
  await field(page, 'Current balance (Vietnamese Dong)').fill('100000000');
  await press(page, 'Save changes');
  // The first answer corrects the amount borrowed along with the balance, which the details then
  // have to show.
  await answer(page, 'Correct both', 'Changes saved');
  await owed(page, '100,000,000 ₫');
  await press(page, 'Details');
  await expect(page.getByRole('dialog').getByText('100,000,000 ₫')).toBeVisible();
  await press(page, 'Close');

  // What is borrowed on top has been borrowed, too.
  await press(page, 'Add charge');
  await press(page, 'Borrow more');
  await field(page, 'Amount (Vietnamese Dong)').fill('13000000');
  await press(page, 'Confirm charge');
  await notice(page, 'Charge recorded');
  await repay(page, '13000000');
  await owed(page, '100,000,000 ₫');
  await press(page, 'Details');
  // 100 + 13 million were borrowed in all. The repayment brought the balance back to 100 million
  // but must leave this sum alone.
  await expect(page.getByRole('dialog').getByText('113,000,000 ₫')).toBeVisible();
  await press(page, 'Close');

  // Only what is left after interest lowers the debt: 10.5 − 0.5 takes it from 100 to 90 million,
  // and then 10 − 1 to 81 million.
  await repay(page, '10500000', '500000');
  await notice(page, 'Repayment recorded');
  await owed(page, '90,000,000 ₫');
  await repay(page, '10000000', '1000000');
  await owed(page, '81,000,000 ₫');

  await press(page, /Paid from Vietcombank.*− 10,000,000\s₫/);
  await press(page, 'Edit');
  // The interest of 1 million stays as it was, so the payment now takes off 11 million instead of
  // 9: 90 − 11 = 79.
  await field(page, 'Payment amount (Vietnamese Dong)').fill('12000000');
  await press(page, 'Save changes');
  await notice(page, 'Debt entry updated');
  await expect(page.getByText('− 12,000,000 ₫')).toBeVisible();
  await press(page, 'Back');
  await owed(page, '79,000,000 ₫');

  // One đồng over the balance is refused, and the form stays open with its input, so the amount is
  // corrected in place.
  await repay(page, '79000001');
  await notice(page, 'more than the remaining balance (79,000,000 ₫)');
  await field(page, 'Payment amount (Vietnamese Dong)').fill('79000000');
  await press(page, 'Confirm repayment');
  await expect(page.getByRole('heading', { name: 'Congratulations!' })).toBeVisible();
  await expect(page.getByText('You’ve fully paid off "Car loan from Mum"!')).toBeVisible();
  await press(page, 'Awesome!');
  await press(page, 'Close debt');
  await answer(page, 'Close debt', 'Debt closed');
  await expect(page.getByRole('button', { name: 'Reopen' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Repay' })).toHaveCount(0);

  // Interest left the account, too.
  const { data } = await owner.client.from('assets').select('current_value').eq('id', bank).single();
  // The 13 million borrowed on top and repaid are not in this sum, so the two have to cancel each
  // other out in the account. What remains is 98,500,000.
  expect(data?.current_value).toBe(200_000_000 - 10_500_000 - 12_000_000 - 79_000_000);
});

test('who types what the bank takes can put the balance right, and sees the interest offered above the keyboard of a phone', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  await addAsset(owner, 'Vietcombank', 'Cash', 200_000_000);
  const loan = await insert(owner.client, 'liabilities', {
    family_id: owner.familyId,
    name: 'Home loan',
    category: 'Mortgage',
    current_balance: 1_200_000_000,
    original_amount: 1_600_000_000,
    interest_rate: 8,
    interest_type: 'Reducing',
    term_months: 240,
    start_date: day(-900),
  });
  // These payments name no interest, so the books take off all of 3 × 14 million and arrive at
  // 1,158 million.
  for (const back of [4, 3, 2])
    await call(owner.client, 'pay_debt', {
      p_liability: loan,
      p_amount: 14_000_000,
      p_date: monthsAgo(back, 10),
    });
  await signInBrowser(page.context(), owner);
  await page.goto(`/liability/${loan}`);
  // More is owed than the books say.
  await press(page, 'Enter the lender’s balance');
  await expect(field(page, 'Current balance (Vietnamese Dong)')).toBeFocused();
  // Selects the old balance, so that the typed digits replace it rather than join it.
  await page.keyboard.press('ControlOrMeta+a');
  await page.keyboard.type('1200000000');
  await press(page, 'Save changes');
  await owed(page, '1,200,000,000 ₫');

  await press(page, 'Repay');
  await field(page, 'Payment amount (Vietnamese Dong)').focus();
  // Acts out an on-screen keyboard by shrinking the height that the visual viewport reports; the
  // event tells listeners to read it again. The property must stay configurable, or setting a
  // second height would throw.
  const openKeyboard = async (seen: number) => {
    await page.evaluate((height) => {
      Object.defineProperty(visualViewport, 'height', { value: height, configurable: true });
      visualViewport?.dispatchEvent(new Event('resize'));
    }, seen);
    await settled(page);
  };
  const offer = page.getByRole('button', { name: /^Fill in a month’s interest/ });
  const confirm = page.getByRole('button', { name: 'Confirm repayment' });
  // The lower edge of a button in the viewport. boundingBox() gives null for a button that isn't
  // visible, and the test then fails here.
  const endOf = async (button: Locator) => {
    const { y, height } = (await button.boundingBox())!;
    return y + height;
  };
  await openKeyboard(544);
  await page.keyboard.type('14000000');
  // The offer must end before the confirm button begins, and that button must end above the
  // keyboard.
  expect(await endOf(offer)).toBeLessThanOrEqual((await confirm.boundingBox())!.y);
  expect(await endOf(confirm)).toBeLessThan(544);
  // On a small phone the sheet scrolls with its buttons.
  await openKeyboard(340);
  expect(await endOf(offer)).toBeLessThanOrEqual(340);
  await offer.click();
  await press(page, 'Confirm repayment');
  // A month's interest at 8 % a year is 1,200 million × 0.08 / 12 = 8 million, so 14 million paid
  // takes only 6 million off the debt.
  await owed(page, '1,194,000,000 ₫');
  await expect(seen(page, 'Of which interest 8,000,000 ₫')).toBeVisible();
});

test('money comes from where it is at hand, and a refusal names what is scheduled', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  const { client, familyId } = owner;
  await addAsset(owner, 'Family home', 'RealEstate', 3_000_000_000);
  const loan = await insert(client, 'liabilities', {
    family_id: familyId,
    name: 'Loan',
    category: 'PersonalLoan',
    current_balance: 50_000_000,
    term_months: 1,
    start_date: day(-800),
  });
  await signInBrowser(page.context(), owner);
  await page.goto(`/liability/${loan}`);
  await expect(page.getByText('Term ended')).toBeVisible();
  await expect(page.getByText('No repayments yet')).toBeVisible();
  // Dated five days ahead, and the page is not reloaded: it has to show the payment by itself.
  await call(client, 'pay_debt', { p_liability: loan, p_amount: 40_000_000, p_date: day(5) });
  await expect(page.getByText('Upcoming')).toBeVisible();
  await press(page, 'Repay');
  // The household's one asset is a home, which can't be paid from, so cash is chosen beforehand.
  await expect(page.getByRole('radio', { name: /^Cash/ })).toBeChecked();
  // Less than the 50 million borrowed, but 40 million of that is already scheduled, which leaves
  // room for 10.
  await field(page, 'Payment amount (Vietnamese Dong)').fill('20000000');
  await press(page, 'Confirm repayment');
  await notice(page, 'scheduled for later dates');

  await addAsset(owner, 'Savings book', 'Savings', 100_000_000);
  await page.goto('/cashflow');
  await press(page, 'Add transaction');
  await page.getByRole('radio', { name: 'Money out', exact: true }).click();
  await typeAmount(page, 500_000);
  await press(page, 'Next');
  // With savings at hand, they are put forward instead of the home.
  await expect(page.getByRole('button', { name: /^Asset: Savings book/ })).toBeVisible();
});

test('a card wallet and its debt never differ by a cent', async ({ page, backend }) => {
  const owner = await newHousehold(backend, { currency: 'USD' });
  const { client, familyId } = owner;
  const card = await insert(client, 'liabilities', {
    family_id: familyId,
    name: 'Visa',
    category: 'CreditCard',
    current_balance: 100,
    start_date: day(),
  });
  const { id: wallet } = await call<{ id: string }>(client, 'hf_create_card_wallet', {
    p_name: 'Visa wallet',
    p_mode: 'none',
    p_balance: 120.55,
  });
  const category = await startCategories(owner);
  // A null id makes a new entry; the id it returns, passed in again, changes that same entry.
  const spend = (id: string | null, amount: number) =>
    addEntry(client, wallet, category('education'), amount, { p_id: id, p_note: 'Books' });
  /** What the open page shows is owed, and what both ledgers store. */
  async function expectOwed(amount: number) {
    // The number goes into the text as JavaScript prints it, so 140.50 would be looked for as
    // $140.5.
    await owed(page, `$${amount}`);
    const [debt, balance] = await Promise.all([
      client.from('liabilities').select('current_balance').eq('id', card).single(),
      client.from('hf_wallet_balances').select('balance').eq('wallet_id', wallet).single(),
    ]);
    // The wallet holds the debt with its sign turned. toEqual() allows no rounding remainder, so
    // both ledgers must store exact cents.
    expect([debt.data?.current_balance, balance.data?.balance]).toEqual([amount, -amount]);
  }

  await signInBrowser(page.context(), owner);
  await page.goto(`/liability/${card}`);
  await press(page, 'Edit');
  // The two sides start apart, at 100 and 120.55, and the wallet's figure is the one taken over.
  await page.getByRole('radio', { name: /^This wallet: \$120\.55/ }).click();
  await press(page, 'Link');
  await notice(page, 'Card wallet linked to Wealth');
  await expect(field(page, 'Current balance (US Dollar)')).toHaveValue('120.55');
  await expect(page.getByText('Link to a card wallet in Spending')).toHaveCount(0);
  // The link is already stored, so leaving the form without saving doesn't undo it.
  await press(page, 'Cancel');
  await expectOwed(120.55);

  // What is spent arrives by itself, and so does its correction.
  const books = await spend(null, 19.99);
  await expectOwed(140.54);
  // The correction replaces the 19.99 instead of adding to it: 120.55 + 20.10 = 140.65.
  await spend(books, 20.1);
  await expectOwed(140.65);

  await press(page, 'Repay');
  await page.getByRole('radio', { name: /^Cash/ }).click();
  // 40.90 less 0.25 of interest takes off 40.65, which leaves exactly 100.
  await field(page, 'Payment amount (US Dollar)').fill('40.9');
  await field(page, 'Interest portion (optional)').fill('0.25');
  await choose(page, 'Who paid this?', 'Lan Nguyễn');
  await press(page, 'Confirm repayment');
  await notice(page, 'Repayment recorded');
  await expectOwed(100);

  await press(page, /Paid in cash.*Lan Nguyễn/);
  await press(page, 'Edit');
  // With more interest only 40 of the 40.90 pays off debt, hence 100.65. Deleting the payment then
  // brings back the full 140.65.
  await field(page, 'Interest portion (optional)').fill('0.9');
  await press(page, 'Save changes');
  await notice(page, 'Debt entry updated');
  await press(page, 'Back');
  await expectOwed(100.65);
  await press(page, /Paid in cash/);
  await press(page, 'Delete');
  await answer(page, 'Delete');
  await expectOwed(140.65);
  await expect(page.getByText('Paid in cash')).toHaveCount(0);

  // An entry of the spending space is changed there, and named for those who see it.
  await press(page, /^Books/);
  await expect(page.getByText(/^This was logged in Spending\./)).toBeVisible();
  // Only buttons in view count; one that is in the document but hidden doesn't fail this.
  await expect(page.getByRole('button', { name: 'Edit' }).filter({ visible: true })).toHaveCount(0);
});
