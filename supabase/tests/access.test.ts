import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { PostgrestError, SupabaseClient } from '@supabase/supabase-js';

import type { Value } from '../../local-backend/database.ts';
import { startTestBackend, type TestBackend, testPassword } from '../../local-backend/testing.ts';
import { calls, type Level } from './calls.ts';
import type { Row } from './database.ts';
import { fullHousehold, type Ids, type People } from './full-household.ts';

// Two households with something in every table, somebody who has none, and a stranger who never signed in.

type Person = { id: string; client: SupabaseClient };
let backend: TestBackend;
let home: Ids;
let neighbours: Ids;
const people = new Map<string, Person>();

before(async () => {
  backend = await startTestBackend();
  async function join(name: string) {
    const client = await backend.signUp(`${name}@example.com`.toLowerCase());
    const { data } = await client.auth.getUser();
    people.set(name, { id: data.user!.id, client });
    return data.user!.id;
  }
  const clients = () => new Map([...people.values()].map(({ id, client }) => [id, client]));
  const access = {
    admin: <T>(text: string, values: unknown[] = []) => backend.sql<T>(text, values as Value[]),
    async call<T>(who: string, name: string, args: Row = {}) {
      const { data, error } = await clients().get(who)!.rpc(name, args);
      if (error) throw new Error(`${name}: ${error.message}`);
      return data as T;
    },
  };
  async function settle(place: string) {
    const ids: Partial<People> = {};
    for (const role of ['owner', 'full', 'basic', 'viewer'] as const)
      ids[role] = await join(`${place}.${role}`);
    return fullHousehold(access, ids as People, place);
  }
  home = await settle('home');
  neighbours = await settle('next');
  await join('loner');
  people.set('stranger', { id: '00000000-0000-0000-0000-000000000000', client: backend.newClient() });
});
after(() => backend.close());

const ofHome = (table: string) => `(select id from ${table} where family_id = home)`;
const mine = (table: string) => `(select id from ${table} where owner_id = me)`;
const wallets = `(select wallet.id from hf_wallets as wallet left join family_members as member on member.user_id = wallet.owner_id
  where wallet.owner_id = me or wallet.shared and member.family_id = home)`;

/** Which rows of a table or view a person sees, said of `me` and my `home`; null: nobody reads it. */
const seen: Record<string, string | null> = {
  account_unlinks: 'user_id = me',
  activity_log: 'family_id = home',
  ai_access: null,
  ai_usage: null,
  app_settings: null,
  asset_contributors: `asset_id in ${ofHome('assets')}`,
  asset_snapshots: `snapshot_id in ${ofHome('snapshots')}`,
  assets: 'family_id = home',
  cashflows: `asset_id in ${ofHome('assets')}`,
  consents: 'user_id = me',
  debt_payments: `liability_id in ${ofHome('liabilities')}`,
  deleted_avatars: null,
  families: 'id = home',
  family_invites: `family_id = home and exists (select from family_members where user_id = me and family_role = 'owner')`,
  family_members: 'family_id = home',
  goal_allocations: `goal_id in ${ofHome('goals')}`,
  goals: 'family_id = home',
  hf_budget_categories: `budget_id in ${mine('hf_budgets')}`,
  hf_budgets: 'owner_id = me',
  hf_categories: `owner_id is null or owner_id = me or id in (select unnest(array[category.id, category.parent_id])
    from hf_transactions join hf_categories as category on category.id = category_id where wallet_id in ${wallets})`,
  hf_category_wallets: `category_id in ${mine('hf_categories')}`,
  hf_funds: 'owner_id = me',
  hf_subscription_prices: `subscription_id in ${mine('hf_subscriptions')}`,
  hf_subscriptions: 'owner_id = me',
  hf_tags: 'owner_id = me',
  hf_transactions: `owner_id = me or wallet_id in ${wallets} or to_wallet_id in ${wallets}`,
  hf_user_settings: 'user_id = me',
  hf_wallet_balances: `wallet_id in ${wallets}`,
  hf_wallet_members: `user_id = me or wallet_id in ${mine('hf_wallets')}`,
  hf_wallets: `id in ${wallets}`,
  invite_mails: null,
  ledger_pulse: 'id in (home, me)',
  liabilities: 'family_id = home',
  market_closes: null,
  market_quotes: null,
  my_consent_status: `(purpose, policy_version) in (select purpose, policy_version from consents where user_id = me)`,
  reopened_values: `asset_id in ${ofHome('assets')}`,
  retirement_plans: 'family_id = home',
  snapshots: 'family_id = home',
};
/** Tables of which only some columns are shown. */
const shown: Record<string, string> = {
  family_invites: 'id,family_id,email,family_role,member_id,created_at,expires_at,accepted_at,revoked_at',
};

