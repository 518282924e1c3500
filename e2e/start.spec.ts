import { glimpse, notice, openScreen, press, settled } from './forms.ts';
import { expect, newHousehold, signInBrowser, test } from './journey.ts';

test('a first visitor sees the introduction, takes the tour and comes back', async ({ page }) => {
  const failures: string[] = [];
  page.on('pageerror', (error) => failures.push(error.message));
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.locator('#splash')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Your wealth, within reach' })).toBeVisible();
  await expect(page.locator('#splash')).toHaveCount(0);

  await press(page, 'Strong Wealth, Easy Future');
  await press(page, 'Take a look around');
  await expect(page).toHaveURL('/dashboard');
  await expect(page.getByText('You are looking at a sample family')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Add transaction' })).toHaveCount(0);
  await page.getByRole('tab', { name: 'Goals' }).click();
  await expect(page).toHaveURL('/goals');

  await press(page, 'Leave the tour');
  await expect(page).toHaveURL('/waiting');
  await expect(page.getByText('You are looking at a sample family')).toHaveCount(0);
  expect(failures).toEqual([]);
});

test('a reloaded tour, a closed screen and an address that is none lead to the way in', async ({ page }) => {
  for (const address of ['/dashboard', '/members', '/no/such/screen']) {
    await page.goto(address);
    await expect(page).toHaveURL('/waiting');
  }
  await page.goto('/profile/terms');
  await expect(page.getByRole('heading', { name: 'Terms of Use' })).toBeVisible();
  await press(page, 'Back');
  await expect(page).toHaveURL('/waiting');
});

test('the first load stays under 700 KB', async ({ page }) => {
  test.skip(Boolean(process.env.QUICK_BUILD), 'A quick build is larger than what ships.');
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Your wealth, within reach' })).toBeVisible();
  await page.waitForLoadState('networkidle');
  // Pictures for later screens come when nothing else is to do, so they do not count.
  const bytes = await page.evaluate(() => {
    const shown = Array.from(document.images)
      .filter((image) => image.getBoundingClientRect().left < innerWidth)
      .map((image) => image.currentSrc);
    const isLater = (address: string) => address.endsWith('.webp') && !shown.includes(address);
    return [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')]
      .filter(({ name }) => !isLater(name))
      .reduce((sum, entry) => sum + (entry as PerformanceResourceTiming).encodedBodySize, 0);
  });
  expect(bytes).toBeGreaterThan(300_000);
  expect(bytes).toBeLessThan(700_000);
});

test('a signed-in start asks for the code of its screen before the app is there', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  let letEntryCome = () => {};
  const held = new Promise<void>((come) => {
    letEntryCome = come;
  });
  await page.route('**/entry-*.js', async (route) => {
    await held;
    await route.continue();
  });
  const asked = page.waitForRequest('**/dashboard-*.js');
  await page.goto('/', { waitUntil: 'commit' });
  await asked;
  letEntryCome();
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
});

test('a page that was left open while a new version came out gets the new one', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/dashboard');
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
  let outdated = true;
  page.on('domcontentloaded', () => {
    outdated = false;
  });
  await page.route('**/reports-*.js', (route) =>
    outdated ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await openScreen(page, '/reports');
  await press(page, 'Try again');
  await expect(page.getByText('Gia đình Nguyễn')).toBeVisible();
  await openScreen(page, '/reports');
  await expect(page.getByRole('heading', { name: 'Reports' })).toBeVisible();
});

test('the app opens in the space that was used last', async ({ page, context, backend }) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/');
  await expect(page).toHaveURL('/dashboard');
  await press(page, 'Switch between Wealth and Expense');
  const shown = glimpse(page, 'progressbar', 'Welcome to Expense');
  await page.getByRole('radio', { name: /^Expense/ }).click();
  await shown;
  await expect(page).toHaveURL('/overview');
  await expect(page.getByRole('progressbar', { name: 'Welcome to Expense' })).toHaveCount(0);
  await page.goto('/');
  await expect(page).toHaveURL('/overview');
});

test('an hour without activity signs out, an hour of work does not', async ({ page, context, backend }) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.clock.install();
  await page.goto('/dashboard');
  await page.clock.runFor('01:00');
  for (let minutes = 0; minutes < 80; minutes += 20) {
    await page.clock.fastForward('20:00');
    await page.mouse.move(minutes, 200);
  }
  await expect(page).toHaveURL('/dashboard');
  await page.clock.fastForward('01:01:00');
  await expect(page).toHaveURL('/waiting');
  await notice(page, 'Signed out after 60 minutes of inactivity');
});

test('a screen that is first opened without a connection comes once there is one', async ({
  page,
  context,
  backend,
}) => {
  await signInBrowser(context, await newHousehold(backend));
  await page.goto('/dashboard');
  await settled(page);
  await context.setOffline(true);
  await openScreen(page, '/tools/loan');
  await expect(page.getByText('No connection. Check your network and try again.')).toBeVisible();
  await press(page, 'Try again');
  await context.setOffline(false);
  await press(page, 'Try again');
  await expect(page.getByRole('button', { name: 'Add transaction' })).toBeVisible();
  await openScreen(page, '/tools/loan');
  await expect(page.getByText('Loan amount')).toBeVisible();
});
