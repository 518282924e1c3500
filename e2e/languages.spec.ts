import type { Page } from '@playwright/test';

import type { Language, TextKey } from '../src/i18n/dictionaries.ts';
import { cutTexts } from './cut-texts.ts';
import { glimpse, openScreen, settled, tap } from './forms.ts';
import {
  addAsset,
  expect,
  invite,
  newAddress,
  newHousehold,
  newPerson,
  signInBrowser,
  test,
} from './journey.ts';
import { textsOf } from './texts.ts';

test.use({ viewport: { width: 360, height: 740 } });

const softly = expect.configure({ soft: true });

/** What a person does who reads the app in their language. */
function readerOf(page: Page, language: Language) {
  const text = textsOf(language);

  async function press(key: TextKey) {
    const buttons = page.getByRole('button', { name: text(key), exact: true });
    await tap(buttons.filter({ visible: true }).last());
  }

  async function look(screen: string) {
    await settled(page);
    await softly.poll(() => cutTexts(page), { message: screen }).toEqual([]);
  }

  async function visit(...paths: string[]) {
    for (const path of paths) {
      await openScreen(page, path);
      await look(path);
    }
  }
  return { text, press, look, visit };
}

/** What a browser does to a page that it translates, also to all that comes later. */
function translatePage() {
  const translate = () => {
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const found: Node[] = [];
    while (texts.nextNode()) found.push(texts.currentNode);
    for (const text of found) {
      const parent = text.parentElement;
      if (!text.nodeValue?.trim() || !parent || parent.closest('font, script, style, [translate=no]'))
        continue;
      const [outer, inner] = [document.createElement('font'), document.createElement('font')];
      inner.append(`«${text.nodeValue}»`);
      outer.append(inner);
      parent.replaceChild(outer, text);
    }
  };
  translate();
  let later = 0;
  new MutationObserver(() => {
    clearTimeout(later);
    later = window.setTimeout(translate, 50);
  }).observe(document.body, { subtree: true, childList: true, characterData: true });
}

test('a page that the browser translates keeps its amounts, and changes them', async ({ page, backend }) => {
  const lan = await newHousehold(backend);
  await addAsset(lan, 'Sổ tiết kiệm', 'Savings', 420_000_000);
  await signInBrowser(page.context(), lan, 'vi');
  await page.goto('/category/Savings');
  await expect(page.locator('html[lang|=vi]')).toHaveCount(1);
  await settled(page);
  await page.evaluate(translatePage);
  await expect(page.getByText('«Ai đứng tên»')).toBeVisible();
  const invested = page.getByText(/Vốn gốc/).filter({ visible: true });
  await expect(invested).toHaveText('Vốn gốc 420.000.000 ₫');
  await addAsset(lan, 'Sổ Tết', 'Savings', 30_000_000);
  await expect(invested).toHaveText('Vốn gốc 450.000.000 ₫');
});

// The system's letters are as bold as the page asks for, other than those of our own faces.
test('a Japanese title stands out on a tab', async ({ page, backend }) => {
  await signInBrowser(page.context(), await newHousehold(backend), 'ja');
  await page.goto('/goals');
  const title = page.getByRole('heading', { name: textsOf('ja')('goals.tab'), level: 1 });
  await expect(title).toHaveCSS('font-weight', '600');
});

/** What a new household is offered first. */
const CURRENCY = { vi: 'VND', en: 'VND', 'zh-HK': 'HKD', 'zh-CN': 'CNY', ja: 'JPY', ko: 'KRW' } as const;

