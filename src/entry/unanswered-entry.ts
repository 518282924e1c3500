import { onDeparture } from '@/core/departure';
import { ask } from '@/core/server-functions';
import { deviceKeys } from '@/core/storage';
import { knowTries } from '@/core/write-keys';

import { type KeptEntry, keptEntries } from './kept-entries';

// Whoever presses Save on a bad line and puts the phone away may find the app ended by the system, and with it the entry.
// So the device keeps it until there is an answer. The same holds of an entry that was still being filled in, and of a browser
// that drops the page of a tab that is out of sight.

const { unansweredEntries } = deviceKeys;

/** An older version of the app may have written it: a field that changes its meaning needs another device key. */
type Unanswered = {
  /** Somebody else may sign in on this device before the app has noticed that the person left. */
  userId: string;
  entry: KeptEntry;
  /** Those of its writes. */
  keys: readonly string[];
};

/** Those of this run of the app, by the names of their forms. */
const noted = new Map<string, Unanswered>();
/** Those of an earlier run that nobody could ask about yet; undefined until they are read. */
let left: readonly Unanswered[] | undefined;
onDeparture(() => {
  noted.clear();
  left = [];
});

async function readLeft(): Promise<readonly Unanswered[]> {
  if (left) return left;
  const text = await unansweredEntries.read();
  return (left ??= JSON.parse(text ?? '[]'));
}

function store() {
  // A shortcut opens the sheet at once, and would write over them.
  if (!left) return void readLeft().then(store);
  const all = [...left, ...noted.values()];
  const stored = all.length > 0 ? unansweredEntries.write(JSON.stringify(all)) : unansweredEntries.remove();
  void stored.catch(() => {});
}

/** `key` is that of the write; without it nobody has saved the entry yet. */
export function noteUnanswered(userId: string, entry: KeptEntry, key?: string) {
  if (entry.form.pays) return; // What a subscription is paid with cannot be written down.
  const keys = noted.get(entry.name)?.keys ?? [];
  noted.set(entry.name, { userId, entry, keys: key ? [...keys, key] : keys });
  store();
}

/** `name` is that of the entry's form. */
export function forgetUnanswered(name: string) {
  if (noted.delete(name)) store();
}

/**
 * An entry that nobody has tried to save is its sheet's alone once that is in sight again: a browser that duplicates a tab
 * copies what the tab keeps, and both could save it.
 */
export function forgetUntried(name: string) {
  if (noted.get(name)?.keys.length === 0) forgetUnanswered(name);
}

/**
 * Also forgets the same entry of an earlier sheet: one that opens filled in, such as a fund's, does not go on with that. What
 * nobody has tried to save is taken for the same: it was being filled in when the app ended, and has been typed anew.
 */
export function forgetStored({ name, form }: KeptEntry) {
  forgetUnanswered(name);
  for (const other of keptEntries()) {
    const wasTried = noted.get(other.name)?.keys.length !== 0;
    if (wasTried && JSON.stringify(other.form) !== JSON.stringify(form)) continue;
    keptEntries().delete(other);
    forgetUnanswered(other.name);
  }
}

/** What the server says of each try to save an entry: null if it is not stored. */
const answersTo = ({ keys }: Unanswered) => Promise.all(keys.map((p_key) => ask('stored_answer', { p_key })));

async function dropIfStored(one: Unanswered) {
  const answers = await answersTo(one);
  if (answers.every(({ data }) => data === null)) return;
  keptEntries().delete(one.entry);
  forgetUnanswered(one.entry.name);
}

/** Its sheet has closed: after a try that got no answer the next one goes on with the entry, unless it is stored. */
export async function leaveUnanswered(name: string) {
  forgetUntried(name);
  const found = noted.get(name);
  if (!found) return;
  keptEntries().add(found.entry);
  await dropIfStored(found);
}

/**
 * Whether entries of the person are missing that were being saved when the app ended; the next sheets go on with them. Those
 * of this run are asked about again, too: there may have been no connection when their sheets closed.
 */
export async function findUnanswered(userId: string): Promise<boolean> {
  const kept = keptEntries();
  for (const one of noted.values()) if (kept.has(one.entry)) void dropIfStored(one);
  const found = (await readLeft()).filter((one) => one.userId === userId);
  left = found;
  store();
  if (found.length === 0) return false;
  const answers = await Promise.all(found.map(answersTo));
  // Without a connection nobody can tell.
  if (left !== found || answers.flat().some(({ error }) => error)) return false;
  left = [];
  const missing = found.filter((_, place) => answers[place]?.every(({ data }) => data === null));
  for (const one of missing) {
    noted.set(one.entry.name, one);
    knowTries(one.entry.name, one.keys);
    kept.add(one.entry);
  }
  store();
  return missing.length > 0;
}
