import { expect, type Page } from '@playwright/test';

import { testPassword } from '../local-backend/testing.ts';

// What people do on the way into the app.

export const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).click();

/** Screens that lie under the open one have fields of the same name; this one is seen. */
export const field = (page: Page, name: string) =>
  page.getByLabel(name, { exact: true }).filter({ visible: true });

/** Waits for a notice. It goes by itself, so the page looks for it in every frame. */
export async function notice(page: Page, text: string) {
  const shown = (part: string) =>
    Array.from(document.querySelectorAll('[role=alert]')).some((alert) => alert.textContent.includes(part));
  await page.waitForFunction(shown, text);
}

/** Waits until nothing moves or changes any more, however busy the machine is. */
function stillness(page: Page): Promise<void> {
  return page.evaluate(async () => {
    let changed = false;
    const observer = new MutationObserver(() => {
      changed = true;
    });
    observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
    // What turns for ever, like a spinner, is still in this sense.
    const moving = () =>
      document.getAnimations().some(({ playState, effect }) => {
        return playState === 'running' && effect?.getComputedTiming().endTime !== Infinity;
      });
    for (let quietFrames = 0; quietFrames < 10; quietFrames++) {
      changed = false;
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      if (changed || moving()) quietFrames = -1;
    }
    observer.disconnect();
  });
}

/** Waits until the open screen has its data and has come to rest. */
export async function settled(page: Page) {
  await stillness(page);
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await stillness(page);
}

/** In an open app, without a reload, which would take several times as long. */
export async function openScreen(page: Page, path: string) {
  await page.evaluate((to) => {
    history.pushState(null, '', to);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);
  await settled(page);
}

/** The introduction has been seen, so that the signed-out screen offers its buttons at once. */
export const skipIntro = (page: Page) =>
  page.addInitScript(() => localStorage.setItem('lorimel.introSeen.v1', '1'));

export async function openDemo(page: Page) {
  await skipIntro(page);
  await page.goto('/');
  await press(page, 'Take a look around');
}

/** Past the introduction, whose dots are named like its pages. */
export async function openFirstTime(page: Page, address = '/') {
  await page.goto(address);
  await press(page, 'Strong Wealth, Easy Future');
}

export async function register(page: Page, email: string, fullName = 'Lan Nguyễn') {
  await press(page, 'Sign up');
  await field(page, 'Full name').fill(fullName);
  await field(page, 'Email').fill(email);
  await field(page, 'Password').fill(testPassword);
  await field(page, 'Confirm password').fill(testPassword);
  await press(page, 'Create account');
}

/** Enter sends the form. */
export async function signIn(page: Page, email: string, password = testPassword) {
  await field(page, 'Email').fill(email);
  await field(page, 'Password').fill(password);
  await field(page, 'Password').press('Enter');
}

export async function agree(page: Page) {
  const boxes = page.getByRole('checkbox');
  await expect(boxes).toHaveCount(2);
  for (const box of await boxes.all()) await box.press(' ');
  await press(page, 'I agree, continue');
}
