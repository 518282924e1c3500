import type { AuthChangeEvent, Session } from '@supabase/supabase-js';

import { claimsOf } from './access-token';
import { type Household, keepUnchanged, NO_HOUSEHOLD } from './household';
import type { LoadedHousehold } from './household-load';
import type { BackendError, Outcome } from './outcome';
import type { Pulse } from './pulse';

type Change = (household: Household) => Household;

/** Who is signed in, whether their household may be loaded, and what has been loaded. */
export type AppState = {
  session: Session | null;
  /** The stored session has not been read yet. */
  loading: boolean;
  demo: boolean;
  /** Grows whenever the person or the demo changes; answers asked for before that are dropped. */
  generation: number;

  consentOk: boolean | null;
  consentFailed: boolean;
  /** A screen was opened that serves people who have not agreed. */
  rightsData: boolean;
  /** Only the answer to the latest consent read counts. */
  consentReads: number;

  loadRunning: boolean;
  /** That load shows. */
  busy: boolean;
  /** For whom and when the last load ended, well or not. */
  loadedFor: string | null;
  loadEnd: number | null;
  loadError: BackendError | null;
  goalsError: BackendError | null;
  /** The goals with their plans and shares have been read; a later failure leaves them as they are. */
  goalsKnown: boolean;
  wealthVersion: number;
  /** The latest changes heard of, and those that everything shown follows. */
  pulse: Pulse | null;
  followed: Pulse | null;
  /** Of the last load, see there. */
  photos: string | null;
  /** What finished goal writes have changed in the lists. */
  goalChanges: readonly Change[];
  household: Household;
  /** A load has shown what the person has, be it no household at all. */
  householdKnown: boolean;

  hideBalances: boolean;
};

/** Nothing has been read for the person yet. */
const UNREAD = {
  busy: false,
  loadedFor: null,
  loadEnd: null,
  loadError: null,
  goalsError: null,
  goalsKnown: false,
  pulse: null,
  followed: null,
  photos: null,
  goalChanges: [],
  household: NO_HOUSEHOLD,
  householdKnown: false,
} satisfies Partial<AppState>;

export const START: AppState = {
  ...UNREAD,
  session: null,
  loading: true,
  demo: false,
  generation: 0,
  consentOk: null,
  consentFailed: false,
  rightsData: false,
  consentReads: 0,
  loadRunning: false,
  wealthVersion: 0,
  hideBalances: false,
};

/** What a load or goal write notes when it starts. */
type Mark = Pick<AppState, 'generation' | 'goalChanges' | 'pulse'>;

export type AppEvent =
  | { type: 'storedSessionRead'; session: Session | null; error: BackendError | null }
  | { type: 'sessionReported'; kind: AuthChangeEvent; session: Session | null }
  | { type: 'signOutEnded'; generation: number }
  | { type: 'consentAsked' }
  | { type: 'consentAnswered'; read: number; outcome: Outcome<boolean> }
  | { type: 'rightsDataRequested' }
  /** The backend told of a change, and then gave this pulse. */
  | { type: 'changeTold'; mark: Mark; pulse: Pulse | null }
  | { type: 'loadStarted'; quiet: boolean }
  | { type: 'loadEnded'; mark: Mark; at: number; outcome: Outcome<LoadedHousehold> }
  | { type: 'goalWritten'; mark: Mark; change: Change }
  | { type: 'demoStarted'; household: Household }
  | { type: 'demoLeft' }
  | { type: 'errorCleared' }
  | { type: 'balancesToggled' };

type LoadEnded = Extract<AppEvent, { type: 'loadEnded' }>;

export type AppEffect =
  /** Drop everything held of that person (none after the demo) outside this state. */
  | { type: 'forget'; userId: string | null }
  | { type: 'readConsent' }
  | { type: 'refresh'; quiet: boolean }
  | { type: 'welcome' };

export const userIdOf = (state: AppState) => state.session?.user.id ?? null;

export function consentHolds({ consentOk, consentFailed, rightsData }: AppState): boolean {
  return consentOk === true || (consentOk === null && consentFailed) || rightsData;
}

