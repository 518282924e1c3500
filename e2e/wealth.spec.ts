import type { Page } from '@playwright/test';

import { openDemo, press, skipIntro } from './forms.ts';
import {
  addAsset,
  expect,
  fillSmallHousehold,
  newHousehold,
  newPartner,
  signInBrowser,
  test,
} from './journey.ts';

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

/** The other tabs are drawn in advance, with the same names. */
const seen = (page: Page, name: string | RegExp) => page.getByText(name).filter({ visible: true });

test('the demo leads from the dashboard into the holdings and a category', async ({ page }) => {
  await openDemo(page);
  await expect(page).toHaveURL('/dashboard');
  await expect(page.getByText('4,162,000,000 ₫')).toBeVisible();
  await expect(page.getByText('Assets cover debt')).toBeVisible();

  // One person's part, until the tab is left.
  await press(page, 'Filter by person');
  await press(page, 'Lan');
  await press(page, 'Close');
  await expect(page.getByText('Viewing: Lan')).toBeVisible();
  await expect(page.getByText('2,201,000,000 ₫').first()).toBeVisible();

  await press(page, 'Hide balances');
  await expect(page.getByText('2,201,000,000 ₫')).toHaveCount(0);
  await tab(page, 'Assets').click();
  await press(page, 'Show balances');

  await page.getByPlaceholder('Search assets…').fill('co phieu');
  await expect(seen(page, 'Cổ phiếu ngân hàng')).toBeVisible();
  await expect(seen(page, 'Vàng miếng')).toHaveCount(0);
  await press(page, 'By type');
  await page.getByPlaceholder('Search asset types…').fill('real');
  await press(page, /^Real estate.*3,970,000,000\s₫$/);
  await expect(page).toHaveURL('/category/RealEstate');

  await page.goBack();
  await tab(page, 'Overview').click();
  await expect(page.getByText('4,162,000,000 ₫')).toBeVisible();
});

test('holdings stay side by side in a zoomed window', async ({ page }) => {
  await page.setViewportSize({ width: 1244, height: 900 });
  await skipIntro(page);
  await page.goto('/');
  // Zoom leaves fractions, and the window's width is reported without them.
  await page.addStyleTag({ content: 'body { width: 1243.6px }' });
  await press(page, 'Take a look around');
  await tab(page, 'Assets').click();
  const leftOf = (name: string) => seen(page, name).evaluate((text) => text.getBoundingClientRect().left);
  expect(await leftOf('Tiết kiệm 12 tháng')).toBeGreaterThan(await leftOf('Tiền mặt ở nhà'));
});

test('figures are as large as before however often a phone is turned', async ({ page }) => {
  const upright = { width: 390, height: 844 };
  const sideways = { width: 844, height: 390 };
  await page.setViewportSize(upright);
  await openDemo(page);
  await tab(page, 'Assets').click();
  const figure = seen(page, /^[\d,]+\s₫$/).first();
  const size = () => figure.evaluate((text) => getComputedStyle(text).fontSize);
  const before = await size();
  const tabsStandAside = () =>
    page.getByRole('navigation').evaluate((bar) => bar.clientHeight > bar.clientWidth);
  for (const turned of [sideways, upright, sideways]) {
    await page.setViewportSize(turned);
    await expect.poll(tabsStandAside).toBe(turned === sideways);
    await expect.poll(size).toBe(before);
  }
});

test("a household's wealth follows what another member writes", async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  await fillSmallHousehold(owner);
  const partner = await newPartner(backend, owner);
  await signInBrowser(page.context(), owner);
  await page.goto('/dashboard');
  // 3,995 million in assets less the 14 paid from them; 1,150 million owed less the 5.9 paid off.
  await expect(page.getByText('2,836,900,000 ₫')).toBeVisible();
  await expect(page.getByText('metrics · provisional')).toHaveCount(0);

  await addAsset({ ...owner, ...partner }, 'Quà cưới', 'Cash', 100_000_000);
  await expect(page.getByText('2,936,900,000 ₫')).toBeVisible();
  await tab(page, 'Assets').click();
  await expect(page.getByText('Quà cưới')).toBeVisible();
});

test('a household that could not be read is not taken for none', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  await signInBrowser(page.context(), owner);
  await page.route('**/rpc/household_lists*', (route) => route.abort());
  await page.goto('/dashboard');
  await expect(page.getByRole('alert')).toContainText('No connection');
  await expect(page.getByText('Get started')).toHaveCount(0);

  await page.unroute('**/rpc/household_lists*');
  await press(page, 'Retry');
  await expect(page.getByText('Net worth • Gia đình Nguyễn')).toBeVisible();
});
