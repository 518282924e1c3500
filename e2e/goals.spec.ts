import type { Page } from '@playwright/test';

import { answer, field, notice, openScreen, press } from './forms.ts';
import { addAsset, call, expect, newHousehold, newPartner, signInBrowser, test } from './journey.ts';

const million = 1_000_000;

/** Gives the asset's share to the open goal. */
async function fund(page: Page, percentage: number) {
  await page.getByRole('button', { name: /^(Add|Edit) funding$/ }).click();
  await field(page, 'Percent of Sổ tiết kiệm for this goal').fill(String(percentage));
  await press(page, 'Save funding');
}

const seen = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true }).first();

test('one asset stands behind a trip and a retirement, whose figures are the same on every screen', async ({
  page,
  backend,
}) => {
  const household = await newHousehold(backend);
  await addAsset(household, 'Sổ tiết kiệm', 'Savings', 200 * million);
  await signInBrowser(page.context(), household);
  await page.goto('/goals');
  // The emergency fund that every household begins with asks for its figure and boasts of nothing.
  await expect(page.getByRole('button', { name: /^Emergency fund/ })).toContainText(
    'Enter your monthly spending',
  );

  await press(page, 'Create a new goal');
  await press(page, 'Travel. The trip we keep postponing');
  await field(page, 'Goal name').fill('Nhật Bản');
  await press(page, 'Create goal');
  await notice(page, 'Enter the amount you need');
  await field(page, 'How much do you need?').fill('100000000');
  await press(page, 'Create goal');
  await expect(page).toHaveURL(/\/goal\/[\da-f-]{36}$/);
  await press(page, 'Funding');
  await fund(page, 40);
  await expect(page).toHaveURL(/\/goal\/[\da-f-]{36}$/);
  await expect(seen(page, '80,000,000 ₫')).toBeVisible();

  await openScreen(page, '/goal/new');
  await press(page, 'Retirement. Living well after work');
  await field(page, 'How much do you want to spend per month once retired?').fill('20000000');
  await field(page, 'Current age').fill('40');
  await press(page, 'Create goal');
  await expect(seen(page, '40 → retiring at 60')).toBeVisible();
  await press(page, 'Funding');
  await fund(page, 70);
  await expect(page.getByText('only 60% of this asset is free')).toBeVisible();
  await notice(page, "doesn't have enough unallocated share");
  await field(page, 'Percent of Sổ tiết kiệm for this goal').fill('60');
  await press(page, 'Save funding');
  await expect(seen(page, '120,000,000 ₫')).toBeVisible();
  await press(page, 'Risk');
  await expect(seen(page, /^\d+ in 100$/)).toBeVisible();

  // A monthly plan brings the trip on track.
  await openScreen(page, '/goals');
  await expect(seen(page, '0 of 2 goals on track')).toBeVisible();
  await page.getByRole('button', { name: 'Nhật Bản, Behind, 80%' }).click();
  await press(page, 'Edit goal');
  await field(page, 'Monthly contribution').fill('1000000');
  await press(page, 'Save');
  await expect(
    seen(page, /^Saving 1,000,000\s₫ a month, and more each year .* you reach 100,000,000\s₫ by/),
  ).toBeVisible();

  await openScreen(page, '/goals');
  await expect(page.getByRole('button', { name: 'Nhật Bản, On track, 80%' })).toContainText(
    '80,000,000 ₫ / 100,000,000 ₫ · 80%',
  );
  await expect(seen(page, '1 of 2 goals on track')).toBeVisible();
  const retirement = page.getByRole('button', { name: /^Retirement, Behind/ });
  const figures = /120,000,000 ₫ \/ ([\d,]+ ₫)/.exec((await retirement.innerText()).replaceAll(/\s+/g, ' '));
  await retirement.click();
  await expect(seen(page, `≈ ${figures?.[1]} (about`)).toBeVisible();
  await page.setViewportSize({ width: 1280, height: 800 });
  await openScreen(page, '/dashboard');
  await expect(page.getByRole('button', { name: 'Nhật Bản, 80%' })).toContainText(
    '80,000,000 ₫ / 100,000,000 ₫',
  );
  await expect(page.getByRole('button', { name: /^Retirement, / })).toContainText(figures?.[0] ?? '—');

  await page.getByRole('button', { name: 'Nhật Bản, 80%' }).click();
  await press(page, 'Edit goal');
  await press(page, 'Archive goal');
  await expect(page.getByText(/Other goals have a share of the same asset/)).toBeVisible();
  await answer(page, 'Archive goal', 'Goal archived');
  await expect(page).toHaveURL('/goals');
  await expect(page.getByRole('button', { name: /^Nhật Bản/ })).toHaveCount(0);

  await press(page, 'Archived (1)');
  await press(page, 'Reopen');
  await notice(page, 'Goal reopened');
  await expect(page.getByRole('button', { name: 'Nhật Bản, Behind, 0%' })).toContainText(
    '0 ₫ / 100,000,000 ₫',
  );
});

test('a goal that two people edit at once keeps what each of them changed', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  const partner = await newPartner(backend, owner);
  await signInBrowser(page.context(), owner);
  await page.goto('/goals');
  await press(page, /^Emergency fund/);
  await press(page, 'Edit goal');
  await field(page, 'Goal name').fill('Nửa năm yên tâm');

  const { data: goal } = await partner.client.from('goals').select('*').single();
  await call(partner.client, 'save_goal', {
    p_family_id: owner.familyId,
    p_goal_id: goal.id,
    p_name: goal.name,
    p_type: goal.type,
    p_target_amount: 60 * million,
    p_target_date: goal.target_date,
    p_ef_monthly_expense: 10 * million,
    p_ef_target_months: 6,
  });
  const expense = field(page, 'How much would you need each month with no income?');
  await expect(expense).toHaveValue('10,000,000');
  await press(page, 'Save');
  await expect(page.getByRole('heading', { name: 'Nửa năm yên tâm' })).toBeVisible();
  await expect(seen(page, '10,000,000 ₫ × 6 months = 60,000,000 ₫')).toBeVisible();
});

test('the page of a goal that somebody else deletes says that it is gone', async ({ page, backend }) => {
  const owner = await newHousehold(backend);
  const partner = await newPartner(backend, owner);
  await call(owner.client, 'save_goal', {
    p_family_id: owner.familyId,
    p_name: 'Nhật Bản',
    p_type: 'SaveUp',
    p_target_amount: 100 * million,
    p_target_date: '2050-01-01',
  });
  await signInBrowser(page.context(), owner);
  await page.goto('/goals');
  await page.getByRole('button', { name: /^Nhật Bản/ }).click();
  await expect(page.getByRole('heading', { name: 'Nhật Bản' })).toBeVisible();
  const { error } = await partner.client.from('goals').delete().eq('name', 'Nhật Bản');
  expect(error).toBeNull();
  await expect(seen(page, 'This could not be found. It may have just been deleted.')).toBeVisible();
});
