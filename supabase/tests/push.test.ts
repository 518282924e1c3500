import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { after, before, test } from 'node:test';

import { databaseTypes, startPostgres, type Postgres } from './postgres.ts';

let postgres: Postgres;
before(async () => {
  postgres = await startPostgres();
});
after(() => postgres.stop());

test('the platform takes the migrations as they are, and the app knows the database they make', async () => {
  await postgres.supabase('db', 'push', '--yes');
  const types = readFileSync('src/core/database.types.ts', 'utf8');
  const upToDate = (await databaseTypes(postgres)) === types;
  assert.ok(upToDate, 'Run "npm run database:types" after a change of the migrations.');
});

test('the platform finds nothing unsafe or slow in the database', async () => {
  for (const type of ['security', 'performance']) {
    const answer = await postgres.supabase(
      'issues',
      `--type=${type}`,
      '--severity=warning',
      '--output-format=json',
    );
    const { issues, checks } = JSON.parse(answer);
    assert.deepEqual({ issues, checks }, { issues: [], checks: [{ type, status: 'complete' }] });
  }
});

test('what the README gives operators to run hands a household over, moves an address and removes a person', async () => {
  // The platform keeps each address here, too.
  await postgres.admin(`
    create table auth.identities (provider text, user_id uuid references auth.users on delete cascade, identity_data jsonb);
    grant all on auth.identities to operator`);
  const readme = readFileSync('README.md', 'utf8');
  const [remove = '', handOver = '', move = ''] = Array.from(
    readme.matchAll(/^```sql\n(.+?)^```/gms),
    ([, script]) => script,
  );
  /** In one transaction, as in the platform's SQL editor. */
  const runWith = (script: string, ...addresses: string[]) =>
    postgres.transaction(async (ask) => {
      await ask('set local role operator');
      await ask(script.replaceAll(/'[^']*…'/g, () => `'${addresses.shift()}'`));
    });

  const owner = await postgres.addPerson('lan@example.com');
  const partner = await postgres.addPerson('minh@example.com');
  await postgres.admin(
    `insert into auth.identities select 'email', id, jsonb_build_object('sub', id, 'email', email) from auth.users`,
  );
  const family = await postgres.call(owner, 'create_family', { family_name: 'Home', my_display_name: 'Lan' });
  await postgres.admin(
    `insert into family_members (family_id, name, family_role, user_id) values ($1, 'Minh', 'full', $2)`,
    [family, partner],
  );

  await runWith(handOver, 'Lan@example.com', 'minh@example.com');
  await runWith(move, 'Minh.Tran@example.com', 'minh@example.com');
  await runWith(remove, 'lan@example.com');
  const left = await postgres.admin(
    `select email, identity_data ->> 'email' as identity, family_role as role
     from auth.users left join auth.identities on user_id = users.id left join family_members using (user_id)`,
  );
  const address = 'minh.tran@example.com';
  assert.deepEqual(left, [{ email: address, identity: address, role: 'owner' }]);
});
