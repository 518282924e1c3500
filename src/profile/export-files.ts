import { safeFileName, toCsv } from '@/core/csv';
import type { CsvFile } from '@/core/share-csv';
import { today } from '@/core/today';

import { type SpendingRows, spendingTables } from './export-spending';
import { type WealthRows, wealthTables } from './export-wealth';

/** In the order of the files and of the list on screen. */
export const EXPORT_KEYS = [
  'assets',
  'liabilities',
  'cashflows',
  'debtPayments',
  'goals',
  'snapshots',
  'members',
  'expenseTxns',
  'expenseSetup',
] as const;

export type ExportRows = WealthRows &
  SpendingRows & {
    /** The person's own, if any. */
    households: readonly { name: string; base_currency: string }[];
  };

/** The files' names without their keys. A long name of the household is cut, not the date behind it. */
function stemOf(household: string, day: string): string {
  let name = household;
  for (;;) {
    const stem = safeFileName(`lorimel-${name}-${day}`, 'csv').slice(0, -'.csv'.length);
    if (stem.endsWith(day)) return stem;
    name = name.replace(/.$/su, '');
  }
}

/** The household's books and the person's own spending as one CSV file for each key. */
export function exportFiles(rows: ExportRows, userId: string): CsvFile[] {
  const { assets, cashflows, goals } = rows;
  const { name = '', base_currency: baseCurrency = 'VND' } = rows.households[0] ?? {};
  const day = today();
  const tables = {
    ...wealthTables(rows, baseCurrency, day),
    ...spendingTables(rows, { userId, baseCurrency, today: day, assets, cashflows, goals }),
  };
  const stem = stemOf(name, day);
  return EXPORT_KEYS.map((key) => {
    const { header, rows: lines } = tables[key];
    return { name: `${stem}-${key}.csv`, csv: toCsv(header, lines) };
  });
}
