import sharp from 'sharp';

import { answer, choose, field, notice, pickDate, press, seen, settled } from './forms.ts';
import { addAsset, expect, monthsAgo, newHousehold, signInBrowser, test } from './journey.ts';

test('an asset is added with its picture, revalued, merged with another and deleted', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  await addAsset(owner, 'Nhẫn vàng', 'Gold', 20_000_000);
  await signInBrowser(page.context(), owner);
  await page.goto('/holdings');

  await press(page, 'Add a new asset');
  await press(page, 'Add asset');
  await notice(page, 'No asset name yet');
  await press(page, 'Asset image');
  // A hand moves a little as it clicks.
  const gold = page.getByRole('button', { name: /, gold$/ });
  await gold.dragTo(gold, { sourcePosition: { x: 24, y: 32 }, targetPosition: { x: 36, y: 36 } });
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await press(page, 'Asset image');
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Upload from library');
  await (await chooser).setFiles('assets/icon.png');
  await settled(page);
  await field(page, 'Asset name').fill('Vàng miếng');
  await choose(page, 'Asset type', 'Gold');
  await pickDate(page, 'Holding start date', monthsAgo(2, 20));
  await field(page, 'Initial value (optional, Vietnamese Dong)').fill('150000000');
  await press(page, 'Add asset');
  await notice(page, 'Added successfully');

  await press(page, /^Vàng miếng/);
  await expect(seen(page, '150,000,000 ₫')).toHaveCount(2);
  await expect(page.locator('img[src*="/avatars/"]').filter({ visible: true })).toBeVisible();
  await press(page, 'Revalue');
  await field(page, 'New market value (Vietnamese Dong)').fill('180000000');
  await press(page, 'Update value');
  await expect(seen(page, '▲ Gain +30,000,000 ₫ · +20.0%')).toBeVisible();

  await press(page, 'Edit');
  await press(page, 'Merge other assets into this');
  await page.getByRole('checkbox', { name: 'Nhẫn vàng' }).click();
  await expect(seen(page, '200,000,000 ₫')).toBeVisible();
  await expect(seen(page, '170,000,000 ₫')).toBeVisible();
  await press(page, 'Merge 1 asset');
  await answer(page, 'Merge', 'Merged 1 asset');
  await expect(page).toHaveURL(/asset\/edit/); // Else its step back comes after this one.
  await page.goBack();
  await expect(seen(page, '200,000,000 ₫')).toBeVisible();
  await expect(seen(page, 'Gold · Lan Nguyễn')).toBeVisible();
  await press(page, '6 months');
  await expect(seen(page, '+ 150,000,000 ₫')).toBeVisible();
  await expect(seen(page, '+ 20,000,000 ₫')).toBeVisible();

  await page.goBack();
  await page.getByRole('tab', { name: 'Overview' }).click();
  await expect(seen(page, '200,000,000 ₫').first()).toBeVisible();

  await page.getByRole('tab', { name: 'Assets' }).click();
  await press(page, /^Vàng miếng/);
  await press(page, 'Edit');
  await press(page, 'Delete asset');
  await answer(page, 'Delete');
  await expect(page).toHaveURL('/holdings');
  await expect(page.getByText('No assets yet.')).toBeVisible();
});

test('a photo is cut to its middle on white, and a browser that falsifies pictures is named', async ({
  page,
  backend,
}) => {
  await signInBrowser(page.context(), await newHousehold(backend));
  const pick = async (buffer: Buffer) => {
    await press(page, 'Asset image');
    const chooser = page.waitForEvent('filechooser');
    await press(page, 'Upload from library');
    await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer });
  };
  const dot = `<svg width="900" height="600"><circle cx="450" cy="300" r="100" fill="#00f"/></svg>`;
  const photo = await sharp(Buffer.from(dot)).png().toBuffer();
  await page.goto('/asset/new');
  await pick(photo);
  const shown = page.locator('img[src^="data:image/jpeg"]');
  await expect(shown).toBeVisible();
  const address = (await shown.getAttribute('src')) ?? '';
  const stored = sharp(Buffer.from(address.replace(/^.*,/, ''), 'base64'));
  const { data, info } = await stored.raw().toBuffer({ resolveWithObject: true });
  const colorAt = (x: number, y: number) =>
    [...data.subarray((y * info.width + x) * 3).subarray(0, 3)].map((value) => Math.round(value / 51) * 51);
  expect([info.width, info.height, colorAt(2, 2), colorAt(256, 256)]).toEqual([
    512,
    512,
    [255, 255, 255],
    [0, 0, 255],
  ]);

  await page.addInitScript(() => {
    CanvasRenderingContext2D.prototype.getImageData = (_x, _y, width, height) =>
      new ImageData(new Uint8ClampedArray(width * height * 4).fill(255), width);
  });
  await page.reload();
  await pick(photo);
  await notice(page, 'Your browser keeps this site from drawing pictures');
});

