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

const tellers = new Set<(loss: Loss) => void>();

/** `tell` runs when a session ended that nobody here signed out of. The returned function takes it back. */
export function onSessionLost(tell: (loss: Loss) => void): () => void {
  tellers.add(tell);
  return () => void tellers.delete(tell);
}

export function tellSessionLost(loss: Loss) {
  for (const tell of tellers) tell(loss);
}

export async function clearLockPrefs(userId: string): Promise<void> {
  await deviceKeys
    .lockPrefs(userId)
    .remove()
    .catch(() => {});
}