export const mayLoad = (state: AppState) => state.session !== null && !state.demo && consentHolds(state);

/** Keeps the session object where nothing changed for the app, so that nothing is read again for it. */
function nextSessionState(
  current: Session | null,
  next: Session | null,
  kind: AuthChangeEvent,
): Session | null {
  if (!current || current.user.id !== next?.user.id) return next;
  // The client reports the same session once more at the start and when another browser tab opens.
  const repeated = signInOf(current) === signInOf(next) && kind !== 'USER_UPDATED';
  return repeated || kind === 'TOKEN_REFRESHED' ? current : next;
}

/** Stays the same when the token is renewed. */
const signInOf = ({ access_token }: Session) => claimsOf(access_token).session_id ?? access_token;

function withoutHousehold(state: AppState): AppState {
  return { ...state, ...UNREAD, generation: state.generation + 1 };
}

function withSession(state: AppState, session: Session | null): AppState {
  if (session === state.session) return state;
  const demo = state.demo && !session;
  if (session?.user.id === state.session?.user.id && demo === state.demo) return { ...state, session };
  return {
    ...(demo ? state : withoutHousehold(state)),
    session,
    demo,
    consentOk: null,
    consentFailed: false,
    rightsData: false,
    consentReads: state.consentReads + 1,
  };
}

function withLoadEnded(state: AppState, { mark, at, outcome }: LoadEnded): AppState {
  const ended = { ...state, loadRunning: false, busy: false };
  if (mark.generation !== state.generation) return ended;
  const stamped = { ...ended, loadedFor: userIdOf(state), loadEnd: at };
  // After a failure nobody is known to have no household: they may just have made one.
  const householdKnown = state.householdKnown && state.household.family !== null;
  if (outcome.error) return { ...stamped, householdKnown, loadError: outcome.error };
  const { household, goalsError, pulse, photos } = outcome.data;
  const sameFamily = state.household.family?.id === household.family?.id;
  const { goals, archivedGoals, retirementPlans, goalAllocations } = sameFamily
    ? state.household
    : NO_HOUSEHOLD;
  const read: Household = {
    ...household,
    goals: household.goals ?? goals,
    archivedGoals: household.archivedGoals ?? archivedGoals,
    retirementPlans: household.retirementPlans ?? retirementPlans,
    goalAllocations: household.goalAllocations ?? goalAllocations,
  };
  // Goals may have been read before a write that ended meanwhile; another run follows.
  const changes = state.goalChanges.slice(mark.goalChanges.length);
  return {
    ...stamped,
    loadError: null,
    goalsError,
    goalsKnown: goalsError === null || (sameFamily && state.goalsKnown),
    wealthVersion: state.wealthVersion + 1,
    // What was told meanwhile may be newer.
    pulse: hasHeardSince(mark, state) ? state.pulse : pulse,
    followed: pulse,
    photos,
    household: keepUnchanged(
      state.household,
      changes.reduce((changed, change) => change(changed), read),
    ),
    householdKnown: true,
  };
}

const hasHeardSince = (mark: Mark, state: AppState) => mark.pulse !== state.pulse;

/** What is shown of the household may lack a change that was heard of. */
function isBehind({ pulse, followed, loadError, goalsError }: AppState): boolean {
  return !pulse || pulse.wealth !== followed?.wealth || loadError !== null || goalsError !== null;
}

/** A change of spending leaves the household as it is, but what stands beside the entries shows on many screens. */
function withChangeTold(before: AppState, pulse: Pulse | null): AppState {
  const state = { ...before, pulse };
  if (isBehind(state)) return state;
  const haveListsMoved = pulse?.lists !== state.followed?.lists;
  return { ...state, followed: pulse, wealthVersion: state.wealthVersion + (haveListsMoved ? 1 : 0) };
}

