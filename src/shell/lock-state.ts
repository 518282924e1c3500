import { claimsOf } from '@/core/access-token';
import type { BioCapability } from '@/core/biometric-kinds';
import type { LockPrefs } from '@/core/storage';

// When the app is locked, and when its content is hidden. Times are in milliseconds.

export type LockState = {
  /** Null when signed out and in the demo. */
  userId: string | null;
  /** Names one sign-in for as long as it lasts. */
  sessionId: string | null;
  /** Whose session the start found; undefined until it has been read. */
  bootUser: string | null | undefined;
  capability: BioCapability | null;
  /** As stored for this person; null until read. */
  stored: LockPrefs | null;
  /** Whether the app opens locked for this person has been settled. */
  decided: boolean;
  locked: boolean;
  /** Hidden while the app is away. */
  awayCover: boolean;
  prompting: boolean;
  promptEndedAt: number | null;
  backgroundAt: number | null;
};

export const LOCK_START: LockState = {
  userId: null,
  sessionId: null,
  bootUser: undefined,
  capability: null,
  stored: null,
  decided: false,
  locked: false,
  awayCover: false,
  prompting: false,
  promptEndedAt: null,
  backgroundAt: null,
};

export type LockEvent =
  | { type: 'personKnown'; userId: string | null; sessionId: string | null; restoring: boolean }
  | { type: 'capabilityRead'; capability: BioCapability }
  | { type: 'prefsKnown'; userId: string; prefs: LockPrefs }
  | { type: 'promptStarted' }
  | { type: 'promptEnded'; at: number }
  | { type: 'appMoved'; to: string; at: number }
  | { type: 'unlocked' };

/** The device's own prompt sends the app away and back; moves this soon after it are not the person's. */
const QUIET_MS = 1_500;

/** Names the sign-in that an access token belongs to. */
export function sessionIdOf(accessToken: string | undefined): string | null {
  const { session_id: id } = claimsOf(accessToken);
  return typeof id === 'string' && id ? id : null;
}

/**
 * The preferences as they hold for this sign-in: the lock is on only in the one that turned it on. `adopt` tells that
 * they were stored without naming one and are now to be stored with the restored session's.
 */
export function effectiveLockPrefs(state: LockState): { prefs: LockPrefs | null; adopt: boolean } {
  const { stored, sessionId, userId, bootUser } = state;
  if (!stored || bootUser === undefined) return { prefs: null, adopt: false };
  const adopt = stored.enabled && !stored.sessionId && sessionId !== null && userId === bootUser;
  if (adopt) return { prefs: { ...stored, sessionId }, adopt };
  const enabled = stored.enabled && sessionId !== null && stored.sessionId === sessionId;
  return { prefs: enabled === stored.enabled ? stored : { ...stored, enabled }, adopt };
}

/** The delay after which the app locks; null while it never does. */
function lockDelay(state: LockState): number | null {
  const { prefs } = effectiveLockPrefs(state);
  return prefs?.enabled && state.capability?.secured ? prefs.lockAfterMs : null;
}

/** Whether the content must be hidden. */
export function lockCovering({ userId, decided, locked, awayCover }: LockState): boolean {
  return userId !== null && (locked || awayCover || !decided);
}

function withMove(state: LockState, to: string, at: number): LockState {
  const { userId, promptEndedAt, backgroundAt } = state;
  if (state.prompting) return state;
  const quiet = promptEndedAt !== null && at >= promptEndedAt && at < promptEndedAt + QUIET_MS;
  const delay = lockDelay(state);
  // What is on the screen now is what a return shows first, before the app hears of it.
  if (to === 'background')
    return {
      ...state,
      backgroundAt: userId === null ? null : at,
      awayCover: state.awayCover || (delay !== null && !quiet),
    };
  // Told by iOS alone, whose app switcher shows it, too.
  if (to === 'inactive') return { ...state, awayCover: state.awayCover || delay !== null };
  if (to !== 'active') return state;
  // A clock that went back says nothing about the time away.
  const longAway =
    delay !== null && backgroundAt !== null && (at < backgroundAt || at - backgroundAt >= delay);
  return { ...state, awayCover: false, backgroundAt: null, locked: state.locked || (longAway && !quiet) };
}

function apply(state: LockState, event: LockEvent): LockState {
  switch (event.type) {
    case 'personKnown': {
      const { userId, sessionId, restoring } = event;
      const bootUser = state.bootUser === undefined && !restoring ? userId : state.bootUser;
      const known = { ...state, userId, sessionId, bootUser };
      if (userId === state.userId) return known;
      return { ...known, stored: null, decided: false, locked: false, awayCover: false, backgroundAt: null };
    }
    case 'capabilityRead':
      return { ...state, capability: event.capability };
    case 'prefsKnown':
      return event.userId === state.userId ? { ...state, stored: event.prefs } : state;
    case 'promptStarted':
      return { ...state, prompting: true };
    case 'promptEnded':
      return { ...state, prompting: false, promptEndedAt: event.at };
    case 'appMoved':
      return withMove(state, event.to, event.at);
    case 'unlocked':
      return { ...state, locked: false };
  }
}

/**
 * Locks once for each person who becomes known, also for one whose session comes back only with the connection. A new
 * sign-in stays open: the lock was turned on in another.
 */
function withDecision(state: LockState): LockState {
  const { userId, bootUser, capability, stored, decided } = state;
  if (decided || userId === null || bootUser === undefined || !capability) return state;
  if (capability.secured && !stored) return state;
  return { ...state, decided: true, locked: lockDelay(state) !== null };
}

export function lockStep(state: LockState, event: LockEvent): LockState {
  return withDecision(apply(state, event));
}