/** The view of the asking person's own choices is checked against the table behind it. */
const sourceOf = (table: string) =>
  table === 'my_consent_status' ? '(select distinct purpose, granted, policy_version from consents)' : table;

const sorted = (rows: unknown[]) => rows.map((row) => JSON.stringify(row)).toSorted();

/** Reads a table or view as this person and compares it with what the rule shows them; gives how many rows that is. */
async function checkReading(table: string, name: string): Promise<number> {
  const rule = seen[table];
  const columns = shown[table] ?? '*';
  const { id, client } = people.get(name)!;
  const { data, error } = await client.from(table).select(columns);
  if (rule === null || name === 'stranger') {
    assert.equal(error?.code, '42501', `${name} reads ${table}`);
    return 0;
  }
  const rows = await backend.sql<{ row: Row }>(
    `select to_json(row) as row from (
       with person as (select $1::uuid as me, (select family_id from family_members where user_id = $1::uuid) as home)
       select ${columns === '*' ? 'listed.*' : columns} from ${sourceOf(table)} as listed, person where ${rule}) as row`,
    [id],
  );
  assert.deepEqual(sorted(data ?? []), sorted(rows.map(({ row }) => row)), `${name} reads ${table}`);
  return rows.length;
}

test('everybody sees their household and what is their own, and nothing else', async () => {
  const relations = await backend.sql<{ name: string }>(
    `select relname as name from pg_class where relnamespace = 'public'::regnamespace and relkind in ('r', 'v', 'm') order by 1`,
  );
  assert.deepEqual(
    relations.map(({ name }) => name),
    Object.keys(seen),
    'every table and view needs a decision',
  );

  for (const [table, rule] of Object.entries(seen)) {
    for (const name of people.keys()) {
      const count = await checkReading(table, name);
      if (name !== 'home.owner' || rule === null) continue;
      const [total] = await backend.sql<{ n: number }>(
        `select count(*)::int as n from ${sourceOf(table)} as t`,
      );
      assert.ok(count > 0 && count < total!.n, `${table} shows too little to tell`);
    }
  }
  const { error } = await people.get('home.owner')!.client.from('family_invites').select('token_hash');
  assert.equal(error?.code, '42501');
});