function apply(state: AppState, event: AppEvent): AppState {
  switch (event.type) {
    case 'storedSessionRead':
      // A session reported while the stored one was read is the newer one.
      return {
        ...withSession(state, state.session ?? event.session),
        loading: false,
        loadError: event.error ?? state.loadError,
      };
    case 'sessionReported':
      return withSession(state, nextSessionState(state.session, event.session, event.kind));
    case 'signOutEnded': {
      // The client has reported it by now, and somebody may have signed in since, be it the same person.
      if (event.generation !== state.generation) return state;
      const signedOut = withSession(state, null);
      return signedOut.demo ? apply(signedOut, { type: 'demoLeft' }) : signedOut;
    }
    case 'consentAsked':
      return { ...state, consentReads: state.consentReads + 1 };
    case 'consentAnswered':
      if (event.read !== state.consentReads) return state;
      return event.outcome.error
        ? { ...state, consentFailed: true }
        : { ...state, consentFailed: false, consentOk: event.outcome.data };
    case 'rightsDataRequested':
      return { ...state, rightsData: true };
    case 'changeTold':
      return event.mark.generation === state.generation ? withChangeTold(state, event.pulse) : state;
    case 'loadStarted':
      // What a quiet load finds is not known yet: until then people go on reading why the last one failed.
      return {
        ...state,
        loadRunning: true,
        busy: !event.quiet,
        loadError: event.quiet ? state.loadError : null,
      };
    case 'loadEnded':
      return withLoadEnded(state, event);
    case 'goalWritten':
      if (event.mark.generation !== state.generation) return state;
      return {
        ...state,
        household: event.change(state.household),
        goalChanges: [...state.goalChanges, event.change],
      };
    case 'demoStarted':
      return {
        ...withoutHousehold(state),
        demo: true,
        household: event.household,
        householdKnown: true,
        goalsKnown: true,
      };
    case 'demoLeft':
      return { ...withoutHousehold(state), demo: false };
    case 'errorCleared':
      return { ...state, loadError: null };
    case 'balancesToggled':
      return { ...state, hideBalances: !state.hideBalances };
  }
}

/** What has to happen follows from what changed, whichever event changed it. */
function effectsOf(before: AppState, after: AppState): AppEffect[] {
  const effects: AppEffect[] = [];
  const formerPerson = userIdOf(before) === userIdOf(after) ? null : userIdOf(before);
  const demoEnded = before.demo && !after.demo;
  const newSession = after.session !== before.session && after.session !== null;
  if (formerPerson || demoEnded) effects.push({ type: 'forget', userId: formerPerson });
  if ((formerPerson || demoEnded) && !after.session && !after.demo) effects.push({ type: 'welcome' });
  if (newSession) effects.push({ type: 'readConsent' });
  if (mayLoad(after) && (newSession || !mayLoad(before))) effects.push({ type: 'refresh', quiet: false });
  if (after.loadRunning && after.goalChanges.length > before.goalChanges.length)
    effects.push({ type: 'refresh', quiet: true });
  return effects;
}

/** A load on its way may hold what was told just now: whether it does shows once it has ended. */
function isReadingDue(before: AppState, event: AppEvent): boolean {
  if (event.type !== 'changeTold' && event.type !== 'loadEnded') return false;
  if (event.mark.generation !== before.generation) return false;
  return event.type === 'changeTold'
    ? !before.loadRunning || !event.pulse
    : hasHeardSince(event.mark, before);
}

export function step(state: AppState, event: AppEvent): { state: AppState; effects: AppEffect[] } {
  const next = apply(state, event);
  const effects = effectsOf(state, next);
  if (isReadingDue(state, event) && isBehind(next)) effects.push({ type: 'refresh', quiet: true });
  // A session that was ended while the app was closed has not been seen here, but what it left on the device is there.
  // The client may have reported its end before anybody listened.
  const nobodyFound =
    (event.type === 'sessionReported' && event.kind === 'SIGNED_OUT') ||
    (event.type === 'storedSessionRead' && !event.error);
  if (nobodyFound && !state.session && !next.session) effects.unshift({ type: 'forget', userId: null });
  return { state: next, effects };
}
