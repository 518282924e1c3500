import type { SupabaseClient } from '@supabase/supabase-js';

import { supabase } from '@/core/backend';
import { type BackendError, failed, type Outcome, succeeded } from '@/core/outcome';
import { PAGE_SIZE } from '@/core/paging';
import { compareCode } from '@/core/sorting';

import type { ExportRows } from './export-files';

// The export reads every table whole. The row rules decide which rows come back.

type Row = Record<string, unknown>;

/** Tables known by their name only say nothing of their columns. */
const anyTable: SupabaseClient = supabase;

type Source = {
  table: string;
  /** What tells the rows apart; pages go on after the last one, so that deletions meanwhile lose nothing. */
  key?: readonly [string] | readonly [string, string];
  columns?: string;
  /** The column that the rows of the file follow, before the key. */
  order?: string;
  /** A database older than the app may lack it; it counts as empty then. */
  spending?: true;
};

const MEMBER_COLUMNS =
  'id, name, relationship, type, family_role, user_id, account_linked_at, created_at' as const;

const SOURCES: Record<keyof ExportRows, Source> = {
  households: { table: 'families', columns: 'id, name, base_currency' },
  assets: { table: 'assets', order: 'created_at' },
  liabilities: { table: 'liabilities', order: 'created_at' },
  cashflows: { table: 'cashflows', order: 'date' },
  debtPayments: { table: 'debt_payments', order: 'date' },
  goals: { table: 'goals', order: 'created_at' },
  retirementPlans: { table: 'retirement_plans', key: ['goal_id'] },
  goalAllocations: { table: 'goal_allocations', key: ['goal_id', 'asset_id'] },
  snapshots: { table: 'snapshots', order: 'as_of' },
  members: { table: 'family_members', columns: MEMBER_COLUMNS, order: 'created_at' },
  assetContributors: { table: 'asset_contributors', key: ['asset_id', 'member_id'] },
  wallets: { table: 'hf_wallets', order: 'created_at', spending: true },
  walletBalances: { table: 'hf_wallet_balances', key: ['wallet_id'], spending: true },
  txns: { table: 'hf_transactions', order: 'occurred_on', spending: true },
  categories: { table: 'hf_categories', order: 'sort', spending: true },
  categoryWallets: { table: 'hf_category_wallets', key: ['category_id', 'wallet_id'], spending: true },
  budgets: { table: 'hf_budgets', order: 'created_at', spending: true },
  budgetCategories: { table: 'hf_budget_categories', key: ['budget_id', 'category_id'], spending: true },
  tags: { table: 'hf_tags', order: 'name', spending: true },
  subscriptions: { table: 'hf_subscriptions', order: 'created_at', spending: true },
  subscriptionPrices: { table: 'hf_subscription_prices', order: 'effective_from', spending: true },
  funds: { table: 'hf_funds', order: 'created_at', spending: true },
  settings: { table: 'hf_user_settings', key: ['user_id'], spending: true },
};

const MISSING = new Set(['42P01', 'PGRST205', 'PGRST202', '42883']);

const isMissing = ({ code }: BackendError) => MISSING.has(code ?? '');

/** The rows after one, in the order of the key. */
function after(last: Row, [first, second]: readonly string[]): string {
  const beyond = `${first}.gt.${String(last[first!])}`;
  return second
    ? `${beyond},and(${first}.eq.${String(last[first!])},${second}.gt.${String(last[second])})`
    : beyond;
}

function compareBy(column: string) {
  return (a: Row, b: Row) => {
    const [x, y] = [a[column], b[column]];
    return typeof x === 'number' && typeof y === 'number' ? x - y : compareCode(String(x), String(y));
  };
}

async function readAll({
  table,
  key = ['id'],
  columns = '*',
  order,
  spending,
}: Source): Promise<Outcome<Row[]>> {
  const rows: Row[] = [];
  for (;;) {
    let page = anyTable.from(table).select(columns).limit(PAGE_SIZE);
    for (const column of key) page = page.order(column);
    const last = rows.at(-1);
    if (last) page = page.or(after(last, key));
    const { data, error } = await page.overrideTypes<Row[], { merge: false }>();
    if (error) return spending && isMissing(error) ? succeeded<Row[]>([]) : failed(error);
    rows.push(...data);
    if (data.length < PAGE_SIZE) return succeeded(order ? rows.sort(compareBy(order)) : rows);
  }
}

/** Everything that the files hold; one table that cannot be read fails them all. */
export async function readExport(): Promise<Outcome<ExportRows>> {
  const names = Object.keys(SOURCES) as (keyof ExportRows)[];
  const answers = await Promise.all(names.map((name) => readAll(SOURCES[name])));
  const error = answers.find((answer) => answer.error)?.error;
  if (error) return failed(error);
  const rows = Object.fromEntries(names.map((name, place) => [name, answers[place]?.data ?? []]));
  // Each table gives the rows that its name here promises.
  return succeeded(rows as unknown as ExportRows);
}
