import { after, before, test } from 'node:test';

import { openDatabase, type TestDatabase } from './database.ts';
import { live } from './debt-lives.ts';

let db: TestDatabase;
before(async () => {
  db = await openDatabase();
});
after(() => db.close());

for (const seed of [1, 3, 6, 16, 18, 27])
  test(`whatever somebody owes, repays and corrects, every figure agrees with its records (life ${seed})`, () =>
    live(db, seed, 200));