for (const language of ['vi', 'en', 'zh-HK', 'zh-CN', 'ja', 'ko'] as const)
  test.describe(`no text is cut off in ${language}`, () => {
    test('on the way in', async ({ page, backend }) => {
      const { email } = await newPerson(backend);
      const { text, press, look, visit } = readerOf(page, language);
      await page.addInitScript((lang) => localStorage.setItem('lorimel.lang', lang), language);
      await page.goto('/');
      await look('introduction');
      await press('intro.sloganAuth');
      await look('ways in');
      await press('settings.languageTitle');
      await look('languages');
      await page.keyboard.press('Escape');
      await visit('/register', '/login');
      await press('auth.forgotLink');
      await look('forgotten password');
      await page.getByLabel(text('auth.email')).filter({ visible: true }).fill(email);
      await press('forgotPw.sendBtn');
      await look('new password');
      await page.goto('/');
      await press('intro.demo');
      await look('demo');
      await visit('/members');
    });

    test('for a new person', async ({ page, backend }) => {
      await signInBrowser(page.context(), { client: await backend.signUp(newAddress()) }, language);
      const { text, press, look, visit } = readerOf(page, language);
      await page.goto('/consent');
      const boxes = page.getByRole('checkbox');
      await expect(boxes).toHaveCount(2);
      await visit('/profile/terms', '/profile/privacy-policy', '/profile/privacy', '/consent');
      for (const box of await boxes.all()) await box.click();
      await press('consent.agree');
      await look('promises');
      await press('onboarding.start');
      await look('new household');
      await page.getByRole('button', { name: text(`currencyNames.${CURRENCY[language]}`) }).click();
      await look('currencies');
    });

    test('in a household', async ({ page, browser, baseURL, backend }) => {
      const owner = await newHousehold(backend, { name: 'Nhà Lan' });
      const guest = await newPerson(backend, 'Nguyễn Hoàng Phương Thảo');
      const { data: child } = await owner.client
        .from('family_members')
        .insert({ family_id: owner.familyId, name: 'Bé Na', type: 'Child', relationship: 'Con' })
        .select('id')
        .single();
      const inviteChild = (email: string) => invite(owner, email, 'basic', child?.id);

      await test.step('the invited person', async () => {
        const context = await browser.newContext({ baseURL, viewport: page.viewportSize() });
        await signInBrowser(context, guest, language);
        const guestPage = await context.newPage();
        const { press, look, visit } = readerOf(guestPage, language);
        await guestPage.goto('/join/unknown');
        await look('unknown invitation');
        await visit(`/join/${await inviteChild(newAddress())}`, `/join/${await inviteChild(guest.email)}`);
        await press('join.sendCode');
        await look('code');
        await backend.sql('update family_members set user_id = $1, family_role = $2 where id = $3', [
          guest.userId,
          'viewer',
          child?.id,
        ]);
        await guestPage.goto('/members');
        await look('members, for others');
        await visit(`/member/${owner.memberId}`, '/family/invite');
        await context.close();
      });

      await signInBrowser(page.context(), owner, language);
      const { text, press, look, visit } = readerOf(page, language);
      await page.goto('/dashboard');
      await look('dashboard');
      await tap(page.getByRole('button', { name: text('space.switchA11y') }));
      await look('spaces');
      const welcome = glimpse(page, 'progressbar', text('space.welcome'));
      await page.getByRole('radio', { name: text('space.expenseSub') }).click();
      await welcome;
      await softly.poll(() => cutTexts(page), { message: 'welcome' }).toEqual([]);
      await visit(`/member/${owner.memberId}`, `/member/${child?.id}`, '/profile/biometric');
      await visit('/family/transfer-owner', '/family/invite');
      await page.getByRole('textbox').filter({ visible: true }).fill(newAddress());
      await press('invite.cta');
      await expect(page.getByRole('heading', { name: text('invite.sentTitle') })).toBeVisible();
      await look('link');
      await visit('/family/invites');
      await tap(page.getByRole('button', { name: text('invites.revokeCta') }).first());
      await look('revoke');
      await press('common.cancel');
      await visit('/profile', '/members');
      await press('members.addMember');
      await look('ways to add somebody');
      await press('memberPrimer.hasAccount');
      await look('new profile');
    });
  });
