import type { Page } from '@playwright/test';

import { startTestBackend, testPassword } from '../local-backend/testing.ts';
import {
  accountOfNewPassword,
  agree,
  answer,
  field,
  notice,
  openFirstTime,
  openScreen,
  press,
  register,
  settled,
  signIn,
  skipIntro,
  tap,
} from './forms.ts';
import { expect, invite, newAddress, newHousehold, newPerson, signInBrowser, test } from './journey.ts';

/** What the browser's cache still has of the data that the page has read. */
const keptAnswers = (page: Page) =>
  page.evaluate(async () => {
    const read = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/rest/v1/'));
    if (read.length === 0) throw new Error('Nothing has been read.');
    const answers = read.map(({ name }) =>
      fetch(name, { cache: 'only-if-cached', mode: 'same-origin' }).then(
        ({ ok }) => ok && name,
        () => false,
      ),
    );
    return (await Promise.all(answers)).filter(Boolean);
  });

test('a new person registers, signs out and in, agrees and starts a household', async ({ page }) => {
  const email = newAddress('lan');
  await openFirstTime(page);
  await register(page, ` ${email} `);
  await expect(page).toHaveURL('/consent');
  await press(page, 'Sign out');

  // The introduction does not come a second time.
  await press(page, 'Sign in');
  await signIn(page, email, 'wrong');
  await notice(page, 'Email or password is incorrect');
  await page.context().setOffline(true);
  await page.keyboard.press('Enter');
  await notice(page, 'Couldn’t reach the server');
  await page.context().setOffline(false);
  await expect(field(page, 'Email')).toHaveValue(email);
  await signIn(page, email);
  await agree(page);

  await expect(page.getByText(`You are signed in as ${email}.`)).toBeVisible();
  await press(page, 'Get started');
  await page.getByLabel('Household name').fill('The Nguyen family');
  await field(page, 'Your name').fill('Lan');
  await page.getByRole('button', { name: /Vietnamese Dong/ }).click();
  await page.getByRole('radio', { name: 'US Dollar' }).click();
  await press(page, 'Get started');
  await expect(page.getByText('The Nguyen family')).toBeVisible();
  await page.reload();
  await expect(page.getByText('The Nguyen family')).toBeVisible();
  await expect(page.getByText('$0').first()).toBeVisible();

  await press(page, 'Profile');
  await press(page, /^Household members/);
  await press(page, /^Pending invites/);
  await expect(page.getByText('Nobody invited yet')).toBeVisible();
  for (const back of ['/members', '/profile']) {
    await tap(page.getByRole('button', { name: 'Back', exact: true }).filter({ visible: true }));
    await expect(page).toHaveURL(back);
  }
  // What this tab keeps of an entry that is not saved yet goes as well.
  await page.evaluate(() => sessionStorage.setItem('lorimel.hf.unansweredEntries.v1', '[]'));
  await press(page, 'Sign out');
  await answer(page, 'Sign out');
  await expect(page).toHaveURL('/waiting');
  expect(await page.evaluate(() => sessionStorage.getItem('lorimel.hf.unansweredEntries.v1'))).toBeNull();
  expect(await keptAnswers(page)).toEqual([]);
  await page.goto('/profile');
  await expect(page).toHaveURL('/waiting');

  await press(page, 'Sign in');
  await signIn(page, email);
  await expect(page.getByText('The Nguyen family')).toBeVisible();
});

test('a taken address is refused and the form kept', async ({ page, backend }) => {
  const { email } = await newPerson(backend);
  await openFirstTime(page);
  await register(page, email);
  await notice(page, 'This email is already registered');
  await page.setViewportSize({ width: 844, height: 390 }); // The phone is turned.
  await expect(field(page, 'Full name')).toHaveValue('Lan Nguyễn');
});

test('a browser that is slow to go back leaves nobody outside who has signed in, and keeps their invitation', async ({
  page,
  backend,
}) => {
  const { email } = await newPerson(backend);
  const link = `/join/${await invite(await newHousehold(backend), email)}`;
  await page.addInitScript(() => {
    const go = history.go.bind(history);
    history.go = (steps) => void setTimeout(() => go(steps), 400);
  });
  await page.goto(link);
  await press(page, 'Sign in');
  await signIn(page, email);
  await page.waitForEvent('framenavigated', (frame) => frame.url().endsWith('/waiting'));
  await expect(page).toHaveURL(link);
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
});

test('new terms are told as such, and lead on to the page that was opened', async ({ page, backend }) => {
  const person = await newHousehold(backend);
  await backend.sql(`update consents set policy_version = '2020-01-01' where user_id = $1`, [person.userId]);
  await signInBrowser(page.context(), person);
  await page.goto('/close-month?periodEnd=2026-01-31');
  await expect(page.getByRole('heading', { name: 'Our terms have changed' })).toBeVisible();
  await agree(page);
  await expect(page).toHaveURL('/close-month?periodEnd=2026-01-31');
});

