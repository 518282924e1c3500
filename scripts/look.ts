// Pictures of the given screens at phone size and wide: npm run look -- /dashboard /holdings --lang vi --as household
import { mkdirSync, readFileSync } from 'node:fs';
import { parseArgs } from 'node:util';

import { chromium, type Page } from '@playwright/test';

import { fillHousehold, newHousehold, signInBrowser } from '../e2e/people.ts';
import { startTestBackend } from '../local-backend/testing.ts';
import { buildWeb } from './build-web.ts';
import { findChromium } from './chromium.ts';

const SIZES = [
  { width: 390, height: 844 },
  { width: 1280, height: 800 },
];

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    lang: { type: 'string', default: 'en' },
    /** household: signed in with data; empty: signed in without any; demo: the demo household; nobody. */
    as: { type: 'string', default: 'household' },
    full: { type: 'boolean', default: false },
    out: { type: 'string', default: '.look' },
  },
});

async function enterDemo(page: Page) {
  const texts = JSON.parse(readFileSync(`src/i18n/${values.lang}.json`, 'utf8'));
  await page.addInitScript(() => localStorage.setItem('lorimel.introSeen.v1', '1'));
  await page.goto('/');
  await page.getByRole('button', { name: texts['intro.demo'] }).click();
  await page.waitForURL('**/dashboard');
}

/** Inside the demo a route is reached without a reload, which would end it. */
async function show(page: Page, route: string) {
  if (values.as === 'demo') {
    await page.evaluate((path) => {
      history.pushState(null, '', path);
      dispatchEvent(new PopStateEvent('popstate'));
    }, route);
  } else await page.goto(route);
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(2500); // The launch splash and the opening animations.
}

await buildWeb();
const backend = await startTestBackend();
const household = await newHousehold(backend);
if (values.as === 'household') await fillHousehold(household);
const browser = await chromium.launch({ executablePath: findChromium() });
mkdirSync(values.out, { recursive: true });
for (const viewport of SIZES) {
  const context = await browser.newContext({
    viewport,
    baseURL: backend.address,
    deviceScaleFactor: 2,
    locale: values.lang,
  });
  if (values.as === 'household' || values.as === 'empty')
    await signInBrowser(context, household, values.lang);
  else await context.addInitScript((lang) => localStorage.setItem('lorimel.lang', lang), values.lang);
  const page = await context.newPage();
  page.on('pageerror', (error) => console.error(`${page.url()}: ${error.message}`));
  if (values.as === 'demo') await enterDemo(page);
  for (const route of positionals) {
    await show(page, route);
    const name = route.replace(/\W+/g, '-').replace(/^-|-$/g, '') || 'start';
    const path = `${values.out}/${name}-${viewport.width}-${values.lang}.png`;
    await page.screenshot({ path, fullPage: values.full });
    console.log(path);
  }
  await context.close();
}
await browser.close();
await backend.close();
