import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { calls } from './calls.ts';
import { send, type Ask } from './database.ts';
import { fullHousehold, type Ids } from './full-household.ts';
import { startPostgres, type Postgres } from './postgres.ts';

let postgres: Postgres;
let of: Ids;
before(async () => {
  postgres = await startPostgres();
  await postgres.supabase('db', 'push', '--yes');
  const person = (name: string) => postgres.addPerson(`${name}@example.com`);
  const people = {
    owner: await person('owner'),
    full: await person('full'),
    basic: await person('basic'),
    viewer: await person('viewer'),
  };
  of = await fullHousehold(postgres, people, 'Home');
});
after(() => postgres.stop());

/** More households, with a few records of each kind that people have many of. */
const neighbours = (count: number) => `
  set local session_replication_role = replica;
  create temp table home on commit drop as
    select gen_random_uuid() as family, gen_random_uuid() as person, gen_random_uuid() as member, gen_random_uuid() as asset,
      gen_random_uuid() as debt, gen_random_uuid() as closing, gen_random_uuid() as wallet, gen_random_uuid() as category
    from generate_series(1, ${count});
  insert into auth.users (id, email) select person, person || '@example.com' from home;
  insert into families (id, name, base_currency) select family, 'Home', 'VND' from home;
  insert into family_members (id, family_id, name, family_role, user_id) select member, family, 'Ann', 'owner', person from home;
  insert into ledger_pulse (id) select family from home union all select person from home;
  insert into assets (id, family_id, name, category, currency, current_value, principal, liquidity)
    select asset, family, 'Cash', 'Cash', 'VND', 5, 5, 'High' from home;
  insert into asset_contributors (asset_id, member_id) select asset, member from home;
  insert into liabilities (id, family_id, name, category, current_balance) select debt, family, 'Loan', 'Other', 5 from home;
  insert into snapshots (id, family_id, as_of, total_assets, total_liabilities, net_worth)
    select closing, family, current_date - 40, 5, 5, 0 from home;
  insert into asset_snapshots (snapshot_id, asset_id, value, principal) select closing, asset, 5, 5 from home;
  insert into cashflows (asset_id, type, amount, date, cost_basis_delta, principal_before)
    select asset, 'In', 5, current_date - day, 5, 0 from home, generate_series(-5, 10) as day;
  insert into debt_payments (liability_id, direction, amount, date)
    select debt, 'Payment', 5, current_date - day from home, generate_series(-5, 10) as day;
  insert into activity_log (family_id, actor_name, action, entity, details)
    select family, 'Ann', 'delete', 'cashflows', '{}' from home, generate_series(1, 10);
  insert into hf_user_settings (user_id, include_in_wealth, data_currency) select person, true, 'VND' from home;
  insert into hf_wallets (id, owner_id, name, kind, shared) select wallet, person, 'Cash', 'cash', true from home;
  insert into hf_categories (id, owner_id, kind, name) select category, person, 'expense', 'Food' from home;
  insert into hf_categories (owner_id, kind, name) select person, 'expense', 'Food' from home, generate_series(1, 15);
  insert into hf_tags (owner_id, name, color) select person, name, 'red' from home, unnest(array['cat', 'dog', 'x']) as name;
  insert into hf_transactions (owner_id, kind, amount, wallet_id, category_id, tags, occurred_on)
    select person, 'expense', 5, wallet, category, array['dog'], current_date - day from home, generate_series(-5, 30) as day;
  insert into private.entry_changes (pulse, n, entry) select person, 1, id from home join hf_transactions on owner_id = person;`;

/** How many pages each request of a household's owner touches, with all that it calls. */
async function pagesOf(requests = calls): Promise<Map<string, number>> {
  await postgres.admin('analyze');
  const pages = new Map<string, number>();
  await postgres.asPerson(of.owner, async (ask) => {
    await ask('set local plan_cache_mode = force_custom_plan'); // As for the first requests of a connection.
    const measured =
      (name: string): Ask =>
      async (text, values) => {
        const [row] = await ask<{ 'QUERY PLAN': { Plan: Record<string, number> }[] }>(
          `explain (analyze, buffers, format json) ${text}`,
          values,
        );
        const { 'Shared Hit Blocks': held = 0, 'Shared Read Blocks': read = 0 } =
          row?.['QUERY PLAN'][0]?.Plan ?? {};
        pages.set(name, held + read);
        return [];
      };
    for (const { name, args, refused } of requests) {
      if (refused) continue;
      // The first time it also reads what the connection has to know of tables and functions.
      for (let time = 0; time < 2; time++) {
        await ask('savepoint clean');
        await send(measured(name), name, args(of));
        await ask('rollback to clean');
      }
    }
  });
  return pages;
}

test('what a household asks for costs the same when others become ten times as many', async () => {
  await postgres.admin(neighbours(300));
  const former = await pagesOf();
  await postgres.admin(neighbours(2700));
  const costlier = [...(await pagesOf())]
    .map(([name, pages]) => ({ name, pages, former: former.get(name) ?? 0 }))
    // The trees of the indexes grow by a storey, and what was rolled back leaves its rows in the way.
    .filter((call) => call.pages > 3 * call.former + 50);
  assert.deepEqual(costlier, []);
});

test('an import stays quick where people have reconciled their wallets for years', async () => {
  const imports = calls.filter(({ name }) => name === 'hf_import_txns');
  const pages = async () => (await pagesOf(imports)).get('hf_import_txns') ?? Infinity;
  const former = await pages();
  await postgres.admin(`
    set local session_replication_role = replica;
    insert into hf_transactions (owner_id, kind, amount, wallet_id, category_id, occurred_on, created_at)
    select wallet.owner_id, 'expense', 5, wallet.id, category.id, current_date - week * 7, now() - week * interval '7 days'
    from hf_wallets as wallet, hf_categories as category, generate_series(1, 100) as week
    where wallet.owner_id = '${of.owner}' and system_key = 'adjust_out'`);
  const more = (await pages()) - former;
  assert.ok(more < 10_000, `${more} more pages`);
});

test("reconciling a wallet of many years reads nobody else's entries", async () => {
  await postgres.admin(`
    set local session_replication_role = replica;
    delete from hf_transactions where '${of.wallet}' in (wallet_id, to_wallet_id);
    insert into hf_transactions (owner_id, kind, amount, wallet_id, category_id, occurred_on)
    select '${of.owner}', 'expense', 5, '${of.wallet}', '${of.category}', current_date - day from generate_series(1, 5000) as day`);
  const pages = await pagesOf(calls.filter(({ name }) => name === 'hf_rebalance_wallet'));
  const read = pages.get('hf_rebalance_wallet') ?? Infinity;
  assert.ok(read < 1000, `${read} pages`);
});
