import { after, before, test } from 'node:test';

import { openDatabase, type TestDatabase } from './database.ts';
import { walk } from './ledger-walk.ts';

let db: TestDatabase;
before(async () => {
  db = await openDatabase();
});
after(() => db.close());

for (const seed of [1, 2, 3, 4, 5, 6, 7, 8]) {
  test(`whatever a household does, its two ledgers agree (walk ${seed})`, () => walk(db, seed, 140));
}
