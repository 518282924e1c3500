/*
 * Runs long seeded walks of household actions and tests two things on them: that the ledgers
 * agree, and that a device reading just the changes ends up with what a whole read gives. For the
 * second, the database access is wrapped so that each call is followed by a catch-up and a check
 * on each device. A catch-up whose changed is null stands for reading everything again.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';

import { type Access, day, type Row } from './database.ts';
import { db } from './fresh-database.ts';
import { follow } from './follower.ts';
import { walk } from './ledger-walk.ts';

for (const seed of [1, 2, 3, 4, 5, 6, 7, 8]) {
  test(`whatever a household does, its two ledgers agree (walk ${seed})`, () => walk(db, seed, 140));
}

test('whoever follows the changes holds what a whole read gives', async () => {
  const devices: ReturnType<typeof follow>[] = [];
  const told: boolean[] = [];
  // Passed to the walk in place of db: each person added gets a device, and devices catch up
  // before the caller sees the answer.
  const watched: Access = {
    ...db,
    async addPerson(email) {
      const person = await db.addPerson(email);
      devices.push(follow(db, person));
      return person;
    },
    async call<T>(who: string, name: string, args?: Row) {
      const answer = await db.call<T>(who, name, args);
      for (const device of devices) {
        const { changed, unknown } = await device.catchUp();
        // Nobody hears of an entry that they never saw.
        assert.deepEqual(unknown, []);
        told.push(changed !== null);
        await device.check();
      }
      return answer;
    },
  };
  await walk(watched, 9, 100);
  // Only changes of the household itself make a device read everything again.
  assert.ok(told.filter(Boolean).length > told.length * 0.9);
});

test('whoever missed more changes than one answer holds reads everything again', async () => {
  const person = await db.addPerson('away@example.com');
  await db.call(person, 'create_family', { family_name: 'Home', my_display_name: 'Me' });
  const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 0 };
  const { id: wallet } = await db.call<{ id: string }>(person, 'hf_save_wallet', bank);
  const device = follow(db, person);
  await device.catchUp();
  // Six batches make 6000 entries, written past the app's own calls and spread over six days.
  for (let batch = 0; batch < 6; batch++)
    await db.admin(
      `insert into hf_transactions (owner_id, kind, amount, wallet_id, occurred_on)
       select $1, 'expense', 1, $2, $3 from generate_series(1, 1000)`,
      [person, wallet, day(-batch)],
    );
  assert.equal((await device.catchUp()).changed, null);
  await device.check();
});
