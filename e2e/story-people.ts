/*
 * Acts out in the browser what members of a household do, from registering through assets, debts,
 * wallets, entries and budgets to deleting the account. One call binds a language, and the steps
 * it returns find their controls by that language's texts, so one story can be played in each
 * language. No state is kept between steps: each expects the page to show its first control. Many
 * end by waiting for an address, a notice or a closed sheet, so that the next step can begin.
 */
import { expect, type Page } from '@playwright/test';

import { testPassword } from '../local-backend/testing.ts';
import type { Language } from '../src/i18n/dictionaries.ts';
import { answer, choose, field, notice, pickDate, press, settled, tap } from './forms.ts';
import { textsOf } from './texts.ts';

/**
 * The wallet and the category are given by the names on screen. Without a kind, the form keeps the
 * one it opens with.
 */
type Entry = {
  kind?: 'income';
  amount: number;
  wallet: string;
  category: string;
  /** What else the form asks for. */
  more?: () => Promise<void>;
};

/** What the people of a household do who read the app in this language. */
export function peopleReading(language: Language) {
  const t = textsOf(language);
  const dong = { cur: t('currencyNames.VND') };
  // Has to match the app's own notices to the character: in English 1250000 becomes 1,250,000 ₫.
  const money = (amount: number) => `${amount.toLocaleString(language)} ₫`;

  /** The open sheet has gone, and with it the question whether all was saved. */
  const sheetClosed = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0);

  async function switchSpace(page: Page, to: string, address: RegExp) {
    await press(page, new RegExp(t('space.switchA11y')));
    // A plain string matches any part of a name, so the space's subtitle is enough to find its
    // radio button.
    await page.getByRole('radio', { name: to }).click();
    await expect(page).toHaveURL(address);
    await settled(page);
  }

  async function typeOnKeypad(page: Page, amount: number) {
    // The key 000 is tried before single digits, from left to right: 45000 is typed as 4, 5, 000
    // and 1250000 as 1, 2, 5, 000, 0. Amounts must be whole and not negative, since a point or a
    // minus sign would be skipped.
    for (const key of String(amount).match(/000|\d/g) ?? []) await press(page, key);
  }

  return {
    t,
    money,

    tab: (page: Page, name: string) => tap(page.getByRole('tab', { name, exact: true })),

    /** Of the screens below each other only the open one is seen. */
    back: (page: Page) =>
      tap(page.getByRole('button', { name: t('common.back'), exact: true }).filter({ visible: true })),

    toSpending: (page: Page) => switchSpace(page, t('space.expenseSub'), /overview$/),
    toWealth: (page: Page) => switchSpace(page, t('space.wealthSub'), /dashboard$/),

    async register(page: Page, fullName: string, email: string) {
      await press(page, t('intro.register'));
      await field(page, t('auth.fullName')).fill(fullName);
      await field(page, t('auth.email')).fill(email);
      await field(page, t('auth.password')).fill(testPassword);
      await field(page, t('auth.confirmPw')).fill(testPassword);
      await press(page, t('auth.registerBtn'));
      const boxes = page.getByRole('checkbox');
      // The call to all() below does not wait but takes the boxes present at that moment, so both
      // must be there first.
      await expect(boxes).toHaveCount(2);
      for (const box of await boxes.all()) await box.press(' ');
      await press(page, t('consent.agree'));
    },

    /** Opens the app anew; after an hour without activity it has signed people out. */
    async comeBack(page: Page, email: string) {
      await page.goto('/');
      await press(page, t('intro.login'));
      await field(page, t('auth.email')).fill(email);
      await field(page, t('auth.password')).fill(testPassword);
      await page.keyboard.press('Enter');
      await expect(page).toHaveURL(/dashboard$/);
    },

    async addAsset(page: Page, name: string, type: string, value: number, since?: string) {
      await press(page, t('dashboard.addAssetA11y'));
      await field(page, t('assetForm.name')).fill(name);
      await choose(page, t('assetDetail.assetType'), type);
      // Without a date the form's own start date stays as it is.
      if (since) await pickDate(page, t('assetForm.startDate'), since);
      await field(page, t('assetForm.initialValue', dong)).fill(String(value));
      await press(page, t('assetForm.saveNew'));
      // The name becomes part of a pattern, so it should hold no characters with a special meaning
      // there. Only its beginning is matched, as the button's name may go on after it.
      await expect(page.getByRole('button', { name: new RegExp(`^${name}`) })).toBeVisible();
    },

    async addDebt(page: Page, name: string, type: string, balance: number) {
      await press(page, t('holdings.addDebtA11y'));
      await field(page, t('liabilityForm.name')).fill(name);
      await choose(page, t('liabilityDetail.debtType'), type);
      await field(page, t('liabilityForm.balance', dong)).fill(String(balance));
      await press(page, t('liabilityForm.saveNew'));
      await expect(page.getByRole('button', { name: new RegExp(`^${name}`) })).toBeVisible();
    },

    async addWallet(page: Page, name: string, balance: number, shared = false) {
      await press(page, new RegExp(`^${t('flow.wallet.chipA11y')}`));
      // A first one is offered on the overview, too.
      const wallets = page.getByRole('dialog').last();
      await wallets.getByRole('button', { name: t('flow.wallet.add'), exact: true }).click();
      await field(page, t('flow.wallet.name')).fill(name);
      await field(page, t('flow.wallet.opening')).fill(String(balance));
      if (shared) {
        // Turning on sharing brings up a question, which has to be answered before the wallet can
        // be saved.
        await page.getByRole('switch', { name: t('flow.wallet.share') }).click();
        await answer(page, t('flow.wallet.shareOn'));
      }
      await press(page, t('flow.wallet.save'));
      await sheetClosed(page);
    },

    async letRecord(page: Page, wallet: string, person: string) {
      await press(page, new RegExp(`^${t('flow.wallet.chipA11y')}`));
      await press(page, `${t('flow.wallet.edit')}: ${wallet}`);
      // The group bears the person's name, which keeps the click from landing on the same button
      // of another member.
      const rights = page.getByRole('group', { name: person });
      await rights.getByRole('button', { name: t('flow.walletRoles.add') }).click();
      // The right is saved by the click itself, so this notice is awaited before the sheet is
      // closed.
      await notice(page, t('flow.walletRoles.saved'));
      await press(page, t('common.close'));
      await sheetClosed(page);
    },

    async record(page: Page, { kind, amount, wallet, category, more }: Entry) {
      await press(page, t('tabs.addTransaction'));
      // The mode is chosen each time, so the step does not depend on the one the form opens in.
      await press(page, t('flow.quick.modeKeypad'));
      if (kind) await page.getByRole('radio', { name: t(`flow.add.${kind}`) }).click();
      await typeOnKeypad(page, amount);
      await press(page, t('flow.add.next'));
      await choose(page, t('flow.add.wallet'), wallet);
      await choose(page, t('flow.add.category'), category);
      // Runs after the category is chosen and before saving, so it can fill in fields that depend
      // on that choice.
      await more?.();
      await press(page, t('flow.add.save'));
      await notice(page, t('flow.add.saved', { amount: money(amount) }));
      await sheetClosed(page);
    },

    async say(page: Page, sentence: string, amount: number) {
      await press(page, t('tabs.addTransaction'));
      await press(page, t('flow.quick.modeSentence'));
      await field(page, t('flow.quick.title')).fill(sentence);
      await press(page, t('flow.quick.saveNow'));
      // The amount is never typed by itself: it is what the app should have read from the
      // sentence, and the notice proves it.
      await notice(page, t('flow.add.saved', { amount: money(amount) }));
      await sheetClosed(page);
    },

    async setBudget(page: Page, category: string, limit: number) {
      await press(page, t('flow.budget.add'));
      await press(page, new RegExp(`^${t('flow.budget.categories')}:`));
      await page.getByRole('checkbox', { name: new RegExp(`^${category}`) }).click();
      // This button's name goes on after the dot, which tells it from the plain one that closes
      // the keypad below.
      await press(page, new RegExp(`^${t('common.done')} · `));
      // The button's name includes the current limit, so it is found only while that is 0, as on a
      // new budget.
      await press(page, `${t('flow.budget.limit')}: 0`);
      await typeOnKeypad(page, limit);
      await press(page, t('common.done'));
      await press(page, t('common.save'));
      await sheetClosed(page);
    },

    async deleteAccount(page: Page) {
      await press(page, t('settings.deleteAccount'));
      await press(page, t('deleteAccount.deleteCta'));
      // The last question must be answered before the account goes, and the way in is expected
      // only after that.
      await answer(page, t('deleteAccount.finalConfirm'), t('settings.deleted'));
      await expect(page).toHaveURL(/waiting$/);
    },
  };
}
