import { Platform } from 'react-native';

import { ask } from '@/core/server-functions';
import { deviceKeys } from '@/core/storage';

import { type KeptEntry, keptEntries } from './kept-entries';

// Whoever presses Save on a bad line and puts the phone away may find the app ended by the system, and with it the entry.
// So the device keeps it until there is an answer.

const { unansweredEntry } = deviceKeys;

/** An older version of the app may have written it: a field that changes its meaning needs another device key. */
type Unanswered = {
  /** Somebody else may sign in on this device before the app has noticed that the person left. */
  userId: string;
  entry: KeptEntry;
  /** Those of its writes. */
  keys: readonly string[];
};

/** What this run of the app has put there, or found. */
let noted: Unanswered | null = null;

export function noteUnanswered(userId: string, entry: KeptEntry, key: string) {
  // Other tabs of a browser would find it, too. And what a subscription is paid with cannot be written down.
  if (Platform.OS === 'web' || entry.form.pays) return;
  const earlier = noted?.entry.name === entry.name ? noted.keys : [];
  noted = { userId, entry, keys: [...earlier, key] };
  void unansweredEntry.write(JSON.stringify(noted)).catch(() => {});
}

/** `name` is that of the entry's form. */
export function forgetUnanswered(name: string) {
  if (noted?.entry.name !== name) return;
  noted = null;
  void unansweredEntry.remove().catch(() => {});
}

/** Whether an entry of the person is missing that was being saved when the app ended; the next sheet then goes on with it. */
export async function findUnanswered(userId: string): Promise<boolean> {
  const kept = keptEntries();
  const text = noted ? null : await unansweredEntry.read();
  if (!text) return false;
  const found: Unanswered = JSON.parse(text);
  if (found.userId !== userId) return false;
  const answers = await Promise.all(found.keys.map((p_key) => ask('stored_answer', { p_key })));
  // Without a connection nobody can tell.
  if (noted || answers.some(({ error }) => error)) return false;
  noted = found;
  const isStored = answers.some(({ data }) => data !== null);
  if (isStored) forgetUnanswered(found.entry.name);
  else kept.add(found.entry);
  return !isStored;
}
