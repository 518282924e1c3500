// Figures, not pass or fail: npm run bench, or npm run bench -- spending start
import { benchDatabase } from './bench/database.ts';
import { benchEntry } from './bench/entry.ts';
import { benchLedger } from './bench/ledger.ts';
import { benchRefreshes, benchSpending } from './bench/spending.ts';
import { benchStart } from './bench/start.ts';
import { benchTabs } from './bench/tabs.ts';
import { buildWeb } from './build-web.ts';

const MEASURES: Record<string, () => Promise<void>> = {
  start: benchStart,
  tabs: benchTabs,
  ledger: benchLedger,
  database: benchDatabase,
  spending: benchSpending,
  refreshes: benchRefreshes,
  entry: benchEntry,
};

const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !(name in MEASURES));
if (unknown.length > 0)
  throw new Error(
    `No measure is called ${unknown.join(', ')}. There are: ${Object.keys(MEASURES).join(', ')}.`,
  );

await buildWeb();
for (const [name, measure] of Object.entries(MEASURES)) {
  if (wanted.length > 0 && !wanted.includes(name)) continue;
  console.log(`\n${name}`);
  await measure();
}
process.exit();
