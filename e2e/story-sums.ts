import type { TestBackend } from '../local-backend/testing.ts';

// What a household's figures have to be, added up from what was entered: no stored total, no view and no function of the
// database, and none of the app's own code.

async function sum<Figures>(backend: TestBackend, sql: string, values: string[] = []): Promise<Figures> {
  const [figures] = await backend.sql<Figures>(sql, values);
  if (!figures) throw new Error('The sums came without a row.');
  return figures;
}

/** The household's wealth at the end of a day; `gains` is what its assets were revalued by until then. */
export async function wealthAt(backend: TestBackend, day: string, gains = 0) {
  const { invested, debts } = await sum<{ invested: number; debts: number }>(
    backend,
    `select
       (select sum(case type when 'In' then amount else -amount end) from cashflows where date <= $1::text::date)::float
         as invested,
       ((select sum(original_amount) from liabilities)
         - (select coalesce(sum(amount - interest), 0) from debt_payments where date <= $1::text::date))::float as debts`,
    [day],
  );
  return { invested, assets: invested + gains, debts };
}

/** One person's wallets, and what came in and was spent in them from one day to another. */
export function spendingOf(backend: TestBackend, email: string, from: string, to: string) {
  return sum<{ balance: number; income: number; spent: number }>(
    backend,
    `with person as (select id from auth.users where email = $1),
       wallets as (select * from hf_wallets where shared or owner_id = (select id from person)),
       entries as (select entry.*, occurred_on between $2::text::date and $3::text::date as inside,
           -- Money that went into an asset or paid off a debt is not gone.
           case when asset_cashflow_id is null then entry.amount - coalesce(payment.amount - payment.interest, 0) else 0 end
             as cost
         from hf_transactions entry left join debt_payments payment on payment.id = debt_payment_id
         where wallet_id in (select id from wallets))
     select ((select sum(opening_balance) from wallets)
         + coalesce(sum(case kind when 'income' then amount when 'expense' then -amount end), 0))::float as balance,
       coalesce(sum(amount) filter (where inside and kind = 'income'), 0)::float as income,
       coalesce(sum(cost) filter (where inside and kind = 'expense'), 0)::float as spent
     from entries`,
    [email, from, to],
  );
}

/** What somebody's own entries of a category come to. */
export async function spentOn(
  backend: TestBackend,
  email: string,
  category: string,
  from: string,
  to: string,
) {
  const { spent } = await sum<{ spent: number }>(
    backend,
    `select coalesce(sum(amount), 0)::float as spent
     from hf_transactions entry join hf_categories category on category.id = category_id
     where default_key = $2 and occurred_on between $3::text::date and $4::text::date
       and entry.owner_id = (select id from auth.users where email = $1)`,
    [email, category, from, to],
  );
  return spent;
}

/** What stands behind the household's goals. */
export async function setAside(backend: TestBackend): Promise<number> {
  const { saved } = await sum<{ saved: number }>(
    backend,
    `select sum(current_value * percentage / 100)::float as saved
     from goal_allocations join assets on assets.id = asset_id`,
  );
  return saved;
}

/** The sum of a column that only one of the exported files has. */
export function columnSum(files: readonly string[], column: string): number {
  for (const file of files) {
    const [names = [], ...rows] = file
      .trim()
      .split('\r\n')
      .map((line) => line.split(','));
    const place = names.indexOf(column);
    if (place >= 0) return rows.reduce((total, row) => total + Number(row[place]), 0);
  }
  throw new Error(`No file has the column ${column}.`);
}

export async function tablesWithRows(backend: TestBackend): Promise<string[]> {
  const tables = await backend.sql<{ name: string }>(
    `select tablename as name from pg_tables where schemaname = 'public' order by tablename`,
  );
  const held: string[] = [];
  for (const { name } of tables)
    if ((await backend.sql(`select from ${name} limit 1`)).length > 0) held.push(name);
  return held;
}
