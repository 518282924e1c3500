/*
 * Measures how long the app takes from a tap on a tab to the painted screen, in a phone-sized
 * browser against a test backend of its own. The household is filled with assets and closings
 * before the browser signs in, so the app starts with everything there. The first visit to the
 * holdings is timed apart; after it the taps alternate between the two tabs, and the median and
 * the slowest of each are printed.
 */
import { chromium, type Page } from '@playwright/test';

import { type Household, newHousehold, signInBrowser } from '../../e2e/people.ts';
import { startTestBackend, type TestBackend } from '../../local-backend/testing.ts';
import { findChromium } from '../chromium.ts';
import { medianOf } from './median.ts';

const ASSETS = 200;
const CLOSINGS = 60;
const ROUNDS = 7;

/** Five years of closings over two hundred assets in every category. */
async function fill(backend: TestBackend, { familyId, memberId }: Household) {
  // The remainder walks through the fifteen categories: n = 1 is Savings, n = 15 is Cash again.
  // Every third asset belongs to the member, the others have no owner.
  await backend.sql(
    `insert into assets (family_id, name, category, currency, liquidity, status, start_date, current_value, principal, owner_id)
     select $1, 'Asset ' || n, (array['Cash','Savings','MutualFund','ETF','Stock','Gold','RealEstate','Insurance',
       'Crypto','Bond','ForeignCurrency','WeddingGold','EmergencyFund','B2BLending','Business'])[1 + n % 15],
       'VND', 'High', 'Active', current_date - 400, n * 1234567, n * 1000000, case when n % 3 = 0 then $2::uuid end
     from generate_series(1, ${ASSETS}) n`,
    [familyId, memberId],
  );
  // Each closing falls on the last day of a month, n = 0 on that of last month. Net worth shrinks
  // by 1e7 per month back, from 9e9 to 8.41e9 at n = 59.
  await backend.sql(
    `insert into snapshots (family_id, as_of, total_assets, total_liabilities, net_worth)
     select $1, (date_trunc('month', current_date) - n * interval '1 month')::date - 1, 9e9 - n * 1e7, 0, 9e9 - n * 1e7
     from generate_series(0, ${CLOSINGS - 1}) n`,
    [familyId],
  );
}

/** Milliseconds from a tap on a tab until its screen has been painted. */
function timeTap(page: Page, tab: string, heading: string): Promise<number> {
  // Both times are read inside the page, so the round trip to the test runner is not counted.
  return page.evaluate(
    ([tabName, title]) =>
      new Promise<number>((resolve) => {
        const button = [...document.querySelectorAll<HTMLElement>('[role=tab]')].find(
          (element) => element.getAttribute('aria-label') === tabName,
        );
        // A screen may stay in the document while hidden; an element under display: none has no
        // offsetParent and does not count.
        const shown = () =>
          [...document.querySelectorAll<HTMLElement>('[role=heading], h1')].some(
            (element) => element.textContent === title && element.offsetParent !== null,
          );
        // Read before the click, so that what the click handlers do at once is included.
        const tapped = performance.now();
        button?.click();
        const look = () => {
          // The frame that shows it has been painted when the next task runs.
          if (shown()) requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - tapped)));
          else requestAnimationFrame(look);
        };
        look();
      }),
    [tab, heading],
  );
}

/** Taps between the dashboard and the holdings. */
export async function benchTabs(): Promise<void> {
  const backend = await startTestBackend({ settings: { shuffleRows: false } });
  const household = await newHousehold(backend);
  await fill(backend, household);
  const browser = await chromium.launch({ executablePath: findChromium() });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    baseURL: backend.address,
  });
  await signInBrowser(context, household);
  const page = await context.newPage();
  await page.goto('/dashboard');
  await page.getByText('Net worth •').waitFor();
  await page.waitForTimeout(4000); // The launch splash and the opening animations.

  // This has to be the first tap, as nothing has opened the holdings yet. It also leaves the app
  // there, so each round can begin with the way back to the dashboard.
  const first = await timeTap(page, 'Assets', 'Assets');
  const times: Record<'dashboard' | 'holdings', number[]> = { dashboard: [], holdings: [] };
  for (let round = 0; round < ROUNDS; round += 1) {
    // The pauses let work left over from the last screen finish outside the next measurement.
    await page.waitForTimeout(1000);
    times.dashboard.push(await timeTap(page, 'Overview', 'Wealth'));
    await page.waitForTimeout(500);
    times.holdings.push(await timeTap(page, 'Assets', 'Assets'));
  }
  await browser.close();
  await backend.close();
  console.log(`From a tap on a tab to its screen, ${ASSETS} assets, ${CLOSINGS} closings`);
  console.log(`  ${first.toFixed(0).padStart(6)} ms  the holdings for the first time`);
  for (const [name, taken] of Object.entries(times))
    console.log(
      `  ${medianOf(taken).toFixed(0).padStart(6)} ms  the ${name} again (at most ${Math.max(...taken).toFixed(0)})`,
    );
}
