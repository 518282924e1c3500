import type { Locator, Page } from '@playwright/test';

import { openScreen, settled, stillness } from './forms.ts';
import {
  addAsset,
  addWallet,
  day,
  expect,
  insert,
  newAddress,
  newHousehold,
  signInBrowser,
  startCategories,
  test,
} from './journey.ts';

const million = 1_000_000;

/** Types what is in quotes and presses the other keys, one after the other. */
async function keys(page: Page, ...pressed: string[]) {
  for (const key of pressed) {
    if (key.startsWith('"')) await page.keyboard.type(key.slice(1, -1));
    else await page.keyboard.press(key);
    await stillness(page);
  }
}

/** Presses Tab until the control has the focus, as somebody does who hears one name after the other. */
async function tabTo(
  page: Page,
  name: string | RegExp,
  role: 'button' | 'link' | 'radio' | 'textbox' = 'button',
) {
  const control: Locator = page.getByRole(role, { name, exact: typeof name === 'string' });
  const focused = page.locator(':focus').and(control);
  for (let step = 0; (await focused.count()) === 0; step++) {
    expect(step, `Tab leads to "${name}"`).toBeLessThan(60);
    await page.keyboard.press('Tab');
  }
}

/** What a screen reader says of the place: the page, the open sheet or question, and what has the focus. */
async function expectPlace(
  page: Page,
  title: string,
  ...names: [string | RegExp] | [string, string | RegExp]
) {
  const [sheet, focused] = names.length === 2 ? names : [null, names[0]];
  await expect(page).toHaveTitle(`${title} · Halcyra`);
  await expect(page.locator(':focus')).toHaveAccessibleName(focused);
  const dialog = page.getByRole('dialog').filter({ has: page.locator(':focus') });
  if (sheet === null) await expect(dialog).toHaveCount(0);
  else await expect(dialog).toHaveAccessibleName(sheet);
}

