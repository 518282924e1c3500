import { readFileSync } from 'node:fs';

import { testPassword } from '../local-backend/testing.ts';
import { answer, field, notice, openScreen, press, signIn, skipIntro } from './forms.ts';
import { call, expect, fillSmallHousehold, newHousehold, newPerson, signInBrowser, test } from './journey.ts';

const million = 1_000_000;

test('the exported files hold what the screens show, and a change of currency converts it once', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  await fillSmallHousehold(household);
  await signInBrowser(page.context(), household);
  await page.goto('/profile/export');

  const files: string[] = [];
  page.on('download', async (file) => files.push(readFileSync(await file.path(), 'utf8')));
  await press(page, 'Export to CSV');
  await notice(page, 'Exported 9 files');
  await expect.poll(() => files.length).toBe(9);
  const assets = files
    .find((file) => file.includes('gia_tri_hien_tai'))!
    .trim()
    .split('\r\n');
  const place = assets[0]!.split(',').indexOf('gia_tri_hien_tai');
  const total = assets.slice(1).reduce((sum, line) => sum + Number(line.split(',')[place]), 0);
  // 3,995 million in assets less the 14 paid from them.
  expect(total).toBe(3_981 * million);

  await openScreen(page, '/profile/currency');
  await page.getByRole('textbox', { name: 'Exchange rate' }).fill('25000');
  await expect(page.getByText('→ ≈ $159,240')).toBeVisible();
  await press(page, 'Change & convert everything');
  await answer(page, 'Convert');
  await notice(page, 'Base currency changed');
  await openScreen(page, '/dashboard');
  // 2,836.9 million
  await expect(page.getByText('$113,476').first()).toBeVisible();
});

test('a new password signs the other devices out, and an account takes its household along', async ({
  page,
  browser,
  backend,
}) => {
  const household = await newHousehold(backend);
  await fillSmallHousehold(household);
  const guest = await newPerson(backend, 'Minh Trần');
  await backend.sql(
    `insert into family_members (family_id, name, family_role, user_id) values ($1, 'Minh', 'full', $2)`,
    [household.familyId, guest.userId],
  );
  await skipIntro(page);
  await signInBrowser(page.context(), household);
  // From here on the tests' own client is another device of hers.
  await household.client.auth.signInWithPassword({ email: household.email, password: testPassword });
  await page.goto('/profile/password');
  const next = `${testPassword} 2`;
  await field(page, 'Current password').fill('not this one');
  await field(page, 'New password').fill(next);
  await field(page, 'Confirm new password').fill(next);
  await press(page, 'Change password');
  await notice(page, 'That is not your current password');
  await field(page, 'Current password').fill(testPassword);
  await press(page, 'Change password');
  await notice(page, 'Password changed — your other devices');
  expect((await household.client.auth.getUser()).error).not.toBeNull();

  await openScreen(page, '/profile/delete-account');
  await expect(page.getByText('• Minh')).toBeVisible();
  await press(page, 'Delete my account');
  await answer(page, 'Delete permanently');
  await notice(page, 'Account deleted');
  await expect(page).toHaveURL(/waiting/);
  await press(page, 'Sign in');
  await signIn(page, household.email, next);
  await notice(page, 'Email or password is incorrect');

  const context = await browser.newContext({ baseURL: backend.address, locale: 'en-GB' });
  await signInBrowser(context, guest);
  const other = await context.newPage();
  await other.goto('/dashboard');
  await expect(other.getByText('Vay mua nhà')).toHaveCount(0);
  expect(await call(guest.client, 'hf_currency_status')).toBeDefined();
  await context.close();
});
