import { field, notice, press, settled } from './forms.ts';
import { expect, fillHousehold, newHousehold, signInBrowser, test } from './journey.ts';

test('a form opens ready for typing, Enter saves it, and a refused field gets the focus', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  await signInBrowser(page.context(), household);
  await page.goto('/members');
  await press(page, '+ Add member');
  await press(page, 'Just add a name');
  const name = field(page, 'Name');
  await expect(name).toBeFocused();
  await name.press('Enter');
  await notice(page, 'No member name entered');
  await expect(name).toHaveAttribute('aria-invalid', 'true');
  await expect(name).toBeFocused();
  await page.keyboard.type('Bin');
  await expect(name).not.toHaveAttribute('aria-invalid', 'true');
  await page.keyboard.press('Enter');
  await notice(page, 'Added successfully');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Bin' })).toBeVisible();
});

test('two quick taps open one screen, and Back closes only what lies on top', async ({ page, backend }) => {
  const household = await newHousehold(backend);
  await fillHousehold(backend, household);
  await signInBrowser(page.context(), household);
  // The first page of the app, from which Back would leave it.
  await page.goto('/holdings');
  await settled(page);
  await press(page, 'Filters');
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await settled(page);
  expect(new URL(page.url()).pathname).toBe('/holdings');

  await page.goto('/members');
  await settled(page);
  await page.getByRole('button', { name: 'Lan Nguyễn' }).dblclick();
  await page.waitForURL('**/member/*');
  await settled(page);
  await page.evaluate(() => history.back());
  await page.waitForURL('**/members');
});
