import { safeFileName, toCsv } from '@/core/csv';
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

/** The household's books and the person's own spending as one CSV file for each key. */
export function exportFiles(rows: ExportRows, userId: string): { name: string; csv: string }[] {
  const { assets, cashflows, goals } = rows;
  const { name = '', base_currency: baseCurrency = 'VND' } = rows.households[0] ?? {};
  const tables = {
    ...wealthTables(rows, baseCurrency),
    ...spendingTables(rows, { userId, baseCurrency, assets, cashflows, goals }),
  };
  const stem = safeFileName(`lorimel-${name}-${today()}`, 'csv').slice(0, -'.csv'.length);
  return EXPORT_KEYS.map((key) => {
    const { header, rows: lines } = tables[key];
    return { name: `${stem}-${key}.csv`, csv: toCsv(header, lines) };
  });
}
