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
import { fillMarket } from './market-prices.ts';
import { faultsOf } from './screen-faults.ts';
import { SCREENS } from './screens.ts';

const softly = expect.configure({ soft: true });

// `npm run look -- --check` does the same in every language and width.
test('every screen is whole on the smallest phone, in Vietnamese', async ({ page, backend }) => {
  await fillMarket(backend);
  const { owner } = await fillHousehold(backend, await newHousehold(backend));
  await signInBrowser(page.context(), owner, 'vi');
  await page.setViewportSize({ width: 320, height: 844 });
  await page.goto('/dashboard');
  await expect(page.getByRole('tab')).toHaveCount(4);
  for (const path of SCREENS) {
    await openScreen(page, addressOf(path, owner.ids));
    await softly.poll(() => faultsOf(page, 'vi'), { message: path }).toEqual([]);
  }
});

test('high contrast leaves icons to be seen, what is chosen, and where a button ends', async ({
  page,
  backend,
}) => {
  await signInBrowser(page.context(), await newHousehold(backend));
  await page.emulateMedia({ forcedColors: 'active', colorScheme: 'dark' });
  await page.goto('/holdings');
  const icon = page.getByRole('button', { name: 'Filters', exact: true }).locator('svg');
  await expect(icon).toHaveCSS('fill', 'rgb(255, 255, 255)');
  const frameOf = (name: string) =>
    page
      .getByRole('button', { name, exact: true })
      .evaluate((button) => getComputedStyle(button, '::after').borderTopStyle);
  expect([await frameOf('By asset'), await frameOf('By type')]).toEqual(['solid', 'none']);
  await page.goto('/members');
  const button = page.getByRole('button', { name: '+ Add member' });
  await expect(button.locator('> div')).toHaveCSS('outline', 'rgb(255, 255, 255) solid 1px');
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

test('a question takes the keyboard also where motion is reduced, and is read out whole', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  await invite(owner, newAddress());
  await signInBrowser(page.context(), owner);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto('/family/invites');
  const opener = page.getByRole('button', { name: 'Revoke' });
  await opener.press('Enter');
  const question = page.getByRole('dialog');
  await expect(question.locator(':focus')).toHaveText('Cancel');
  await expect(question).toHaveAccessibleDescription(/^The link sent to .* will stop working\.$/);
  await page.keyboard.press('Escape');
  // The question has a button of the same name until it has left.
  await expect(question).toHaveCount(0);
  await expect(opener).toBeFocused();
});