test('whoever closes, reloads or goes back from a half-filled form is asked, and nobody else', async ({
  page,
  backend,
}) => {
  await signInBrowser(page.context(), await newHousehold(backend));
  let asked = 0;
  page.on('dialog', (question) => {
    asked++;
    void question.dismiss();
  });
  await page.goto('/holdings');
  await press(page, /^Add a new asset/);
  const name = field(page, 'Asset name');
  await name.fill('Vàng miếng');
  await page.goBack();
  await answer(page, 'Cancel');
  await page.close({ runBeforeUnload: true });
  await expect.poll(() => asked).toBe(1);
  await expect(name).toHaveValue('Vàng miếng');
  await page.goBack();
  await answer(page, 'Close');
  await expect(page).toHaveURL('/holdings');

  await press(page, /^Add a new asset/);
  await name.fill('Vàng miếng');
  await name.fill('');
  await page.reload();
  await name.fill('Vàng miếng');
  await press(page, 'Add asset');
  await notice(page, 'Added successfully');
  await page.reload();

  await page.goto('/feedback');
  await field(page, 'What would you like to tell us?').fill('Thanks!');
  await press(page, 'Send feedback');
  await page.reload();
  expect(asked).toBe(1);
});

test('what somebody else did meanwhile is told, and the form keeps what was typed', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  const gold = await addAsset(owner, 'Vàng miếng', 'Gold', 150_000_000);
  await signInBrowser(page.context(), owner);
  await page.goto(`/asset/revalue?assetId=${gold}`);
  const value = field(page, 'New market value (Vietnamese Dong)');
  await value.fill('180000000');
  // The change is not heard of before the form is sent.
  await page.route('**/rpc/household_lists*', (route) => route.abort());
  await owner.client.from('assets').delete().eq('id', gold);
  await press(page, 'Update value');
  await notice(page, 'This could not be found.');
  await expect(value).toHaveValue('180,000,000');
});

test('a described portfolio becomes assets after consent and a look at the list', async ({
  page,
  backend,
}) => {
  const owner = await newHousehold(backend);
  await backend.sql('insert into ai_access (user_id, enabled) values ($1, true)', [owner.userId]);
  await signInBrowser(page.context(), owner);
  const items = [
    { name: 'Sổ tiết kiệm', value: 500_000_000, category: 'Savings', start_date: '2024-03-01', note: 'ACB' },
    { name: 'Vàng SJC', value: 160_000_000, category: 'Metal', start_date: '2999-01-01' },
    { name: 'Chung cư', value: 3_200_000_000, category: 'RealEstate' },
    { name: '', value: 1 },
  ];
  await page.route('**/functions/v1/ai', (route) => route.fulfill({ json: { status: 'ok', items } }));
  await page.goto('/holdings');
  await press(page, /^Many assets/);
  await field(page, 'Quick-add assets with AI').fill('Tiết kiệm ACB 500 triệu, vàng 160 triệu, nhà 3,2 tỷ');
  await press(page, 'Read with AI');
  await press(page, 'Agree and continue');

  await expect(page.getByText('Start: today')).toHaveCount(2);
  await page.getByRole('checkbox', { name: 'Chung cư' }).click();
  await page.getByRole('button', { name: 'Asset type: Cash' }).click();
  await page.getByRole('dialog').last().getByText('Gold', { exact: true }).click();
  await press(page, 'Create 2 assets');
  await notice(page, 'Created 2 assets');
  await expect(page.getByRole('button', { name: /^Vàng SJC/ })).toBeVisible();
  await press(page, 'By type');
  await expect(page.getByRole('button', { name: /^Gold.*160,000,000\s₫$/ })).toBeVisible();
});
