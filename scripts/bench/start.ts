import { chromium, type Browser } from '@playwright/test';

import { FIRST_LOAD_LIMIT, firstLoadOf } from '../../e2e/first-load.ts';
import { startTestBackend } from '../../local-backend/testing.ts';
import { findChromium } from '../chromium.ts';
import { medianOf } from './median.ts';

const ROUNDS = 5;
const MS_LIMIT = 1500;

type Start = { bytes: number; ms: number };

/** One start with an empty cache: what it fetched, and when the first screen stood under the splash. */
async function timeStart(browser: Browser, address: string): Promise<Start> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'vi-VN' });
  const page = await context.newPage();
  await page.goto(address);
  const ms = await page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const look = () => {
          if (document.querySelector('#root [role=heading]')) resolve(performance.now());
          else requestAnimationFrame(look);
        };
        look();
      }),
  );
  const bytes = await firstLoadOf(page);
  await context.close();
  return { bytes, ms };
}

/** The first load in a browser that has never seen the app. */
export async function benchStart(): Promise<void> {
  const backend = await startTestBackend({ settings: { shuffleRows: false } });
  const browser = await chromium.launch({ executablePath: findChromium() });
  await timeStart(browser, backend.address); // The server has not packed the files yet.
  const starts: Start[] = [];
  while (starts.length < ROUNDS) starts.push(await timeStart(browser, backend.address));
  await browser.close();
  await backend.close();
  const bytes = medianOf(starts.map((start) => start.bytes));
  const ms = medianOf(starts.map((start) => start.ms));
  console.log('The first load, with an empty browser cache');
  console.log(`  ${bytes} bytes, with the pictures of the first screen (at most ${FIRST_LOAD_LIMIT})`);
  console.log(`  ${ms.toFixed(0)} ms until the first screen stands under the splash (at most ${MS_LIMIT})`);
}
