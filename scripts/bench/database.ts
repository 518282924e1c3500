import { setTimeout as wait } from 'node:timers/promises';

import { createClient } from '@supabase/supabase-js';

import type { Query } from '../../local-backend/database.ts';
import { startBackend } from '../../local-backend/server.ts';
import { medianOf } from './median.ts';

const ENTRIES = 20_000;
const PAGE = 1000;

const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);

async function timeOf(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

async function timesOf(rounds: number, work: () => Promise<unknown>): Promise<number[]> {
  const times: number[] = [];
  for (let round = 0; round < rounds; round += 1) times.push(await timeOf(work));
  return times;
}

/** The medians of two ways to do the same; in turns, so that whatever else the machine does slows both. */
async function timesInTurn(rounds: number, one: () => Promise<unknown>, other: () => Promise<unknown>) {
  const [ones, others]: [number[], number[]] = [[], []];
  for (let round = 0; round < rounds; round += 1) {
    ones.push(await timeOf(one));
    others.push(await timeOf(other));
  }
  return [medianOf(ones), medianOf(others)] as const;
}

/** A household of many years: 200 assets, 5,000 cash flows, 60 closings, and one wallet with every entry. */
const ledger = (family: string, person: string) => [
  `insert into assets (family_id, name, category, currency, liquidity, current_value)
   select '${family}', 'Asset ' || n, 'Stock', 'VND', 'High', n * 1000 from generate_series(1, 200) as n`,
  `insert into asset_contributors select assets.id, family_members.id from assets, family_members`,
  `insert into cashflows (asset_id, type, amount, date)
   select id, 'In', n, current_date + 10 - n * 40 from assets, generate_series(1, 25) as n`,
  `insert into liabilities (family_id, name, category, current_balance)
   select '${family}', 'Debt ' || n, 'Other', 1000000 from generate_series(1, 12) as n`,
  `insert into debt_payments (liability_id, direction, amount, date)
   select id, 'Payment', n, current_date + 10 - n * 40 from liabilities, generate_series(1, 25) as n`,
  `insert into snapshots (family_id, as_of, total_assets, total_liabilities, net_worth)
   select '${family}', current_date - n * 30 - 2000, 2, 1, 1 from generate_series(1, 60) as n`,
  `insert into goals (family_id, name, type, target_date)
   select '${family}', 'Goal ' || n, 'SaveUp', '2050-01-01' from generate_series(1, 8) as n`,
  `insert into goal_allocations (goal_id, asset_id, percentage)
   select goals.id, assets.id, 10 from goals, assets where type = 'SaveUp'`,
  `insert into hf_transactions (owner_id, kind, amount, wallet_id, category_id, note, occurred_on)
   select '${person}', 'expense', 1 + n % 500, hf_wallets.id, hf_categories.id, 'Lunch ' || n % 150, current_date - n / 20
   from generate_series(1, ${ENTRIES}) as n, hf_wallets, hf_categories where default_key = 'food'`,
  'analyze',
];

/** How fast the local backend answers what the app asks most. */
export async function benchDatabase(): Promise<void> {
  const backend = await startBackend({ port: 0 });
  try {
    const client = createClient(backend.address, backend.publishableKey, {
      auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
    });
    const { data, error } = await client.auth.signUp({
      email: 'bench@example.com',
      password: 'correct-horse-battery',
    });
    if (error) throw error;
    const person = data.user!.id;
    async function call<T>(name: string, args: Record<string, unknown> = {}): Promise<T> {
      const answer = await client.rpc(name, args);
      if (answer.error) throw answer.error;
      return answer.data as T;
    }
    const family = await call<string>('create_family', { family_name: 'Home', my_display_name: 'Me' });
    const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 0 };
    const { id: wallet } = await call<{ id: string }>('hf_save_wallet', bank);
    await call('hf_ensure_default_categories');
    for (const statement of ledger(family, person))
      await backend.database.transaction((query) => query(statement));
    console.log(`Database, ${ENTRIES} entries, 200 assets, 5000 cash flows, 60 closings`);

    // Entries by the page, over HTTP and straight from the database under the same row rules.
    const columns = `id, kind, amount, wallet_id, to_wallet_id, category_id, note, tags, occurred_on, created_at, in_wealth,
      owner_id, asset_cashflow_id, debt_payment_id, location, goal_id`;
    const pages = Array.from({ length: ENTRIES / PAGE }, (_, index) => index * PAGE);
    let rows = 0;
    async function overHttp() {
      for (const first of pages) {
        const answer = await client
          .from('hf_transactions')
          .select(`${columns}, debt_payments(interest)`)
          .gte('occurred_on', day(-2000))
          .lte('occurred_on', day(30))
          .order('occurred_on', { ascending: false })
          .order('created_at', { ascending: false })
          .order('id')
          .range(first, first + PAGE - 1);
        rows += answer.data?.length ?? 0;
      }
    }
    const claims = JSON.stringify({ sub: person, role: 'authenticated' });
    /** One statement as this person, without HTTP. */
    const directly = <Row>(statement: string) =>
      backend.database.transaction(async (query: Query) => {
        await query(
          `select set_config('role', 'authenticated', true), set_config('request.jwt.claims', $1, true)`,
          [claims],
        );
        return query<Row>(statement);
      });
    async function direct() {
      for (const first of pages) {
        const [page] = await directly<{ body: string }>(
          `select json_agg(page)::text as body from (
               select ${columns}, (select to_json(paid) from (select interest from debt_payments where id = debt_payment_id) as paid)
               from hf_transactions where occurred_on between '${day(-2000)}' and '${day(30)}'
               order by occurred_on desc, created_at desc, id limit ${PAGE} offset ${first}) as page`,
        );
        rows += (JSON.parse(page!.body) as unknown[]).length;
      }
    }
    await overHttp();
    await direct();
    if (rows !== 2 * ENTRIES) throw new Error(`${rows} entries came back`);
    const [read, straight] = await timesInTurn(5, overHttp, direct);
    console.log(`  ${read.toFixed(0).padStart(6)} ms  every entry in ${pages.length} pages`);
    console.log(
      `  ${(read / straight).toFixed(2).padStart(6)}     times as long as the database alone (at most 1.5)`,
    );

    // What opens the household.
    const today = day(0);
    const ofFamily = (table: string) => client.from(table).select('*').eq('family_id', family);
    const load = () =>
      Promise.all([
        ofFamily('family_members').order('created_at').order('id'),
        ofFamily('assets').order('current_value', { ascending: false }).order('id'),
        ofFamily('liabilities'),
        ofFamily('snapshots').lte('as_of', today).order('as_of'),
        client.from('asset_contributors').select('asset_id, member_id').order('place'),
        client
          .from('cashflows')
          .select('asset_id, type, amount, cost_basis_delta')
          .gt('date', today)
          .order('id')
          .range(0, 999),
        client
          .from('debt_payments')
          .select('liability_id, amount, interest, direction')
          .gt('date', today)
          .order('id')
          .range(0, 999),
        ofFamily('goals'),
        ofFamily('retirement_plans'),
        client.from('goal_allocations').select('*'),
      ]);
    for (const answer of await load()) if (answer.error) throw answer.error;
    console.log(
      `  ${medianOf(await timesOf(30, load))
        .toFixed(1)
        .padStart(6)} ms  the ten reads of a household (under 100)`,
    );

    // Fifty writes a second for four seconds.
    const [food] = (await client.from('hf_categories').select('id').eq('default_key', 'food')).data ?? [];
    const entry = {
      p_id: null,
      p_kind: 'expense',
      p_wallet_id: wallet,
      p_to_wallet_id: null,
      p_amount: 12,
      p_tags: [],
    };
    const save = () =>
      call('hf_save_transaction', {
        ...entry,
        p_category_id: food!.id,
        p_note: 'Lunch',
        p_occurred_on: today,
      });
    const saveDirectly = () =>
      directly(`select hf_save_transaction(p_id => null, p_kind => 'expense', p_wallet_id => '${wallet}', p_to_wallet_id => null,
        p_amount => 12, p_category_id => '${food!.id}', p_note => 'Lunch', p_tags => '{}', p_occurred_on => '${today}')`);
    await timesOf(20, save);
    await timesOf(20, saveDirectly);
    const [written, writtenDirectly] = await timesInTurn(100, save, saveDirectly);
    const writes: Promise<number>[] = [];
    for (let count = 0; count < 200; count += 1) {
      writes.push(timeOf(save));
      await wait(20);
    }
    console.log(
      `  ${medianOf(await Promise.all(writes))
        .toFixed(1)
        .padStart(6)} ms  a write, at 50 a second (under 15)`,
    );
    console.log(
      `  ${(written / writtenDirectly).toFixed(2).padStart(6)}     times as long as the database alone, one after another`,
    );
  } finally {
    await backend.close();
  }
}
