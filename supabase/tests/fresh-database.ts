import { after } from 'node:test';

import { openDatabase, refusalOf } from './database.ts';

/** That of the test file which imports this. */
export const db = await openDatabase();
after(() => db.close());

let people = 0;
/** Nobody else has it. */
export const newAddress = (who: string) => `${who}${++people}@example.com`;
export const person = (name?: string) => db.addPerson(newAddress('person'), name);

/** What a call is refused with: the rule's hint, or the database's own code. */
export const hintOf = async (call: Promise<unknown>) => {
  const { code, hint, message } = await refusalOf(call);
  return code === 'P0001' ? hint || message : code;
};
