import type { Page } from '@playwright/test';

import { openScreen, settled, stillness } from '../e2e/forms.ts';
import { faultsOf, waysBack } from '../e2e/screen-faults.ts';

export type Round = {
  /** What a screen is called in the report, and its address. */
  screens: readonly { name: string; path: string }[];
  languages: readonly string[];
  widths: readonly number[];
  /** Also what opens above a screen when something on it is pressed. */
  sheets: boolean;
  /** The app past its start, in a browser session of its own. */
  open: (language: string) => Promise<Page>;
  /** Where pictures of faulty screens go. */
  out: string;
};

export const heightOf = (width: number) => (width < 700 ? 844 : 800);

/** What the picture of a screen is called. */
export const pictureName = (place: string) => place.replace(/\W+/g, '-').replace(/^-|-$/g, '');

/** Opens every screen in every language and width, and tells what somebody would stumble over. */
export async function checkScreens({ screens, languages, widths, sheets, open, out }: Round) {
  const found = new Map<string, Map<string, Set<string>>>();
  const note = (place: string, fault: string, where: string) => {
    const faults = found.get(place) ?? new Map<string, Set<string>>();
    found.set(place, faults.set(fault, (faults.get(fault) ?? new Set()).add(where)));
  };

  async function look(page: Page, place: string, language: string, width: number) {
    let faults = await faultsOf(page, language);
    if (faults.length === 0) return;
    await settled(page).catch(() => undefined); // A text may still have been finding its size.
    faults = await faultsOf(page, language);
    for (const fault of faults) note(place, fault, `${language} ${width}`);
    if (faults.length > 0)
      await page.screenshot({ path: `${out}/${pictureName(place)}-${width}-${language}.png` });
  }

  await Promise.all(
    languages.map(async (language) => {
      const page = await open(language);
      let place = '';
      page.on('pageerror', (error) => note(place, `crash: ${error.message}`, language));
      page.on('console', (line) => {
        if (line.type() === 'error') note(place, `console: ${line.text().slice(0, 200)}`, language);
      });
      for (const { name, path } of screens) {
        place = name;
        await openScreen(page, path).catch(() => note(name, 'loads for ever', language));
        for (const width of widths) {
          await page.setViewportSize({ width, height: heightOf(width) });
          await stillness(page);
          await look(page, name, language, width);
          if (!sheets) continue;
          await eachSheet(page, path, waysBack(language), async (pressed) => {
            place = `${name} > ${pressed}`;
            await look(page, place, language, width);
          });
        }
      }
      await page.context().close();
    }),
  );

  for (const [place, faults] of [...found].sort(([a], [b]) => (a < b ? -1 : 1))) {
    console.log(`\n${place}`);
    for (const [fault, places] of faults) console.log(`  ${fault}  (${[...places].join(', ')})`);
  }
  console.log(`\n${screens.length} screens looked at, faults in ${found.size}.`);
}

/** Rows of a list open the same thing: one of each look is enough. */
async function kindsOf(page: Page) {
  return page.getByRole('button', { disabled: false }).evaluateAll((buttons) => {
    const kinds = new Map<string, { at: number; name: string }>();
    for (const [at, button] of buttons.entries()) {
      const name = button.ariaLabel ?? button.textContent.trim();
      const icon = button.querySelector('path')?.getAttribute('d') ?? '';
      const kind = `${button.className} ${button.parentElement?.className} ${icon}`;
      if (!kinds.has(kind)) kinds.set(kind, { at, name: name.slice(0, 40) });
    }
    return [...kinds.values()];
  });
}

/** Presses one thing of each kind on the open screen; hands over what opened above it, and closes it again. */
async function eachSheet(
  page: Page,
  path: string,
  leaving: readonly string[],
  look: (pressed: string) => Promise<void>,
) {
  const address = page.url();
  for (const { at, name } of await kindsOf(page)) {
    if (leaving.includes(name)) continue;
    const button = page.getByRole('button', { disabled: false }).nth(at);
    const pressed = await button.click({ timeout: 2000 }).then(
      () => true,
      () => false, // Something lies above it, or it has gone.
    );
    if (!pressed) continue;
    await settled(page).catch(() => undefined);
    const sheets = page.getByRole('dialog');
    if (page.url() === address && (await sheets.count()) > 0) await look(name);
    for (let left = 3; left > 0 && (await sheets.count()) > 0; left--) {
      await page.keyboard.press('Escape');
      await stillness(page);
    }
    if (page.url() !== address || (await sheets.count()) > 0)
      await openScreen(page, path).catch(() => undefined);
  }
}
