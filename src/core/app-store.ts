/*
 * Holds the state of the app in one variable and changes it only by passing events to step. Each
 * dispatch stores the next state, tells the listeners and then performs the effects that step
 * returned, which may dispatch again. Operations that wait for an answer first keep the state or a
 * number from it as a mark, and send it along with the answer, so that step can drop what was
 * meant for a former person. Screens get the state through a view that joins it with the
 * operations.
 */
import type { Session } from '@supabase/supabase-js';

import { currentLanguage, t } from '@/i18n/text';

import { type AppEffect, type AppEvent, mayLoad, START, step, userIdOf } from './app-transitions';
import { type AppOperations, type AppValue, createAppView } from './app-value';
import { renewPhotos } from './avatar-links';
import { leaveSession, storedSession, supabase } from './backend';
import { fetchConsentRows, hasRequiredConsent } from './consent';
import { demoHousehold } from './demo-source';
import { clearLockPrefs, forgetPerson, tellSessionLost } from './departure';
import { sendAllocations, sendFamily, sendGoal, sendGoalArchived } from './goal-writes';
import { type Household, withAllocations, withMovedGoal, withoutGoal, withSavedGoal } from './household';
import { readHousehold } from './household-load';
import { purgeLegacyQuickLogin } from './legacy-login';
import { createListeners } from './listeners';
import { onLostWrite } from './lost-writes';
import { type BackendError, failed, type Outcome, succeeded } from './outcome';
import { fetchPulseRows, type Pulse, pulseOf } from './pulse';
import { abortAllRequests } from './requests';
import { resetTo } from './routes';
import { coalesceRefresh } from './runs';
import { POLICY_VERSION } from './settings';
import { deviceKeys } from './storage';
import { deleteRow } from './table-writes';
import { today } from './today';
import { confirmSession, type Told } from './triggers';
import { nameBaseCurrency } from './write-keys';

/** The app state with its operations; the provider makes one and shows it to the screens. */
export type AppStore = {
  subscribe: (listener: () => void) => () => void;
  value: () => AppValue;
  /** When the last load ended, in milliseconds. */
  loadEnd: () => number | null;
  /**
   * After the backend told of a change: reads the household anew if it was the household that changed, and in any case
   * when the person has returned to old figures.
   */
  followChange: (told: Told) => Promise<void>;
  /** Reads the stored session and follows it until the returned function is called. */
  start: () => () => void;
};

/**
 * A failure is returned rather than thrown, because step treats the two cases differently: no
 * session without an error means that it is over, while with an error it may still come back.
 */
async function readStoredSession(): Promise<{ session: Session | null; error: BackendError | null }> {
  try {
    return { session: await storedSession(), error: null };
  } catch (error) {
    return { session: null, error: { message: error instanceof Error ? error.message : String(error) } };
  }
}