test('a mailed code sets a new password and ends the sessions elsewhere', async ({
  page,
  browser,
  backend,
  baseURL,
}) => {
  const person = await newPerson(backend);
  const elsewhere = await browser.newContext({ baseURL });
  await signInBrowser(elsewhere, person);
  const other = await elsewhere.newPage();
  await other.clock.install();
  await other.goto('/dashboard');
  await expect(other.getByRole('button', { name: 'Get started' })).toBeVisible();

  await page.goto('/login');
  await press(page, 'Forgot password?');
  await expect(page.getByRole('heading', { name: 'Reset password' })).toBeVisible();
  await field(page, 'Email').fill(person.email);
  await press(page, 'Send verification code');
  await field(page, 'Verification code').fill('00000000');
  await field(page, 'New password').fill('a brand new start');
  await field(page, 'Confirm new password').fill('a brand new start');
  await press(page, 'Set new password');
  await notice(page, 'That code is wrong or has expired');
  // A browser that keeps passwords would else offer to replace somebody else's.
  await expect(accountOfNewPassword(page)).toHaveValue(person.email);
  const { code = '' } = (await backend.mailTo(person.email)) ?? {};
  await field(page, 'Verification code').fill(`${code.slice(0, 4)} ${code.slice(4)}`);
  await press(page, 'Set new password');
  await expect(page).toHaveURL('/dashboard');

  // An open app has its session confirmed every two minutes.
  await other.clock.fastForward('02:01');
  await expect(other).toHaveURL('/waiting');
  await elsewhere.close();
  expect(
    (await backend.newClient().auth.signInWithPassword({ email: person.email, password: testPassword }))
      .error,
  ).not.toBeNull();
});

test('other windows follow a sign-out without a word, and an idle one is explained until somebody reads it', async ({
  context,
  backend,
}) => {
  const person = await newHousehold(backend);
  await signInBrowser(context, person);
  const [page, other] = [await context.newPage(), await context.newPage()];
  for (const window of [page, other]) {
    await skipIntro(window);
    await window.clock.install();
    await window.goto('/dashboard');
    await expect(window.getByText('Gia đình Nguyễn')).toBeVisible();
  }
  await page.goto('/profile');
  // The server hears of it later, if at all.
  await page.route('**/logout**', () => {});
  await press(page, 'Sign out');
  await answer(page, 'Sign out');
  for (const window of [page, other]) {
    await expect(window).toHaveURL('/waiting');
    await expect(window.getByRole('button', { name: 'Sign in' })).toBeVisible();
    await expect(window.getByRole('alert')).toHaveCount(0);
  }

  // Whoever signs in at one window is in at the other, too, though its form stands open.
  for (const window of [other, page]) await press(window, 'Sign in');
  await expect(field(other, 'Email')).toBeVisible();
  await signIn(page, person.email);
  for (const window of [page, other]) await expect(window.getByText('Gia đình Nguyễn')).toBeVisible();
  await page.evaluate(() => sessionStorage.setItem('lorimel.hf.unansweredEntries.v1', '[]'));
  await page.clock.fastForward('01:01:00');
  await expect(page).toHaveURL('/waiting');
  // An entry that waits for a connection is still the person's.
  expect(await page.evaluate(() => sessionStorage.getItem('lorimel.hf.unansweredEntries.v1'))).toBe('[]');
  await page.clock.fastForward('09:00:00');
  await expect(page.getByText('Signed out after 60 minutes of inactivity')).toBeVisible();
});

test('a browser whose storage fills up keeps its person signed in, and says what it did not keep', async ({
  page,
  backend,
}) => {
  const { email } = await newHousehold(backend);
  await skipIntro(page);
  await page.goto('/login');
  await signIn(page, email);
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
  await page.evaluate(() => {
    // The token has run out, and the next one is a few letters longer.
    const kept = localStorage.getItem('lorimel.session')!;
    const session = { ...JSON.parse(kept), expires_at: Math.floor(Date.now() / 1000) - 10 };
    session.user.updated_at = '';
    localStorage.setItem('lorimel.session', JSON.stringify(session).padEnd(kept.length));
    for (let size = 1 << 20, made = 0; size >= 1;)
      try {
        localStorage.setItem(`other.${made}`, 'x'.repeat(size));
        made++;
      } catch {
        size = Math.floor(size / 2);
      }
  });
  const renewed = page.waitForResponse(/grant_type=refresh_token/);
  await openScreen(page, '/profile/language');
  await renewed;
  await settled(page);
  await page.reload();
  await page.getByRole('radio', { name: '한국어' }).click();
  await press(page, 'Confirm');
  await notice(page, '이 기기에 설정을 저장하지 못했어요');
});

test('where addresses are confirmed, a missed or used-up link locks nobody out', async ({ page }) => {
  const strict = await startTestBackend({ settings: { confirmEmail: true } });
  try {
    const email = newAddress('lan');
    await openFirstTime(page, strict.address);
    await register(page, email);
    await notice(page, `We sent a confirmation email to ${email}`);
    await expect(page.getByText('Check your Spam')).toBeVisible();
    await expect(page).toHaveTitle('Sign In · Halcyra');
    const missed = await strict.mailTo(email);
    await strict.sql(`update auth.one_time_tokens set created_at = now() - interval '2 minutes'`);
    await signIn(page, email);
    await notice(page, 'Email not confirmed yet');
    await expect.poll(async () => (await strict.mailTo(email))?.link).not.toBe(missed?.link);

    // A scanner of mails has followed the link before its reader does.
    const { link = '' } = (await strict.mailTo(email)) ?? {};
    await fetch(link, { redirect: 'manual' });
    await page.goto(link);
    await notice(page, 'This link has expired or was already used. Just sign in');
    await signIn(page, email);
    await expect(page).toHaveURL(`${strict.address}/consent`);
    await press(page, 'Sign out');

    await register(page, email);
    await notice(page, 'This email is already registered');

    const other = newAddress('minh');
    await field(page, 'Email').fill(other);
    await press(page, 'Create account');
    await notice(page, `We sent a confirmation email to ${other}`);
    await page.goto((await strict.mailTo(other))?.link ?? '');
    await notice(page, 'Your email address is confirmed');
    // What signs in does not stay in the browser's history.
    expect(page.url()).not.toContain('token');
  } finally {
    await strict.close();
  }
});
