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