test('a function and a directly written column stand open only where a case below tries them', async () => {
  const functions = await backend.sql<{ name: string; ids: string[]; open: boolean; closed: boolean }>(
    `select proname as name, has_function_privilege('authenticated', oid, 'execute') as open,
       not has_function_privilege('anon', oid, 'execute') as closed,
       array(select arg from unnest(proargnames[1:pronargs], proargtypes::oid[]) as given (arg, type)
         where type in ('uuid'::regtype, 'uuid[]'::regtype)) as ids
     from pg_proc where pronamespace = 'public'::regnamespace order by 1`,
  );
  const named = (name: string) => calls.filter((call) => call.name === name);
  assert.deepEqual(
    functions.map(({ name }) => name),
    [...new Set(calls.map(({ name }) => name).filter((name) => !name.includes(' ')))].toSorted(),
  );
  for (const { name, ids, open, closed } of functions) {
    assert.ok(open && closed, `${name} is for people who signed in`);
    const tried = named(name).flatMap(({ foreign = {} }) => Object.keys(foreign));
    assert.deepEqual(
      ids.filter((id) => !tried.includes(id)),
      [],
      `${name} takes ids that no case tries`,
    );
  }

  const grants = await backend.sql<{ name: string; columns: string[] | null }>(
    `select lower(privilege_type) || ' ' || table_name as name, json_agg(column_name order by column_name) as columns
     from information_schema.column_privileges
     where table_schema = 'public' and grantee in ('authenticated', 'anon', 'PUBLIC') and privilege_type in ('INSERT', 'UPDATE')
     group by 1
     union all
     select lower(privilege_type) || ' ' || table_name, null from information_schema.table_privileges
     where table_schema = 'public' and grantee in ('authenticated', 'anon', 'PUBLIC') and privilege_type in ('DELETE', 'TRUNCATE')
     order by 1`,
  );
  const direct = calls.filter(({ name }) => name.includes(' '));
  assert.deepEqual(
    grants.map(({ name, columns }) => [name, columns ?? ['id']]),
    direct
      .map(({ name, args }) => [
        name,
        Object.keys(args(home))
          .filter((key) => !name.startsWith('update') || key !== 'id')
          .toSorted(),
      ])
      .toSorted(([one], [other]) => (one! < other! ? -1 : 1)),
  );
});

const refusalIn = ({ code, hint, message }: PostgrestError) => (code === 'P0001' ? hint || message : code);

/** What came of a request: "done", "nothing" when it reached or found no row, or the refusal. */
async function request({ client }: Person, name: string, args: Row): Promise<string> {
  const [verb, table] = name.split(' ');
  const { id, ...values } = args;
  if (verb === 'insert') {
    // Whoever asks for the new row needs the right to see it, too: the right to add it has to do without.
    const { error } = await client.from(table!).insert(values);
    return error ? refusalIn(error) : 'done';
  }
  const { data, error } = !table
    ? await client.rpc(name, args)
    : verb === 'update'
      ? await client.from(table).update(values).eq('id', id).select('id')
      : await client.from(table).delete().eq('id', id).select('id');
  if (error) return refusalIn(error);
  return data === null || (Array.isArray(data) && data.length === 0) ? 'nothing' : 'done';
}

/** Everything stored; only the pulse may move when nothing else does. */
async function stored(): Promise<Record<string, string>> {
  const tables = Object.keys(seen).filter(
    (name) => !/^(ledger_pulse|my_consent_status|hf_wallet_balances)$/.test(name),
  );
  const sums = tables.map(
    (name) => `(select md5(string_agg(t::text, '' order by t::text)) from ${name} as t) as ${name}`,
  );
  return (await backend.sql<Record<string, string>>(`select ${sums.join(', ')}`))[0]!;
}

const managers = 'Chỉ chủ gia đình hoặc người bạn đời (toàn quyền) mới làm được việc này.';
const owners = 'Chỉ chủ gia đình mới làm được việc này.';
/** Who is refused at each level, and how a function says so. */
const refused: Record<Level, Record<string, string>> = {
  account: {},
  member: { loner: 'no_family' },
  writer: { loner: 'no_family', 'home.viewer': 'wealth_no_write' },
  manager: { loner: 'no_family', 'home.viewer': managers, 'home.basic': managers },
  owner: { loner: 'no_family', 'home.viewer': owners, 'home.basic': owners, 'home.full': owners },
};

test('every request is refused to those it is not for, and changes nothing', async () => {
  const before = await stored();
  for (const { name, level, args } of calls) {
    for (const [who, refusal] of Object.entries({ ...refused[level], stranger: '42501' })) {
      const came = await request(people.get(who)!, name, args(home));
      if (name.includes(' ')) assert.notEqual(came, 'done', `${who}: ${name}`);
      else assert.equal(came, refusal, `${who}: ${name}`);
    }
  }
  assert.deepEqual(await stored(), before);
});

