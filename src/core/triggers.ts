import { isAuthSessionMissingError } from '@supabase/supabase-js';
import { AppState } from 'react-native';

import { onReturn } from './app-return';
import { supabase } from './backend';
import { onNewDay } from './present-day';
import { fetchPulseRows, type PulseRow } from './pulse';
import { onReconnected } from './reconnected';
import { deviceKeys } from './storage';

const PULSE_DEBOUNCE_MS = 1_200;
export const REJOIN_AFTER_MS = 5_000;
/** How often it asks where a proxy lets no live connection through. */
export const ASK_EVERY_MS = 20_000;
const RESUME_STALE_MS = 60_000;
const SESSION_CHECK_INTERVAL_MS = 120_000;
const SESSION_CHECK_MIN_GAP_MS = 15_000;

/** The rows that tell of changes: the household's and the person's own. */
export function pulseFilter(familyId: string | null | undefined, userId: string): string {
  return familyId ? `id=in.(${familyId},${userId})` : `id=eq.${userId}`;
}

/** Ends a session that the backend no longer knows, or whose account or copy on the device is gone. Never rejects. */
export async function confirmSession(): Promise<void> {
  try {
    const { error } = await supabase.auth.getUser();
    const isDeleted = error?.code === 'user_not_found';
    if (isDeleted) await deviceKeys.signedOut.write('deleted').catch(() => {});
    // The client does only the first by itself.
    if (isAuthSessionMissingError(error) || isDeleted) await supabase.auth.signOut({ scope: 'local' });
  } catch {
    // The next check asks again.
  }
}

/** Has the backend confirm the session now and then. */
export function watchSession(): () => void {
  let last = Date.now();
  const check = () => {
    const now = Date.now();
    if (now - last < SESSION_CHECK_MIN_GAP_MS) return;
    last = now;
    void confirmSession();
  };
  const stopListening = onReturn(check);
  const timer = setInterval(() => {
    if (AppState.currentState === 'active') check();
  }, SESSION_CHECK_INTERVAL_MS);
  return () => {
    stopListening();
    clearInterval(timer);
  };
}

// A channel of the same name can be joined only after the former one has left.
let left: Promise<unknown> = Promise.resolve();

/** What a look is for. */
export type Told = {
  /** The person is back at figures a minute old, or the connection is. */
  returned: boolean;
  /** The counts that the backend told of; null when others may have changed unheard. */
  rows: readonly PulseRow[] | null;
};

/**
 * Looks soon after the backend tells of a change, when a new day has begun, and on a return to figures a minute old or of
 * the connection.
 */
export function watchLedger(
  familyId: string | null | undefined,
  userId: string,
  look: (told: Told) => void,
  loadEnd: () => number | null,
): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let rejoinTimer: ReturnType<typeof setTimeout> | undefined;
  let watching = true;
  /** Until the channel fails; it may take a while to be joined. */
  let isTold = true;
  const nothing: Told = { returned: false, rows: [] };
  let told = nothing;
  const lookSoon = (row?: PulseRow) => {
    clearTimeout(timer);
    if (!watching) return;
    told = { ...told, rows: row && told.rows ? [...told.rows, row] : null };
    timer = setTimeout(() => {
      look(told);
      told = nothing;
    }, PULSE_DEBOUNCE_MS);
  };

  async function join() {
    // A session that ran out while the app slept is renewed here; a channel joined without one would tell nothing.
    const { data } = await supabase.auth.getSession().catch(() => ({ data: { session: null } }));
    if (data.session) await supabase.realtime.setAuth();
    if (!watching) return null;
    if (!data.session) {
      joinLater();
      return null;
    }
    return (
      supabase
        .channel(`ledger-pulse-${userId}`)
        .on<PulseRow>(
          'postgres_changes',
          { event: '*', schema: 'public', table: 'ledger_pulse', filter: pulseFilter(familyId, userId) },
          ({ new: row }) => lookSoon('entries' in row ? row : undefined),
        )
        // Changes are told only from this message on, some seconds after the channel was joined.
        .on('system', {}, ({ extension, status }) => {
          if (extension !== 'postgres_changes') return;
          isTold = status === 'ok';
          if (isTold) lookSoon();
        })
        .subscribe((status) => {
          if (status !== 'SUBSCRIBED') isTold = false;
          // After a lost connection the client joins again by itself, but not when the backend ended the channel.
          if (status === 'CLOSED') joinLater();
        })
    );
  }

  function joinLater() {
    clearTimeout(rejoinTimer);
    if (watching) rejoinTimer = setTimeout(() => (joined = joined.then(join)), REJOIN_AFTER_MS);
  }

  async function ask() {
    if (isTold || AppState.currentState !== 'active') return;
    for (const row of (await fetchPulseRows()) ?? []) lookSoon(row);
  }

  const asking = setInterval(() => void ask(), ASK_EVERY_MS);
  let joined = left.then(join);
  const lookAtAll = () => {
    told = { ...told, returned: true };
    lookSoon();
  };
  const stopListening = onReturn(() => {
    const read = loadEnd();
    if (read !== null && Date.now() - read >= RESUME_STALE_MS) lookAtAll();
  });
  const stopCounting = onNewDay(() => lookSoon()); // What lay ahead yesterday counts from today on.
  const stopAwaiting = onReconnected(lookAtAll); // What could not be read is read now, also what only one screen shows.

  return () => {
    watching = false;
    stopCounting();
    stopAwaiting();
    clearTimeout(timer);
    clearTimeout(rejoinTimer);
    clearInterval(asking);
    stopListening();
    left = joined.then((channel) => channel && supabase.removeChannel(channel)).catch(() => {});
  };
}
