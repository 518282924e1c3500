import { globSync } from 'node:fs';

import type { Page } from '@playwright/test';

import { openScreen, settled } from './forms.ts';
import {
  expect,
  addressOf,
  fillHousehold,
  fillSmallHousehold,
  invite,
  newAddress,
  newHousehold,
  signInBrowser,
  test,
} from './journey.ts';

/** The paths that need no id. */
const paths = globSync('src/app/**/*.tsx')
  .map((file) => file.replaceAll('\\', '/').replace(/^src\/app|\/\([a-z]+\)|(\/index)?\.tsx$/g, ''))
  .filter((path) => path !== '' && !/[[+_]/.test(path))
  .sort();

/** Every screen of a record, with one that has much to show. */
const details = [
  ...['/asset/:stocks', '/txn/:sale', '/liability/:mortgage', '/debt-payment/:payment', '/report/:closing'],
  ...['/goal/:trip', '/goal/:retirement', '/member/:partner', '/category/Savings'],
  ...['/flow/txn/:expense', '/flow/budget/:budget', '/flow/subscription/:subscription'],
];

const NAMED = 'button|link|tab|radio|checkbox|switch|slider|textbox|searchbox|combobox|dialog';

/** What a screen reader finds without a name, and what the keyboard reaches though it is hidden. */
async function faultsOf(page: Page): Promise<string[]> {
  const spoken = (await page.locator('body').ariaSnapshot()).split('\n');
  const nameless = spoken.filter((line) => new RegExp(`^ *- (${NAMED})\\b(?! ["/])`).test(line));
  const silent = page.locator(
    'img:not([alt]), [aria-hidden=true] :is(a, button, input, textarea, [tabindex="0"]):not([tabindex="-1"])',
  );
  const elements = await silent
    .filter({ visible: true })
    .evaluateAll((found) => found.map((element) => element.outerHTML.slice(0, 200)));
  return [...nameless, ...elements];
}

test('every control of every screen has a name', async ({ page, backend }) => {
  test.slow();
  const { owner } = await fillHousehold(backend, await newHousehold(backend));
  await signInBrowser(page.context(), owner);
  await page.goto('/dashboard');
  await expect(page.getByRole('button', { name: 'Profile' })).toBeVisible();
  for (const path of [...paths, ...details]) {
    await openScreen(page, addressOf(path, owner.ids));
    await expect.soft.poll(() => faultsOf(page), { message: path }).toEqual([]);
  }
});

test('the keyboard stays in an open sheet and comes back to where it was', async ({ page, backend }) => {
  const household = await newHousehold(backend);
  await fillSmallHousehold(household);
  await signInBrowser(page.context(), household);
  await page.goto('/holdings');
  const opener = page.getByRole('button', { name: 'Filters', exact: true });
  await opener.press('Enter');
  const sheet = page.getByRole('dialog');
  for (let step = 0; step < 12; step++) {
    await expect(sheet.locator(':focus')).toHaveCount(1);
    await page.keyboard.press('Tab');
  }

  // Escape gives up a word that is being composed and leaves the sheet open.
  await page.evaluate(() => {
    const escape = { key: 'Escape', bubbles: true };
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { ...escape, isComposing: true }));
    document.activeElement?.dispatchEvent(new KeyboardEvent('keyup', escape));
  });
  await settled(page);
  await expect(sheet).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);
  await expect(opener).toBeFocused();
});

test('a question takes the keyboard also where motion is reduced', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  await invite(owner, newAddress());
  await signInBrowser(page.context(), owner);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto('/family/invites');
  const opener = page.getByRole('button', { name: 'Revoke' });
  await opener.press('Enter');
  await expect(page.getByRole('dialog').locator(':focus')).toHaveText('Cancel');
  await page.keyboard.press('Escape');
  // The question has a button of the same name until it has left.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(opener).toBeFocused();
});
