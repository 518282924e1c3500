// Pictures of the given screens at phone size and wide: npm run look -- /dashboard /holdings --lang vi --as household
// The kit with every component on one page: npm run look -- --gallery
import { once } from 'node:events';
import { mkdirSync, readFileSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { parseArgs } from 'node:util';

import { serve } from '@hono/node-server';
import { chromium, type BrowserContext, type Page } from '@playwright/test';

import { skipIntro } from '../e2e/forms.ts';
import { fillHousehold, newHousehold, signInBrowser } from '../e2e/people.ts';
import { startTestBackend } from '../local-backend/testing.ts';
import { webApp } from '../local-backend/web-app.ts';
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
    /** The whole content of a screen, not what the window shows of it. */
    full: { type: 'boolean', default: false },
    gallery: { type: 'boolean', default: false },
    out: { type: 'string', default: '.look' },
  },
});

type Place = { address: string; enter: (context: BrowserContext) => Promise<void>; close: () => unknown };

async function openGallery(): Promise<Place> {
  await buildWeb('gallery');
  const server = serve({ fetch: webApp('dist/gallery'), port: 0, hostname: '127.0.0.1' });
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  return {
    address: `http://127.0.0.1:${port}`,
    enter: speak,
    close: () => server.close(),
  };
}

async function openApp(): Promise<Place> {
  await buildWeb();
  const backend = await startTestBackend();
  const household = await newHousehold(backend);
  if (values.as === 'household') await fillHousehold(household);
  const signedIn = values.as === 'household' || values.as === 'empty';
  return {
    address: backend.address,
    enter: (context) => (signedIn ? signInBrowser(context, household, values.lang) : speak(context)),
    close: () => backend.close(),
  };
}

async function speak(context: BrowserContext) {
  await context.addInitScript((lang) => localStorage.setItem('lorimel.lang', lang), values.lang);
}

async function enterDemo(page: Page) {
  const texts = JSON.parse(readFileSync(`src/i18n/${values.lang}.json`, 'utf8'));
  await skipIntro(page);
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

/** Screens scroll inside the window, so it grows until nothing is left to scroll. */
async function unroll(page: Page, { width, height }: (typeof SIZES)[number]) {
  const hidden = await page.evaluate(() =>
    Math.max(
      0,
      ...Array.from(document.querySelectorAll('#root *'), (element) =>
        /auto|scroll/.test(getComputedStyle(element).overflowY)
          ? element.scrollHeight - element.clientHeight
          : 0,
      ),
    ),
  );
  await page.setViewportSize({ width, height: height + hidden });
  await page.waitForTimeout(2500); // Pictures that only load when they are seen.
}

const place = values.gallery ? await openGallery() : await openApp();
const routes = values.gallery && positionals.length === 0 ? ['/'] : positionals;
const full = values.full || values.gallery;
const browser = await chromium.launch({ executablePath: findChromium() });
mkdirSync(values.out, { recursive: true });
for (const viewport of SIZES) {
  const context = await browser.newContext({
    viewport,
    baseURL: place.address,
    deviceScaleFactor: full ? 1 : 2, // Chromium draws no picture higher than 16,384 pixels.
    locale: values.lang,
  });
  await place.enter(context);
  const page = await context.newPage();
  page.on('pageerror', (error) => console.error(`${page.url()}: ${error.message}`));
  if (values.as === 'demo' && !values.gallery) await enterDemo(page);
  for (const route of routes) {
    await page.setViewportSize(viewport);
    await show(page, route);
    if (full) await unroll(page, viewport);
    const name = route.replace(/\W+/g, '-').replace(/^-|-$/g, '') || (values.gallery ? 'gallery' : 'start');
    const path = `${values.out}/${name}-${viewport.width}-${values.lang}.png`;
    await page.screenshot({ path });
    console.log(path);
  }
  await context.close();
}
await browser.close();
await place.close();
