import assert from 'node:assert/strict';
import { before, test } from 'node:test';

import { calls, type Call } from './calls.ts';
import { refusalOf, send, type Ask } from './database.ts';
import { db, person } from './fresh-database.ts';
import { fullHousehold, type Ids } from './full-household.ts';

// Two households in one database, of which one was there first.

let first: Ids;
let second: Ids;
/** Reads every row of every table, with the name of its table. */
let everything: string;
/** The requests that only read, and what they told the first owner before others moved in. */
let reading: Call[];
let told: string[];

async function settle(): Promise<Ids> {
  const [owner, full, basic, viewer] = [await person(), await person(), await person(), await person()];
  return fullHousehold(db, { owner, full, basic, viewer }, 'Home');
}

/** What a request of the first owner is answered, but for the moment of the answer. */
const answerTo = ({ name, args }: Call) =>
  db.asPerson(first.owner, async (ask) => {
    const answer: unknown[] = [name];
    const listen: Ask = async (text, values) => {
      answer.push(await ask(text, values));
      return [];
    };
    await send(listen, name, args(first));
    return JSON.stringify(answer).replaceAll(/"at":\d+/g, '');
  });

async function askAll(): Promise<string[]> {
  const answers: string[] = [];
  for (const call of reading) answers.push(await answerTo(call));
  return answers;
}

before(async () => {
  first = await settle();
  const functions = await db.admin<{ name: string }>(
    `select proname as name from pg_proc where pronamespace = 'public'::regnamespace and provolatile = 's'`,
  );
  reading = calls.filter((call) => functions.some(({ name }) => name === call.name));
  told = await askAll();
  const tables = await db.admin<{ name: string }>(
    `select oid::regclass::text as name from pg_class
     where relnamespace in ('public'::regnamespace, 'private'::regnamespace) and relkind = 'r'`,
  );
  everything = tables
    .map(({ name }) => `select '${name}' as place, kept::text as line from ${name} as kept`)
    .join(' union all ');
  await db.admin(`create temp table kept_before as ${everything}`);
  second = await settle();
});

test('nobody is told anything else because others have moved in', async () => {
  assert.deepEqual(await askAll(), told);
});

test('no request that is taken changes a record of another household', async () => {
  const faults: string[] = [];
  for (const { name, args, refused } of calls) {
    if (refused) continue;
    const { message } = await refusalOf(
      db.asPerson(second.owner, async (ask) => {
        await send(ask, name, args(second));
        await ask('reset role');
        const changed = await ask(
          `select distinct place from (select * from kept_before except (${everything})) as gone`,
        );
        throw new Error(changed.map(({ place }) => place).join());
      }),
    );
    if (message) faults.push(`${name}: ${message}`);
  }
  assert.deepEqual(faults, []);
});
