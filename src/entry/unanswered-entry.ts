import { onDeparture } from '@/core/departure';
import { ask } from '@/core/server-functions';
import { deviceKeys } from '@/core/storage';
import { endReturns, knowTries } from '@/core/write-keys';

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

/** By the names of their forms. */
const noted = new Map<string, Unanswered>();
/** Those of an earlier run of the app or an earlier sign-in, until the sheets can go on with them. */
let earlier: Promise<Unanswered[]> | undefined;
onDeparture(() => {
  noted.clear();
  earlier = undefined; // Those of a session that ended by itself are still on the device.
});

async function readEarlier(): Promise<Unanswered[]> {
  const found: Unanswered[] = JSON.parse((await unansweredEntries.read()) ?? '[]');
  for (const one of found) noted.set(one.entry.name, one);
  return found;
}

async function store() {
  await (earlier ??= readEarlier()); // A shortcut opens the sheet at once, and would write over them.
  // What a subscription is paid with cannot be written down.
  const all = [...noted.values()].filter(({ entry }) => !entry.form.pays);
  await (all.length > 0 ? unansweredEntries.write(JSON.stringify(all)) : unansweredEntries.remove());
}

const keepOnDevice = () => void store().catch(() => {});

/** `key` is that of the write; without it nobody has saved the entry yet. */
export function noteUnanswered(userId: string, entry: KeptEntry, key?: string) {
  const keys = noted.get(entry.name)?.keys ?? [];
  noted.set(entry.name, { userId, entry, keys: key ? [...keys, key] : keys });
  keepOnDevice();
}

/** `name` is that of the entry's form. */
export function forgetUnanswered(name: string) {
  endReturns(name);
  if (noted.delete(name)) keepOnDevice();
}

/**
 * An entry that nobody has tried to save is its sheet's alone once that is in sight again: a browser that duplicates a tab
 * copies what the tab keeps, and both could save it.
 */
export function forgetUntried(name: string) {
  if (noted.get(name)?.keys.length === 0) forgetUnanswered(name);
}

/** The server answers null for each try that it has not stored. */
async function dropIfStored({ entry, keys }: Unanswered) {
  const answers = await Promise.all(keys.map((p_key) => ask('stored_answer', { p_key })));
  if (answers.every(({ data }) => data === null)) return;
  keptEntries().delete(entry);
  forgetUnanswered(entry.name);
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
  const found = (await (earlier ??= readEarlier())).splice(0);
  for (const { userId: theirs, entry, keys } of found) {
    if (theirs !== userId) {
      forgetUnanswered(entry.name);
      continue;
    }
    knowTries(entry.name, keys);
    kept.add(entry);
  }
  await Promise.all([...noted.values()].filter(({ entry }) => kept.has(entry)).map(dropIfStored));
  return found.some(({ entry }) => kept.has(entry));
}