test('by keyboard alone, at 200 %, each step of the daily work says where one is', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  const { client } = household;
  await startCategories(household);
  await addWallet(client, 'Tiền mặt', 'cash', 3 * million);
  await addWallet(client, 'Vietcombank', 'bank', 40 * million);
  const gold = await addAsset(household, 'Vàng miếng', 'Gold', 90 * million);
  await backend.sql('update assets set revalued_on = $1 where id = $2', [day(-99), gold]);
  await addAsset(household, 'Sổ tiết kiệm', 'Savings', 50 * million);
  await insert(client, 'family_members', { family_id: household.familyId, name: 'Bống', type: 'Child' });
  await signInBrowser(page.context(), household);
  await page.setViewportSize({ width: 640, height: 360 });

  await page.goto('/transactions');
  await settled(page);
  await expectPlace(page, 'Activity', 'Activity');

  // Records.
  await tabTo(page, 'Add transaction');
  await keys(page, 'Enter');
  await expectPlace(page, 'Activity', 'Money out', 'Keypad');
  for (const key of ['7', 'Divide', 'Delete a digit', 'Next'])
    await expect(page.getByRole('button', { name: key, exact: true })).toBeInViewport({ ratio: 1 });
  await keys(page, '"125000"');
  await expect(page.getByText('125,000 ₫')).toBeInViewport({ ratio: 1 });
  await keys(page, 'Enter');
  await expectPlace(page, 'Activity', 'Money out', 'Wallet: Choose a wallet');
  await keys(page, 'Enter', '"tien"', 'Enter');
  await expectPlace(page, 'Activity', 'Money out', 'Wallet: Tiền mặt');
  await keys(page, 'Tab', 'Enter');
  await tabTo(page, 'Add category');
  await keys(page, 'Enter');
  await expect(page.getByRole('dialog', { name: 'Add category' })).toBeVisible();
  await settled(page);
  await expectPlace(page, 'Activity', 'Add category', 'Category name');
  await keys(page, 'Escape', 'Enter', '"coffee"', 'Enter');
  await expectPlace(page, 'Activity', 'Money out', 'Category: Coffee');
  await tabTo(page, 'Save');
  await keys(page, 'Enter');
  await expectPlace(page, 'Activity', 'Add transaction');

  // Edits, and comes back to the entry.
  await tabTo(page, /125,000/);
  await keys(page, 'Enter');
  await expectPlace(page, 'Transaction details', 'Transaction details');
  await tabTo(page, 'Edit');
  await keys(page, 'Enter');
  await tabTo(page, /^Change amount/);
  await keys(page, 'Enter', 'Backspace', 'Enter');
  await tabTo(page, 'Save');
  await keys(page, 'Enter');
  await expectPlace(page, 'Transaction details', 'Edit');
  await tabTo(page, 'Back');
  await keys(page, 'Enter');
  await expectPlace(page, 'Activity', /12,500/);

  // Transfers.
  await tabTo(page, 'Add transaction');
  await keys(page, 'Enter');
  await tabTo(page, 'Money out', 'radio');
  await keys(page, 'ArrowRight', 'ArrowRight');
  await expectPlace(page, 'Activity', 'Transfer', 'Transfer');
  await keys(page, '"200000"', 'Enter', 'Enter', '"viet"', 'Enter');
  await expectPlace(page, 'Activity', 'Transfer', 'From: Vietcombank');
  await keys(page, 'Tab', 'Enter', '"tien"', 'Enter');
  await expectPlace(page, 'Activity', 'Transfer', 'To: Tiền mặt');
  await tabTo(page, 'Save');
  await keys(page, 'Enter');
  await expectPlace(page, 'Activity', 'Add transaction');

  // Follows a link, and comes back to it.
  await openScreen(page, '/overview');
  await tabTo(page, /^Spending: /, 'link');
  await keys(page, 'Enter');
  await expectPlace(page, 'By category', 'By category');
  await tabTo(page, 'Back');
  await keys(page, 'Enter');
  await expectPlace(page, 'Overview', /^Spending: /);

  // Sells a part of what was long not valued, and types at once what it is worth, though a busy machine fades out slowly.
  await openScreen(page, '/cashflow');
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Animation.enable');
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0.25 });
  await tabTo(page, 'Add transaction');
  await keys(page, 'Enter', 'ArrowRight', '"20000000"', 'Enter');
  await tabTo(page, /^Asset:/);
  await keys(page, 'Enter', '"vang"', 'Enter');
  await tabTo(page, 'Save transaction');
  await keys(page, 'Enter');
  await expectPlace(page, 'Cashflow', 'Is "Vàng miếng" still worth 90,000,000 ₫?', 'Still right');
  await keys(page, 'Tab', 'Enter');
  await expectPlace(page, 'Cashflow', 'Add transaction', 'Asset value right before this sale');
  await keys(page, 'Escape');
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 1 });

  // Closes the month: Enter leads through the values and ends nothing.
  await openScreen(page, '/close-month');
  await expectPlace(page, 'Month-end close', 'Month-end close');
  await tabTo(page, 'Value today, Vàng miếng', 'textbox');
  await keys(page, 'Enter');
  await expectPlace(page, 'Month-end close', 'Value today, Sổ tiết kiệm');
  await keys(page, 'Enter', 'Enter');
  await expectPlace(page, 'Month-end close', 'Value today, Sổ tiết kiệm');
  await tabTo(page, 'Close the books');
  await keys(page, 'Enter');
  await expectPlace(page, 'Month-end close', 'Books closed', 'Done');
  await keys(page, 'Enter');
  await expectPlace(page, 'Overview', 'Wealth');

  // Looks for what is not there.
  await openScreen(page, '/holdings');
  await tabTo(page, 'Search assets…', 'textbox');
  await keys(page, '"silver"');
  await expect(page.getByRole('alert')).toHaveText('No assets match the filter.');

  // Invites, at the second try.
  await openScreen(page, '/family/invite');
  await tabTo(page, /^Someone entirely new/, 'radio');
  await keys(page, 'Home', 'Home'); // The second one finds it chosen.
  await expect(page.getByRole('radio', { name: /^Bống/ })).toBeChecked();
  await keys(page, 'End', 'Tab');
  await expectPlace(page, 'Invite a family member', 'Their email address');
  await keys(page, `"${newAddress()}"`, 'Enter');
  await expectPlace(page, 'Invite a family member', /^Can record only/);
  await keys(page, 'ArrowDown', 'Alt+ArrowUp'); // With Alt it is a key of the browser's own.
  await expect(page.getByRole('radio', { name: /^View only/ })).toBeChecked();
  await keys(page, 'Home');
  await expect(page.getByRole('radio', { name: /^Full access/ })).toBeChecked();
  await keys(page, 'Tab'); // Past the others: a group is one stop.
  await expectPlace(page, 'Invite a family member', 'Create invite');
  await keys(page, 'Shift+Tab');
  await expectPlace(page, 'Invite a family member', /^Full access/);
  await keys(page, 'Tab');
  await page.route('**/rpc/create_family_invite', (route) => route.abort(), { times: 1 });
  await keys(page, 'Enter');
  await expectPlace(page, 'Invite a family member', 'Create invite');
  await keys(page, 'Enter');
  await expectPlace(page, 'Invite a family member', 'Invitation sent');

  // Goes round a sheet backwards: its choices are one stop from that side, too.
  await openScreen(page, '/liability/new');
  await tabTo(page, /^Who bears this debt/);
  await keys(page, 'Enter', 'Shift+Tab');
  await expectPlace(page, 'Add debt', 'Who bears this debt?', 'Close');
  await keys(page, 'Shift+Tab');
  await expectPlace(page, 'Add debt', 'Who bears this debt?', /^Shared/);
  await keys(page, 'Escape');

  // Moves the payday, and finds the chosen day the next time.
  await openScreen(page, '/flow/account');
  await tabTo(page, /^Payday/);
  await keys(page, 'Enter', 'Tab', 'Tab', 'Enter', 'Enter');
  await expectPlace(page, 'Account', 'Payday', '3');
  await keys(page, 'Escape');

  // Reads on: the heading has the focus and lies outside of what scrolls.
  await openScreen(page, '/profile/terms');
  await expectPlace(page, 'Terms of Use', 'Terms of Use');
  const beginning = page.getByRole('heading').nth(1);
  await expect(beginning).toBeInViewport();
  await keys(page, 'PageDown', 'PageDown');
  await expect(beginning).not.toBeInViewport();
});

test('what the keyboard reaches on a phone is in sight, and not under header or tabs', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  await startCategories(household);
  await addWallet(household.client, 'Tiền mặt', 'cash', 3 * million);
  await signInBrowser(page.context(), household);
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/overview');
  await settled(page);
  const hidden = new Set<string>();
  for (const key of ['Tab', 'Shift+Tab'])
    for (let step = 0; step < 25; step++) {
      await keys(page, key);
      const covered = await page.evaluate(() => {
        const focused = document.activeElement;
        if (!focused || focused === document.body) return null;
        const { x, y, width, height } = focused.getBoundingClientRect();
        const seen = document.elementFromPoint(x + width / 2, y + height / 2);
        return focused.contains(seen) ? null : (focused.ariaLabel ?? focused.textContent);
      });
      if (covered !== null) hidden.add(covered);
    }
  expect([...hidden]).toEqual([]);
});
