import { createListeners } from './listeners';
import { deviceKeys } from './storage';

type Reset = () => void | Promise<void>;

const resets = new Set<Reset>();

/**
 * For features that hold something of the person beside the app state: `reset` runs whenever the
 * signed-in person changes or leaves and when the demo ends. It is not waited for.
 */
export function onDeparture(reset: Reset) {
  resets.add(reset);
}

export function forgetPerson() {
  for (const reset of resets)
    void (async () => reset())().catch((error: unknown) => console.warn('A reset failed:', error));
}

/** "deleted": with its account, here before an answer came or on another device. */
type Loss = 'expired' | 'deleted';

/** For when a session ended that nobody here signed out of. */
export const { subscribe: onSessionLost, notify: tellSessionLost } = createListeners<[Loss]>();

/** What waits for a connection outlasts a session that ended by itself; whoever leaves on purpose leaves nothing. */
export async function clearUnansweredEntries() {
  const ended = await deviceKeys.signedOut.read();
  if (ended === 'chosen' || ended === 'deleted') await deviceKeys.unansweredEntries.remove();
}

export async function clearLockPrefs(userId: string): Promise<void> {
  await deviceKeys
    .lockPrefs(userId)
    .remove()
    .catch(() => {});
}