test('no request reaches a record of another household, whichever argument names it', async () => {
  const before = await stored();
  for (const { name, args, foreign = {} } of calls) {
    for (const [path, answer] of Object.entries(foreign)) {
      if (answer === 'ignored') continue;
      const [key, part] = path.split('.') as [string, string?];
      const [own, theirs] = [args(neighbours), args(home)];
      const swap = (mine: unknown, other: unknown): unknown => {
        if (!part) return other;
        if (Array.isArray(mine) && Array.isArray(other))
          return mine.map((row, index) => swap(row, other[index]));
        return part in (other as Row) ? { ...(mine as Row), [part]: (other as Row)[part] } : mine;
      };
      const came = await request(people.get('next.owner')!, name, {
        ...own,
        [key]: swap(own[key], theirs[key]),
      });
      assert.equal(came, answer, `${name}: ${path}`);
    }
  }
  assert.deepEqual(await stored(), before);
});

test('no request reaches what another member of the household keeps for themselves', async () => {
  const partner = people.get('home.full')!;
  await partner.client.rpc('hf_import_names', { p_names: {} }); // Their own settings come with the first write.
  const { wallet, sharedWallet, oldWallet, card, linkedCard, category, otherCategory, spareCategory } = home;
  const { tag, entry, budget, fund, subscription } = home;
  const kept = [wallet, sharedWallet, oldWallet, card, linkedCard, category, otherCategory, spareCategory];
  kept.push(tag, entry, budget, fund, subscription);
  const before = await stored();
  for (const { name, args } of calls) {
    const sent = JSON.stringify(args(home));
    if (kept.some((id) => sent.includes(id)))
      assert.notEqual(await request(partner, name, args(home)), 'done', name);
  }
  assert.deepEqual(await stored(), before);
});