export function createAppStore(): AppStore {
  // Replaced as a whole and never changed in place; the marks depend on that, since they are
  // earlier values of this variable. After an await it may hold another person's state.
  let state = START;
  // True from the start of signOut until its last event, so that the loss of a session which the
  // person asked for is not announced as unexpected.
  let signingOut = false;
  const { subscribe, notify } = createListeners();

  function dispatch(event: AppEvent) {
    const { state: next, effects } = step(state, event);
    state = next;
    // Named before the listeners run, so that whatever they start already finds the currency of
    // the household now held.
    nameBaseCurrency(state.household.family?.base_currency);
    notify();
    for (const effect of effects) perform(effect);
  }

  function perform(effect: AppEffect) {
    switch (effect.type) {
      case 'forget':
        // Whatever is still being read was asked for the former person.
        abortAllRequests();
        if (effect.userId) void clearLockPrefs(effect.userId);
        // The new state is already in place here. A session in it means that the account was
        // switched, not lost, and nothing needs to be told.
        if (effect.userId && !state.session && !signingOut) void tellLostSession();
        return forgetPerson();
      case 'welcome':
        return resetTo('/(auth)/waiting');
      case 'readConsent':
        // A session exists again, so the note on how the last one ended no longer holds. If it
        // cannot be removed, the consent is read all the same.
        void deviceKeys.signedOut.remove().catch(() => {});
        return void refreshConsent();
      case 'refresh':
        return void refresh({ quiet: effect.quiet });
    }
  }

  const runLoad = coalesceRefresh(async (quiet) => {
    if (!mayLoad(state)) return;
    // Taken before loadStarted, so it shows the state that the request was made for.
    const mark = state;
    dispatch({ type: 'loadStarted', quiet });
    // A rejected read becomes a failed outcome; without that, loadEnded would never be dispatched
    // and the load would seem to run for ever.
    const outcome = await readHousehold(today()).catch((error: unknown) =>
      failed({ message: String(error) }),
    );
    dispatch({ type: 'loadEnded', mark, at: Date.now(), outcome });
    // Compares the state after the load with the one before it: photos going from 'one' to
    // 'another' renew the links, an equal value leaves them alone.
    if (state.photos !== mark.photos) renewPhotos();
    // People may always read their own household, unless their session is over or their account is gone.
    if (outcome.error ? outcome.error.code === '42501' : !outcome.data.household.family)
      await confirmSession();
  });

  async function refresh(options?: { quiet?: boolean }) {
    // Until an answer has come nobody knows whether the person has agreed.
    if (state.consentFailed && state.consentOk === null) void refreshConsent();
    if (mayLoad(state)) await runLoad(options);
  }

  /** The present pulse, which is read only when what was told does not say it. */
  async function presentPulse(told: Told['rows']): Promise<Pulse | null> {
    const held = state.pulse?.rows;
    // Rows are joined by id and the later one wins: a held row with 1 entry, then told rows with 2
    // and 3, leave the one with 3. Without held rows there is nothing to complete, so all are
    // fetched.
    const rows =
      told && held
        ? [...new Map([...held, ...told].map((row) => [row.id, row])).values()]
        : await fetchPulseRows();
    return rows && pulseOf(rows);
  }

  async function followChange({ returned, rows }: Told) {
    // Kept before the pulse is awaited, as the person may change while it is being fetched.
    const mark = state;
    if (userIdOf(state)) dispatch({ type: 'changeTold', mark, pulse: await presentPulse(rows) });
    // The state is looked at afresh: a load that is running by now, perhaps caused by the event
    // above, makes a second one needless.
    if (returned && !state.loadRunning) await refresh({ quiet: true });
  }

  async function refreshConsent() {
    if (!state.session) return state.consentOk;
    dispatch({ type: 'consentAsked' });
    // Read after consentAsked, which gives this request its number. An answer whose number has
    // been overtaken can then be ignored.
    const read = state.consentReads;
    const { data, error } = await fetchConsentRows();
    // A failed read stays a failure and is not taken for a refusal.
    const outcome = error ? { data, error } : succeeded(hasRequiredConsent(data, POLICY_VERSION));
    dispatch({ type: 'consentAnswered', read, outcome });
    return state.consentOk;
  }

  // Ends the session on the device first and tells the server last, so the screens need not wait
  // for the network. The returned promise does wait for the server's answer.
  async function signOut({ everywhere = false, idle = false } = {}) {
    const { generation, demo } = state;
    const userId = userIdOf(state);
    signingOut = true;
    if (userId && !demo) {
      await clearLockPrefs(userId);
      // Written before the session ends, because tellLostSession in another window reads this note
      // to learn that the person left by choice or through idleness.
      await deviceKeys.signedOut.write(idle ? 'idle' : 'chosen').catch(() => {});
    }
    const tellServer = await leaveSession();
    // With neither a person nor a demo to leave, the waiting screen is opened from here, unless
    // the generation has moved on meanwhile.
    if (!userId && !demo && state.generation === generation) resetTo('/(auth)/waiting');
    dispatch({ type: 'signOutEnded', generation });
    // Lowered only after signOutEnded, whose forget effect still reads it.
    signingOut = false;
    return tellServer(everywhere ? 'global' : 'local');
  }

  /** Not when the person signed out in another window. */
  async function tellLostSession() {
    const ended = await deviceKeys.signedOut.read();
    if (ended === null || ended === 'deleted') tellSessionLost(ended ?? 'expired');
  }

  /** Sends a write and shows its result in the lists held. */
  async function writeGoal<T>(
    send: () => Promise<Outcome<T>>,
    change: (household: Household, answer: T) => Household,
  ): Promise<Outcome<T>> {
    const mark = state;
    const answer = await send();
    if (answer.error) return answer;
    // The change is handed over as a function, not as a finished household, so it can be applied
    // to the lists held by now and again to those that a running load brings.
    dispatch({ type: 'goalWritten', mark, change: (household) => change(household, answer.data) });
    return answer;
  }

  /** The same for a write whose answer nobody needs. */
  async function orderGoal<T>(...write: Parameters<typeof writeGoal<T>>): Promise<Outcome> {
    const { error } = await writeGoal(...write);
    return error ? failed(error) : succeeded();
  }

  const operations: AppOperations = {
    refresh,
    refreshConsent,
    signOut,
    startDemo: () => dispatch({ type: 'demoStarted', household: demoHousehold() }),
    exitDemo: () => dispatch({ type: 'demoLeft' }),
    clearError: () => dispatch({ type: 'errorCleared' }),
    requestRightsData: () => dispatch({ type: 'rightsDataRequested' }),
    toggleBalances: () => dispatch({ type: 'balancesToggled' }),

    async createFamily(name, myName, baseCurrency = 'VND') {
      const answer = await sendFamily(name, myName, baseCurrency);
      if (!answer.error) await refresh();
      return answer;
    },

    async saveGoal(input) {
      const { family } = state.household;
      if (!family) return failed({ message: t('errors.noFamily') });
      const answer = await writeGoal(
        () => sendGoal(family.id, input),
        (household, saved) => (saved.goal ? withSavedGoal(household, saved.goal, saved.plan) : household),
      );
      if (answer.error) return answer;
      // The server may accept the write and yet return no goal. The lists then stay as they are
      // and the caller gets a failure.
      const { goal } = answer.data;
      return goal ? succeeded(goal) : failed({ message: t('errors.saveGoalFailed') });
    },

    setGoalAllocations: (goalId, items) =>
      orderGoal(
        () => sendAllocations(goalId, items),
        (household, rows) => withAllocations(household, goalId, rows),
      ),

    setGoalArchived: (goalId, archived) =>
      orderGoal(
        () => sendGoalArchived(goalId, archived),
        (household, goal) => withMovedGoal(household, goal, archived),
      ),

    deleteGoal: (goalId) =>
      orderGoal(
        () => deleteRow('goals', goalId),
        (household) => withoutGoal(household, goalId),
      ),
  };

  const view = createAppView(operations);

  return {
    subscribe,
    value: () => view(state, currentLanguage()),
    loadEnd: () => state.loadEnd,
    followChange,
    start() {
      // Subscribed before the stored session is read, so that no report in between is missed. The
      // same session may arrive by both ways, which step has to bear.
      const { subscription } = supabase.auth.onAuthStateChange((kind, session) =>
        dispatch({ type: 'sessionReported', kind, session }),
      ).data;
      void readStoredSession().then((stored) => dispatch({ type: 'storedSessionRead', ...stored }));
      void purgeLegacyQuickLogin();
      const stopRereading = onLostWrite(() => void refresh({ quiet: true }));
      return () => {
        subscription.unsubscribe();
        stopRereading();
      };
    },
  };
}
