import { readFileSync } from 'node:fs';

import type { Browser, BrowserContext, Page } from '@playwright/test';

import type { Language, TextKey } from '../src/i18n/dictionaries.ts';
import { cutTexts } from './cut-texts.ts';
import {
  call,
  expect,
  newAddress,
  newHousehold,
  newPerson,
  signInBrowser,
  test,
  type Household,
  type Person,
} from './journey.ts';

const LANGUAGES: readonly Language[] = ['vi', 'en', 'zh-HK', 'zh-CN', 'ja', 'ko'];

/** The narrowest phone that people still use. */
const viewport = { width: 360, height: 740 };

type Walk = {
  page: Page;
  text: (key: TextKey) => string;
  press: (key: TextKey) => Promise<void>;
  /** Opens an address where one is given, and looks at every text. */
  look: (screen: string, address?: string) => Promise<void>;
};

async function walkIn(context: BrowserContext, language: Language): Promise<Walk> {
  const texts: Record<string, string> = JSON.parse(readFileSync(`src/i18n/${language}.json`, 'utf8'));
  const text = (key: TextKey) => (texts[key] ?? key).replace('\n', ' ');
  const page = await context.newPage();
  return {
    page,
    text,
    press: (key) =>
      page
        .getByRole('button', { name: text(key), exact: true })
        .filter({ visible: true })
        .last()
        .click(),
    async look(screen, address) {
      if (address) await page.goto(address);
      await expect(page.getByRole('progressbar')).toHaveCount(0);
      await page.waitForTimeout(400);
      expect.soft(await cutTexts(page), screen).toEqual([]);
    },
  };
}

async function signedOut(browser: Browser, baseURL: string | undefined, language: Language) {
  const context = await browser.newContext({ baseURL, viewport });
  await context.addInitScript((lang) => localStorage.setItem('lorimel.lang', lang), language);
  return walkIn(context, language);
}

async function signedIn(browser: Browser, baseURL: string | undefined, language: Language, person: Person) {
  const context = await browser.newContext({ baseURL, viewport });
  await signInBrowser(context, person, language);
  return walkIn(context, language);
}

const invite = ({ client }: Household, email: string, role: string, memberId: string | null = null) =>
  call<string>(client, 'create_family_invite', {
    p_member_id: memberId,
    p_family_role: role,
    p_email: email,
  });

for (const language of LANGUAGES)
  test(`no text is cut off on the way in and in the household's screens: ${language}`, async ({
    browser,
    backend,
    baseURL,
  }) => {
    test.slow();
    const owner = await newHousehold(backend);
    const partner = await newPerson(backend, 'Nguyễn Hoàng Phương Thảo');
    await backend.sql(
      `insert into family_members (family_id, name, type, relationship, family_role, user_id) values
         ($1, 'Nguyễn Hoàng Phương Thảo', 'Adult', 'Vợ/Chồng', 'basic', $2), ($1, 'Bé Na', 'Child', 'Con', null, null)`,
      [owner.familyId, partner.userId],
    );
    const { data: members } = await owner.client.from('family_members').select('id, name');
    const idOf = (name: string) => members?.find((member) => member.name.startsWith(name))?.id ?? '';

    await test.step('signed out', async () => {
      const { page, text, press, look } = await signedOut(browser, baseURL, language);
      await look('introduction', '/');
      await press('intro.sloganAuth');
      await look('ways in');
      await press('settings.languageTitle');
      await look('languages');
      await page.keyboard.press('Escape');
      await press('intro.demo');
      await look('demo');
      await look('sign in', '/login');
      await press('auth.forgotLink');
      await look('forgotten password');
      await page.getByLabel(text('auth.email')).filter({ visible: true }).fill(owner.email);
      await press('forgotPw.sendBtn');
      await look('new password');
      await look('register', '/register');
      await page.context().close();
    });

    await test.step('new to the app', async () => {
      const email = newAddress();
      const client = await backend.signUp(email);
      const { page, text, press, look } = await signedIn(browser, baseURL, language, {
        client,
        email,
        userId: '',
      });
      await look('consent', '/consent');
      for (const path of ['/profile/terms', '/profile/privacy-policy', '/profile/privacy'])
        await look(path, path);
      await page.goto('/consent');
      const boxes = page.getByRole('checkbox');
      await expect(boxes).toHaveCount(2);
      for (const box of await boxes.all()) await box.click();
      await press('consent.agree');
      await look('promises');
      await press('onboarding.start');
      await look('new household');
      await page.getByRole('button', { name: text('currencyNames.VND') }).click();
      await look('currencies');
      await page.context().close();
    });

    await test.step('the owner', async () => {
      const { page, text, press, look } = await signedIn(browser, baseURL, language, owner);
      await look('dashboard', '/dashboard');
      await press('space.switchA11y');
      await look('spaces');
      await look('members', '/members');
      await press('members.addMember');
      await look('ways to add somebody');
      await press('memberPrimer.hasAccount');
      await look('new profile');
      for (const name of ['Lan', 'Nguyễn', 'Bé']) await look(`member ${name}`, `/member/${idOf(name)}`);
      await look('invitation form', '/family/invite');
      await page.getByRole('textbox').fill(newAddress());
      await press('invite.cta');
      await expect(page.getByRole('heading', { name: text('invite.sentTitle') })).toBeVisible();
      await look('invitation link');
      await look('open invitations', '/family/invites');
      await press('invites.revokeCta');
      await look('revoke');
      await look('new owner', '/family/transfer-owner');
      await look('app lock', '/profile/biometric');
      await page.context().close();
    });

    await test.step('another member', async () => {
      const { page, look } = await signedIn(browser, baseURL, language, partner);
      await look('members', '/members');
      await look('member', `/member/${idOf('Lan')}`);
      await look('for owners only', '/family/invites');
      await page.context().close();
    });

    await test.step('the invited person', async () => {
      const guest = await newPerson(backend, 'Minh');
      const { page, press, look } = await signedIn(browser, baseURL, language, guest);
      const token = await invite(owner, guest.email, 'basic', idOf('Bé'));
      await look('invitation', `/join/${token}`);
      await press('join.sendCode');
      await look('code');
      await look('not for this person', `/join/${await invite(owner, newAddress(), 'viewer')}`);
      await look('unknown', '/join/unknown');
      await page.context().close();
    });
  });