test('no function tells of a record that the asking person does not see', async () => {
  const idsIn = (answer: unknown) =>
    JSON.stringify(answer).match(/[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g) ?? [];
  const reading = await backend.sql<{ name: string }>(
    `select proname as name from pg_proc where pronamespace = 'public'::regnamespace and provolatile = 's'`,
  );
  for (const who of ['home.full', 'next.owner']) {
    const { id, client } = people.get(who)!;
    const known = new Set([id]);
    for (const table of Object.keys(seen)) {
      const { data } = await client.from(table).select(shown[table] ?? '*');
      for (const found of idsIn(data)) known.add(found);
    }
    for (const { name, args } of calls) {
      if (!reading.some((one) => one.name === name)) continue;
      const { data } = await client.rpc(name, args(home));
      const unknown = idsIn(data).filter((found) => !known.has(found));
      assert.deepEqual(unknown, [], `${who}: ${name}`);
    }
  }
});

const photo = new Blob(['photo'], { type: 'image/jpeg' });

test('a picture is seen and changed by those who may do so with its record', async () => {
  const { asset, debt, profile, accountMember, sharedWallet, oldWallet } = home;
  const household = ['home.owner', 'home.full', 'home.basic', 'home.viewer'];
  const pictures: [record: string, seenBy: string[], changedBy: string[]][] = [
    [asset, household, household.slice(0, 3)],
    [debt, household, household.slice(0, 3)],
    [profile, household, household.slice(0, 1)],
    [accountMember, household, household.slice(0, 2)],
    [sharedWallet, household, household.slice(0, 1)],
    [oldWallet, household.slice(0, 1), household.slice(0, 1)],
  ];
  const filesOf = (name: string) => people.get(name)!.client.storage.from('avatars');
  const seeing = async (path: string) => {
    const seen: string[] = [];
    for (const name of people.keys())
      if (!(await filesOf(name).createSignedUrl(path, 60)).error) seen.push(name);
    return seen;
  };
  for (const [record, seenBy, changedBy] of pictures) {
    const path = `${record}.jpg`;
    const changed: string[] = [];
    // Those who may not come first: to add a picture where there is none takes less than to replace it.
    for (const name of [...people.keys()].toReversed()) {
      const added = await filesOf(name).upload(path, photo);
      if (!added.error || !(await filesOf(name).upload(path, photo, { upsert: true })).error)
        changed.unshift(name);
    }
    assert.deepEqual([changed, await seeing(path)], [changedBy, seenBy], path);
  }

  // A removal that comes late does not take the picture that somebody has saved meanwhile.
  const remove = async () => (await filesOf('home.full').remove([`${asset}.jpg`])).data?.length;
  await backend.sql(`update assets set avatar_url = id || '.jpg' where id = $1`, [asset]);
  assert.equal(await remove(), 0);
  await backend.sql(`update assets set avatar_url = null where id = $1`, [asset]);
  assert.equal(await remove(), 1);

  // What is left of a deleted record may be cleared away by the others of its household, too.
  await backend.sql(`update family_members set avatar_url = id || '.jpg' where id = $1`, [profile]);
  await people.get('home.owner')!.client.from('family_members').delete().eq('id', profile);
  assert.equal((await filesOf('home.full').remove([`${profile}.jpg`])).data?.length, 1);

  // What is left of somebody's own wallet is theirs alone, too, and may be cleared away.
  const [owner, path] = [people.get('home.owner')!, `${oldWallet}.jpg`];
  await backend.sql('update hf_wallets set avatar_url = $1 where id = $2', [path, oldWallet]);
  assert.equal((await filesOf('home.owner').remove([path])).data?.length, 0);
  assert.equal((await owner.client.rpc('hf_delete_wallet', { p_id: oldWallet })).error, null);
  assert.deepEqual(await seeing(path), ['home.owner']);
  assert.equal((await filesOf('home.owner').remove([path])).data?.length, 1);
});

test('whoever signs out of all devices is out of a lost one at once', async () => {
  const { client: lost } = people.get('home.basic')!;
  const left = `${crypto.randomUUID()}.jpg`;
  await backend.sql(`insert into storage.objects (bucket_id, name) values ('avatars', $1)`, [left]);
  await backend.sql('insert into deleted_avatars (path, family_id) values ($1, $2)', [left, home.family]);
  const files = lost.storage.from('avatars');
  const sees = async (path: string) => (await files.createSignedUrl(path, 60)).error === null;
  const adds = async (record: string) => (await files.upload(`${record}.jpg`, photo)).error === null;
  const reach = async (unpictured: string) => [
    (await lost.from('assets').select('id')).status,
    (await lost.rpc('hf_save_settings', { p_payday: 5 })).status,
    await sees(`${home.debt}.jpg`),
    await sees(left),
    await adds(unpictured),
  ];
  assert.deepEqual(await reach(home.emptyAsset), [200, 204, true, true, true]);
  const here = backend.newClient();
  await here.auth.signInWithPassword({ email: 'home.basic@example.com', password: testPassword });
  assert.equal((await here.auth.signOut({ scope: 'global' })).error, null);
  assert.deepEqual(await reach(home.spareAsset), [401, 401, false, false, false]);
});

test('whoever was removed reaches as little as somebody who never belonged', async () => {
  const removed = { p_member_id: home.accountMember };
  assert.equal((await people.get('home.owner')!.client.rpc('unlink_member_account', removed)).error, null);
  for (const table of Object.keys(seen)) await checkReading(table, 'home.full');
  const before = await stored();
  for (const { name, level, args } of calls) {
    if (level === 'account') continue;
    const came = await request(people.get('home.full')!, name, args(home));
    if (name.includes(' ')) assert.notEqual(came, 'done', name);
    else assert.equal(came, 'no_family', name);
  }
  assert.deepEqual(await stored(), before);
});
