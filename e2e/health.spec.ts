import sharp from 'sharp';

import { openDemo, press } from './forms.ts';
import { expect, fillSmallHousehold, newHousehold, signInBrowser, test } from './journey.ts';

test("the demo household's health leads to its guide, its ranks and a picture to share", async ({ page }) => {
  await openDemo(page);
  await press(page, /Financial health/);
  await expect(page).toHaveURL('/health');
  await expect(page.getByLabel('Health score 80/100')).toBeVisible();
  await expect(page.getByText('Most of your eggs are in one or two baskets')).toBeVisible();

  await press(page, /^How is this score worked out/);
  await expect(page.getByText('(effective number of groups − 1) ÷ (5 − 1) × 100')).toBeVisible();
  await press(page, 'Back');

  await page.getByRole('link', { name: 'Explore other ranks' }).click();
  await expect(page.getByText('You are here')).toBeVisible();
  await press(page, 'Draughty thatched hut');
  await expect(page.getByRole('heading', { name: 'Draughty thatched hut' })).toBeVisible();
  await expect(page.getByText('You are here')).toHaveCount(0);
  await press(page, 'Back');

  const downloading = page.waitForEvent('download');
  await press(page, 'Share your financial health card');
  const download = await downloading;
  expect(download.suggestedFilename()).toBe('halcyra-health.png');
  const picture = sharp(await download.path());
  expect(await picture.metadata()).toMatchObject({ format: 'png', width: 1080, height: 1350 });
  // The ring from its first colour to its last, the empty rest of it, and the transparent corner.
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true });
  const colorAt = (x: number, y: number) => [...data.subarray((y * info.width + x) * 4).subarray(0, 4)];
  expect(colorAt(0, 0)[3]).toBe(0);
  const [left, right] = [colorAt(312, 480), colorAt(762, 420)];
  expect(left[2]).toBeGreaterThan(left[0]! + 40);
  expect(right[0]).toBeGreaterThan(right[2]! + 40);
});

test('a household sees its score, and a failed one can be asked for again', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  await signInBrowser(page.context(), owner);
  await page.goto('/health');
  await expect(page.getByText('Not enough data to score yet')).toBeVisible();

  await fillSmallHousehold(owner);
  await page.route('**/rpc/get_health_score*', (route) => route.abort());
  await page.reload();
  await expect(page.getByRole('alert')).toContainText('No connection');
  await page.unroute('**/rpc/get_health_score*');
  await press(page, 'Retry');
  await expect(page.getByLabel(/^Health score [1-9]\d\/100$/)).toBeVisible();
});
