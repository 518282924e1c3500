import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { type Access, openDatabase, type Row, type TestDatabase } from './database.ts';
import { walk } from './ledger-walk.ts';

let db: TestDatabase;
before(async () => {
  db = await openDatabase();
});
after(() => db.close());

for (const seed of [1, 2, 3, 4, 5, 6, 7, 8]) {
  test(`whatever a household does, its two ledgers agree (walk ${seed})`, () => walk(db, seed, 140));
}

// Devices read entries anew only when a pulse that they see has moved.
test('whoever sees entries change sees a pulse move', async () => {
  const people: string[] = [];
  const seen = new Map<string, { entries: string; pulse: string }>();
  const look = (person: string) =>
    db.asPerson(person, async (ask) => ({
      entries: JSON.stringify(await ask('select * from hf_transactions order by id')),
      pulse: JSON.stringify(await ask('select id, n from ledger_pulse order by id')),
    }));
  const watched: Access = {
    ...db,
    async addPerson(email) {
      const person = await db.addPerson(email);
      people.push(person);
      return person;
    },
    async call<T>(who: string, name: string, args?: Row) {
      const answer = await db.call<T>(who, name, args);
      for (const person of people) {
        const [then, now] = [seen.get(person), await look(person)];
        seen.set(person, now);
        if (then && then.entries !== now.entries) assert.notEqual(now.pulse, then.pulse);
      }
      return answer;
    },
  };
  await walk(watched, 9, 140);
});
