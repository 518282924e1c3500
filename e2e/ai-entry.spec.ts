import { notice, press, settled } from './forms.ts';
import { expect, fillSmallHousehold, loseAnswer, newHousehold, signInBrowser, test } from './journey.ts';

type Asked = {
  action: string;
  image: string;
  categories: { id: string; label: string }[];
  wallets: { id: string; name: string }[];
};

test('a receipt becomes three entries, each stored once', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  await fillSmallHousehold(lan);
  await backend.sql('insert into ai_access (user_id, enabled) values ($1, true)', [lan.userId]);
  await signInBrowser(page.context(), lan);
  await page.route('**/functions/v1/ai', (route) => {
    const { action, image, categories, wallets }: Asked = route.request().postDataJSON();
    expect(action).toBe('receipt');
    expect(image).toMatch(/^\/9j\//); // A JPEG.
    const wallet_id = wallets.find(({ name }) => name === 'Tiền mặt')?.id;
    const category_id = categories.find(({ label }) => label === 'Groceries')?.id;
    const items = [
      { kind: 'expense', amount: 64_000, note: 'Gạo', wallet_id, category_id, date: '2999-01-01' },
      { kind: 'expense', amount: 25_000, note: 'Túi ni lông', wallet_id, category_id },
      { kind: 'expense', amount: 189_000, note: 'Nồi', wallet_id: 'none', category_id: 'none' },
    ];
    return route.fulfill({ json: { status: 'ok', items } });
  });
  const entries = async () => {
    const { data } = await lan.client
      .from('hf_transactions')
      .select('amount, note, wallet:hf_wallets!wallet_id(name)')
      .order('created_at', { ascending: false })
      .limit(4);
    return data;
  };
  const [before] = (await entries())!;

  await page.goto('/overview');
  await press(page, 'Add transaction');
  await press(page, 'AI receipt');
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Choose a photo');
  await press(page, 'Agree and continue');
  await (await chooser).setFiles('assets/icon.png');

  await page.getByRole('checkbox', { name: /Túi ni lông/ }).click();
  await expect(page.getByText('1 selected entry still needs a wallet or category.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Save 1 entry' })).toBeEnabled();
  for (const [open, choice] of [
    ['Wallet: Choose a wallet', 'Vietcombank'],
    ['Category: Pick a category', 'Household items'],
  ] as const) {
    await press(page, open);
    await page.getByRole('dialog').last().getByText(choice, { exact: true }).click();
    await settled(page);
  }
  // The second entry is stored, but the answer is lost.
  let saves = 0;
  await page.route('**/rpc/hf_save_transaction', (route) => {
    saves++;
    return saves === 2 ? loseAnswer(route) : route.continue();
  });
  await press(page, 'Save 2 entries');
  await notice(page, '(1 entry was saved before that)');
  await expect(page.getByText(/^AI found 2 entries/)).toBeVisible();
  await page.getByRole('checkbox', { name: /Túi ni lông/ }).click();
  await press(page, 'Save 2 entries');
  await notice(page, 'Saved 2 entries');
  await expect(page).toHaveURL('/overview');
  expect(await entries()).toEqual([
    { amount: 25_000, note: 'Túi ni lông', wallet: { name: 'Tiền mặt' } },
    { amount: 189_000, note: 'Nồi', wallet: { name: 'Vietcombank' } },
    { amount: 64_000, note: 'Gạo', wallet: { name: 'Tiền mặt' } },
    before,
  ]);

  // A phone short of memory loads the page again after its camera. Without a tap nothing opens there, and nothing says so;
  // here what the test asks of the page would count as a tap, and an unseen chooser close by itself.
  await page.addInitScript(() => {
    Object.defineProperty(navigator, 'userActivation', { value: { isActive: false } });
  });
  page.on('filechooser', () => {});
  const asked = page.waitForResponse('**/rpc/ai_status');
  await page.goto('/flow/ai-entry?photo=camera');
  await asked;
  await settled(page);
  await expect(page.getByRole('button', { name: 'Take a photo' })).toBeEnabled();
});

test('an asset whose answer was lost keeps none of the others from being made', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  await backend.sql('insert into ai_access (user_id, enabled) values ($1, true)', [lan.userId]);
  await signInBrowser(page.context(), lan);
  const items = ['Vàng miếng', 'Sổ tiết kiệm'].map((name) => ({ name, value: 50_000_000 }));
  await page.route('**/functions/v1/ai', (route) =>
    route.fulfill({ json: { status: 'ok', items, left_out: 1 } }),
  );
  await page.goto('/asset/ai-bulk');
  await page.getByRole('textbox').fill('Vàng 50 triệu, sổ 50 triệu, 500 đô');
  await press(page, 'Read with AI');
  await press(page, 'Agree and continue');
  await notice(page, '1 more has no amount in VND. Add it by hand.');

  await page.route('**/rpc/create_asset', loseAnswer, { times: 1 });
  await press(page, 'Create 2 assets');
  await notice(page, 'No connection');
  // It is in the list of assets already.
  await page.getByRole('checkbox', { name: 'Vàng miếng' }).click();
  await press(page, 'Create 1 asset');
  await notice(page, 'Created 1 asset');
  const { data } = await lan.client.from('assets').select('name').order('created_at');
  expect(data).toEqual([{ name: 'Vàng miếng' }, { name: 'Sổ tiết kiệm' }]);
});
