/*
 * Plays events through step without a store, a network or a clock. The story helper keeps the
 * current state and collects the effects, which are never performed: a test plays by hand the
 * events that would follow from them. Answers can thus come late, twice or after a change of
 * person, as the test likes. Most tests follow one such course; the last one mixes events by
 * chance and checks after each turn whose data is shown. The functions that change goals in a
 * household are also tested on their own.
 */
import type { Session } from '@supabase/supabase-js';

import {
  type AppEffect,
  type AppEvent,
  type AppState,
  mayLoad,
  START,
  step,
  userIdOf,
} from './app-transitions';
import { type Household, NO_HOUSEHOLD, withMovedGoal, withoutGoal, withSavedGoal } from './household';
import { failed, succeeded } from './outcome';
import type { Pulse } from './pulse';
import type { Asset, Family, Goal } from './records';

/**
 * The same id with another token stands for the same person after a renewal: sessionOf('ann')
 * carries ann-1, sessionOf('ann', 'ann-2') the next one.
 */
const sessionOf = (id: string, token = `${id}-1`) => ({ access_token: token, user: { id } }) as Session;
const familyOf = (id: string) => ({ id, base_currency: 'EUR' }) as Family;
const assetOf = (id: string, current_value = 1) => ({ id, current_value }) as Asset;
const goalOf = (id: string, name = id, type = 'SaveUp') => ({ id, name, type }) as Goal;

/**
 * The owner's name stands before the hyphen in each id, as in ann-cash. The random test at the end
 * relies on this to see whose rows are shown.
 */
const wealthOf = (id: string, more: Partial<Household> = {}): Household => ({
  ...NO_HOUSEHOLD,
  family: familyOf(id),
  assets: [assetOf(`${id}-cash`)],
  goals: [goalOf(`${id}-goal`)],
  ...more,
});

/** Plays events one after another and keeps what they caused. */
function story(from: AppState = START) {
  let state = from;
  const effects: AppEffect[] = [];
  // Step returns a new state and leaves the old one as it was, so a test can keep app.state as a
  // mark and play on.
  const play = (event: AppEvent) => {
    const result = step(state, event);
    state = result.state;
    effects.push(...result.effects);
  };
  const told = {
    // A getter, so that app.state is the state of the moment; a plain property would stay at the
    // one the story began with.
    get state() {
      return state;
    },
    /** What happened since the last look. */
    effects: () => effects.splice(0),
    play,
    report: (
      kind: 'SIGNED_IN' | 'SIGNED_OUT' | 'TOKEN_REFRESHED' | 'USER_UPDATED',
      session: Session | null,
    ) => play({ type: 'sessionReported', kind, session }),
    agree(consentOk = true) {
      play({ type: 'consentAsked' });
      // The number is read after consentAsked has been played; taken earlier, it would belong to
      // the previous read and the answer would not count.
      play({ type: 'consentAnswered', read: state.consentReads, outcome: succeeded(consentOk) });
    },
    /** Starts a load; the returned function ends it. `pulse` says which changes its answer holds. */
    load(quiet = false, pulse: Pulse | null = null) {
      // Taken before loadStarted, in the same order as in the store.
      const mark = state;
      play({ type: 'loadStarted', quiet });
      return (household: Household | { code: string; message: string }, at = 1000) =>
        play({
          type: 'loadEnded',
          mark,
          at,
          outcome:
            'message' in household
              ? failed(household)
              : succeeded({ household, goalsError: null, pulse, photos: null }),
        });
    },
    // Leaves a person with consent and a loaded household. The effects on the way are thrown away,
    // so the next look shows only what the test itself causes.
    signIn(id: string) {
      told.report('SIGNED_IN', sessionOf(id));
      told.agree();
      told.load()(wealthOf(id));
      effects.splice(0);
    },
  };
  return told;
}

const refresh = (quiet: boolean): AppEffect => ({ type: 'refresh', quiet });
const forget = (userId: string | null): AppEffect => ({ type: 'forget', userId });

test('a start with a stored session: consent first, then the household', () => {
  const app = story();
  app.play({ type: 'storedSessionRead', session: sessionOf('ann'), error: null });
  expect(app.state.loading).toBe(false);
  expect(app.effects()).toEqual([{ type: 'readConsent' }]);
  // The client reports the stored session once more.
  app.report('SIGNED_IN', sessionOf('ann'));
  // The second report names the same person with the same token, so the consent is not asked for
  // twice.
  expect(app.effects()).toEqual([]);
  app.agree();
  expect(app.effects()).toEqual([refresh(false)]);
  app.load()(wealthOf('ann'), 5000);
  expect(app.state).toMatchObject({ loadedFor: 'ann', loadEnd: 5000, wealthVersion: 1, busy: false });
});

test('without consent nothing loads until a rights screen asks for it', () => {
  const app = story();
  app.report('SIGNED_IN', sessionOf('ann'));
  app.agree(false);
  // Only the sign-in has caused something; the refusal itself adds no load.
  expect(app.effects()).toEqual([{ type: 'readConsent' }]);
  app.play({ type: 'rightsDataRequested' });
  expect(app.effects()).toEqual([refresh(false)]);
});

test('a first consent read that fails lets the household load; a later one changes nothing', () => {
  const app = story();
  const fail = () => {
    app.play({ type: 'consentAsked' });
    app.play({ type: 'consentAnswered', read: app.state.consentReads, outcome: failed({ message: '' }) });
  };
  app.report('SIGNED_IN', sessionOf('ann'));
  // Nothing is known yet, so a failure must not lock the person out of the household.
  fail();
  expect(app.effects()).toContainEqual(refresh(false));
  app.agree(false);
  // Here an answer is already held, and the failed read leaves the refusal in force.
  fail();
  expect(app.state.consentOk).toBe(false);
});

test('signing out during a load leaves nothing behind, whenever the answers come', () => {
  const app = story();
  app.signIn('ann');
  const endLoad = app.load();
  // Stands for what signOut notes before it waits: the generation of the session that it is to
  // end.
  const mark = app.state;
  app.report('SIGNED_OUT', null);
  expect(app.effects()).toEqual([forget('ann'), { type: 'welcome' }]);
  // If this answer counted, wealthVersion would rise to 2 and Ann's household would be back after
  // she had left.
  endLoad(wealthOf('ann'));
  expect(app.state).toMatchObject({
    household: NO_HOUSEHOLD,
    loadedFor: null,
    busy: false,
    wealthVersion: 1,
  });
  // The operation that asked for it ends later and navigates no second time.
  app.play({ type: 'signOutEnded', generation: mark.generation });
  expect(app.effects()).toEqual([]);
  // Nor does it sign out whoever has come back in the meantime.
  app.report('SIGNED_IN', sessionOf('ann', 'ann-2'));
  app.play({ type: 'signOutEnded', generation: mark.generation });
  expect(app.state.session?.user.id).toBe('ann');
});

test('a sign-out that the client never reported still ends the session here', () => {
  const app = story();
  app.signIn('ann');
  // The generation is still the present one, which shows that no report has ended the session yet.
  // The event then has the same effects as a reported sign-out.
  app.play({ type: 'signOutEnded', generation: app.state.generation });
  expect(app.effects()).toEqual([forget('ann'), { type: 'welcome' }]);
  expect(app.state).toMatchObject({ session: null, household: NO_HOUSEHOLD, consentOk: null });
});

test('a session that the server ended while the app was closed leaves nothing for the next person', () => {
  const app = story();
  app.report('SIGNED_OUT', null);
  // No id is known, so forget carries null. Nobody was inside either, so no welcome follows.
  expect(app.effects()).toEqual([forget(null)]);
  // The client had found that out before anybody listened.
  const late = story();
  late.play({ type: 'storedSessionRead', session: null, error: null });
  expect(late.effects()).toEqual([forget(null)]);
  // One that could only not be renewed comes back.
  const offline = story();
  offline.play({ type: 'storedSessionRead', session: null, error: { message: 'offline' } });
  // Forgetting here would cost the person their local data just for being offline.
  expect(offline.effects()).toEqual([]);
});

test('switching the account by a one-time code shows the next person nothing of the former', () => {
  const app = story();
  app.signIn('ann');
  // A load, a consent read and a write are all begun for Ann, each with its own mark, and are
  // answered only once Ben is there.
  const endLoad = app.load();
  app.play({ type: 'consentAsked' });
  const readOfAnn = app.state.consentReads;
  const goalOfAnn = app.state;

  // No sign-out comes in between; the other user id alone has to clear away what Ann left.
  app.report('SIGNED_IN', sessionOf('ben'));
  expect(app.effects()).toEqual([forget('ann'), { type: 'readConsent' }]);
  expect(app.state).toMatchObject({ household: NO_HOUSEHOLD, consentOk: null });

  // Late answers meant for the former person.
  app.play({ type: 'consentAnswered', read: readOfAnn, outcome: succeeded(true) });
  endLoad(wealthOf('ann'));
  app.play({
    type: 'goalWritten',
    mark: goalOfAnn,
    change: (household) => withSavedGoal(household, goalOf('x'), null),
  });
  // A null consent shows that Ann's agreement was not taken for Ben's.
  expect(app.state).toMatchObject({ household: NO_HOUSEHOLD, consentOk: null, loadedFor: null });
  expect(app.effects()).toEqual([]);

  app.agree();
  expect(app.effects()).toEqual([refresh(false)]);
});

test('the demo started during a refresh keeps its own household', () => {
  const app = story();
  app.signIn('ann');
  const endLoad = app.load();
  app.report('SIGNED_OUT', null);
  const demo = wealthOf('demo');
  app.play({ type: 'demoStarted', household: demo });
  // Ann's answer arrives while the demo is shown. It must neither replace the demo household nor
  // raise wealthVersion above 1.
  endLoad(wealthOf('ann'));
  // Another tab signs out meanwhile.
  app.report('SIGNED_OUT', null);
  expect(app.state).toMatchObject({ demo: true, household: demo, wealthVersion: 1 });

  // Empties the list, so that what follows is the work of demoLeft alone. The demo has no user id,
  // hence forget(null).
  app.effects();
  app.play({ type: 'demoLeft' });
  expect(app.effects()).toEqual([forget(null), { type: 'welcome' }]);
  expect(app.state.household).toBe(NO_HOUSEHOLD);
});

test('signing in from the demo ends it', () => {
  const app = story();
  app.play({ type: 'demoStarted', household: wealthOf('demo') });
  app.report('SIGNED_IN', sessionOf('ann'));
  expect(app.state).toMatchObject({ demo: false, household: NO_HOUSEHOLD });
  expect(app.effects()).toEqual([forget(null), { type: 'readConsent' }]);

  app.signIn('ann');
  app.play({ type: 'demoStarted', household: wealthOf('demo') });
  // The demo was started over a session that still existed. Any report that brings a session ends
  // it, not just a new sign-in.
  app.report('USER_UPDATED', sessionOf('ann'));
  expect(app.state).toMatchObject({ demo: false, household: NO_HOUSEHOLD });
});

describe('a change that the backend tells of', () => {
  // The three parts are compared separately. Each text joins an id with a count, so another
  // household differs even where the count is the same.
  const pulseOf = (wealth: string, lists: string, entries = 'ann 1'): Pulse => ({
    wealth,
    lists,
    entries,
    rows: [],
  });
  /** Ann's household, read after these changes. */
  function open() {
    const app = story();
    app.report('SIGNED_IN', sessionOf('ann'));
    app.agree();
    app.load(false, pulseOf('home 1', 'ann 1'))(wealthOf('ann'));
    app.effects();
    return app;
  }

  // Each row gives the pulse told, the effects and the wealthVersion after it. A change of wealth
  // asks for a quiet load and leaves the version at 1 until that load ends. A change of lists
  // alone raises it to 2 without a load, entries do neither, and an unknown pulse is treated like
  // a change of wealth.
  test.each([
    ['nothing since the load', pulseOf('home 1', 'ann 1'), [], 1],
    ['an entry of her spending', pulseOf('home 1', 'ann 1', 'ann 2'), [], 1],
    ['a budget of hers', pulseOf('home 1', 'ann 2'), [], 2],
    ['an asset', pulseOf('home 2', 'ann 1'), [refresh(true)], 1],
    ['another household', pulseOf('other 1', 'ann 2'), [refresh(true)], 1],
    ['something unknown', null, [refresh(true)], 1],
  ])('%s', (_what, pulse, effects, wealthVersion) => {
    const app = open();
    app.play({ type: 'changeTold', mark: app.state, pulse });
    expect([app.effects(), app.state.wealthVersion]).toEqual([effects, wealthVersion]);
  });

  test('is read for only where the last load lacks it or failed', () => {
    const app = open();
    const changes = (count: number) => pulseOf(`home ${count}`, 'ann 1');
    const tell = (pulse: Pulse) => {
      app.play({ type: 'changeTold', mark: app.state, pulse });
      return app.effects();
    };
    // Her own write has been read already when the backend tells of it.
    app.load(true, changes(2))(wealthOf('ann'));
    // The load already brought count 2, so being told of 2 is no news.
    expect(tell(changes(2))).toEqual([]);

    const holdsIt = app.load(true, changes(3));
    // Nothing is asked for while a load runs, because its answer may hold the change. This one
    // does, with count 3 on both sides.
    expect(tell(changes(3))).toEqual([]);
    holdsIt(wealthOf('ann'));
    expect(app.effects()).toEqual([]);
    const lacksIt = app.load(true, changes(3));
    // Told of 4 while the running load brings only 3: the gap shows when it ends, and one more
    // read follows.
    expect(tell(changes(4))).toEqual([]);
    lacksIt(wealthOf('ann'));
    expect(app.effects()).toEqual([refresh(true)]);

    // A line that stays lost is not tried for ever.
    const offline = { code: '', message: 'offline' };
    const fails = app.load(true);
    tell(changes(5));
    fails(offline);
    // The failed load left a told change unread, which earns one further attempt. When that fails
    // too, only another telling starts a new one.
    expect(app.effects()).toEqual([refresh(true)]);
    app.load(true)(offline);
    expect(app.effects()).toEqual([]);
    expect(tell(changes(5))).toEqual([refresh(true)]);

    const mark = app.state;
    app.signIn('ben');
    // The mark is Ann's and Ben is there now, so the pulse is dropped; his own load brought none,
    // which leaves null.
    app.play({ type: 'changeTold', mark, pulse: changes(6) });
    expect([app.effects(), app.state.pulse]).toEqual([[], null]);
  });
});

test('a goal saved during a reload stays, and the lists are read once more', () => {
  const app = story();
  app.signIn('ann');
  const endLoad = app.load(true);
  const saved = goalOf('new');
  app.play({
    type: 'goalWritten',
    mark: app.state,
    change: (household) => withSavedGoal(household, saved, null),
  });
  // The running load may have read the goals before the write, so another is asked for at once.
  expect(app.effects()).toEqual([refresh(true)]);
  endLoad(wealthOf('ann', { assets: [assetOf('ann-cash', 2)] }));
  // The answer lacks the new goal, so the change is applied to it once more; the asset value of 2
  // still comes from the answer.
  expect(app.state.household.goals).toContain(saved);
  expect(app.state.household.assets[0]?.current_value).toBe(2);
  // This load began after the write, so its answer counts as it is, even where the goal is missing
  // from it.
  app.load(true)(wealthOf('ann'));
  expect(app.state.household.goals).not.toContain(saved);
});

test('a goal saved during the very first load stands beside those that it reads', () => {
  const app = story();
  app.report('SIGNED_IN', sessionOf('ann'));
  app.agree();
  const endLoad = app.load();
  const saved = goalOf('new');
  const change = (household: Household) => withSavedGoal(household, saved, null);
  // There are no lists yet to show the goal in. The change is kept and applied to the first
  // answer, which puts the new goal after ann-goal.
  app.play({ type: 'goalWritten', mark: app.state, change });
  endLoad(wealthOf('ann'));
  expect(app.state.household.goals.map(({ id }) => id)).toEqual(['ann-goal', 'new']);
});

test('only a new session object causes reads', () => {
  const app = story();
  app.signIn('ann');
  // A new token alone changes nothing that the person may see, so nothing is read.
  app.report('TOKEN_REFRESHED', sessionOf('ann', 'ann-2'));
  expect(app.effects()).toEqual([]);
  app.report('USER_UPDATED', sessionOf('ann'));
  expect(app.effects()).toEqual([{ type: 'readConsent' }, refresh(false)]);
  // The person is the same, so the household stays on view while it is read again.
  expect(app.state.household.family?.id).toBe('ann');
});

test('a refresh that brings nothing new keeps every object, one that does keeps the others', () => {
  const app = story();
  const assets = [assetOf('cash'), assetOf('gold')];
  app.signIn('ann');
  app.load()(wealthOf('ann', { assets }));
  const held = app.state.household;
  // The clone is equal in content but made of other objects. Since toBe compares identity, this
  // shows that the held objects were kept.
  app.load()(structuredClone(held));
  for (const list of ['family', 'assets', 'goals', 'pending', 'retirementPlans'] as const)
    expect(app.state.household[list]).toBe(held[list]);
  // Gold comes first now and has a new value. Cash moved from index 0 to 1 and is still the same
  // object, so rows are matched by id and not by place.
  app.load()(wealthOf('ann', { assets: [assetOf('gold', 7), assetOf('cash')] }));
  expect(app.state.household.assets[1]).toBe(held.assets[0]);
  expect(app.state.household.assets[0]?.current_value).toBe(7);
});

test('a failed load keeps the lists and tells why', () => {
  const app = story();
  app.signIn('ann');
  const held = app.state.household;
  app.load()({ code: '42501', message: 'no' });
  expect(app.state).toMatchObject({ loadError: { code: '42501' }, wealthVersion: 1, busy: false });
  expect(app.state.household).toBe(held);
  const end = app.load(true);
  // A quiet load keeps the old error until it succeeds, whereas an ordinary one clears it as it
  // starts, as the end of this test shows.
  expect(app.state.loadError).toMatchObject({ code: '42501' });
  end(held);
  expect(app.state.loadError).toBeNull();
  app.load()({ code: '42501', message: 'no' });
  app.load();
  expect(app.state.loadError).toBeNull();
});

test('only a load that succeeds shows that a person has no household', () => {
  const app = story();
  // A copy, so the result cannot depend on being the very object that the state starts with.
  const none = { ...NO_HOUSEHOLD };
  app.report('SIGNED_IN', sessionOf('ann'));
  app.agree();
  app.load()({ code: '', message: 'offline' });
  app.load();
  // No error is shown any more, yet the question whether there is a household is still open; the
  // two must not be confused.
  expect(app.state).toMatchObject({ loadError: null, householdKnown: false });
  app.load()(none);
  expect(app.state.householdKnown).toBe(true);
  // Made by now, but the load that would show it failed.
  app.load()({ code: '', message: 'offline' });
  expect(app.state.householdKnown).toBe(false);
  app.load()(none);

  app.load()(wealthOf('home'));
  // A household that was found once stays known, whereas the finding that there is none is given
  // up with the next failure.
  app.load()({ code: '', message: 'offline' });
  expect(app.state.householdKnown).toBe(true);
});

test('goals that cannot be read stay as they were, or are unknown', () => {
  const app = story();
  const load = (goals: Goal[] | null) => {
    const mark = app.state;
    app.play({ type: 'loadStarted', quiet: true });
    // The goals are taken out altogether when they could not be read. An empty list would say that
    // there are none.
    const { goals: _read, ...rest } = wealthOf('ann');
    const goalsError = goals ? null : { message: 'offline' };
    const outcome = succeeded({
      household: { ...rest, ...(goals && { goals }) },
      goalsError,
      pulse: null,
      photos: null,
    });
    app.play({ type: 'loadEnded', mark, at: 1, outcome });
  };
  app.report('SIGNED_IN', sessionOf('ann'));
  app.agree();
  load(null);
  // The rest of the household counts as known although its goals do not: the empty list is only
  // what the state started with.
  expect(app.state).toMatchObject({ goalsKnown: false, householdKnown: true, household: { goals: [] } });
  load([goalOf('boat')]);
  // The boat stays in the list from the load before, and goalsError tells that it may be out of
  // date.
  load(null);
  expect(app.state).toMatchObject({
    goalsKnown: true,
    goalsError: { message: 'offline' },
    household: { goals: [{ id: 'boat' }] },
  });
});

test('goal writes change the lists held', () => {
  const [first, second] = [goalOf('a'), goalOf('b', 'b', 'Retirement')];
  const shares = ['a', 'b'].map((goal_id) => ({ goal_id, asset_id: 'x', percentage: 50, created_at: '' }));
  const plan = { goal_id: 'b' } as Household['retirementPlans'][string];
  const held = {
    ...NO_HOUSEHOLD,
    goals: [first, second],
    goalAllocations: shares,
    retirementPlans: { b: plan },
  };

  const renamed = withSavedGoal(held, goalOf('a', 'new name'), null);
  expect(renamed.goals.map((goal) => goal.name)).toEqual(['new name', 'b']);
  // A goal still of the type Retirement keeps its plan when the answer brings none. The next line
  // saves it as SaveUp, and the plan goes.
  expect(withSavedGoal(held, second, null).retirementPlans).toEqual({ b: plan });
  expect(withSavedGoal(held, goalOf('b'), null).retirementPlans).toEqual({});

  // Archiving takes the goal's share along: of the two shares of 50 only that of b remains.
  // Brought back, the goal goes to the end of the list.
  const archived = withMovedGoal(held, first, true);
  expect(archived).toMatchObject({ goals: [second], archivedGoals: [first], goalAllocations: [shares[1]] });
  expect(withMovedGoal(archived, first, false)).toMatchObject({ goals: [second, first], archivedGoals: [] });

  expect(withoutGoal(held, 'b')).toMatchObject({
    goals: [first],
    retirementPlans: {},
    goalAllocations: [shares[0]],
  });
});

/** The same numbers from 0 to 1 for the same seed. */
function dice(seed: number) {
  let last = seed;
  // The integer is kept for the next call and only the quotient is returned; seed 1 gives 48271
  // first, about 0.00002. The products stay far below the limit of exact integers, so a seed gives
  // the same course on any machine.
  return () => (last = (last * 48_271) % 2_147_483_647) / 2_147_483_647;
}

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'however late and in whatever order answers come, people see only what is theirs (%i)',
  (seed) => {
    const roll = dice(seed);
    // A roll of 0.7 on three items gives 2.1 and so index 2. A roll stays below 1, so the index
    // never reaches the length.
    const pick = <T>(list: readonly [T, ...T[]]) => list[Math.floor(roll() * list.length)] ?? list[0];
    const app = story();
    /** Answers on their way; each was asked for by whoever was there then. */
    const late: AppEvent[] = [];
    // Ben comes with two tokens, so that renewals for the same person occur as well as changes of
    // person.
    const anybody = () => pick([sessionOf('ann'), sessionOf('ben'), sessionOf('ben', 'ben-2')]);

    function ask() {
      const mark = app.state;
      const owner = userIdOf(mark) ?? 'nobody';
      if (roll() < 0.1) late.push({ type: 'signOutEnded', generation: mark.generation });
      if (!mayLoad(mark)) {
        app.play({ type: 'consentAsked' });
        // Both answers can open the way to a load: agreement does, and so does a first read that
        // fails.
        const outcome = pick([succeeded(true), failed({ message: '' })]);
        late.push({ type: 'consentAnswered', read: app.state.consentReads, outcome });
        return;
      }
      const goal = goalOf(`${owner}-goal`);
      // Every write is queued, also while a load runs, and carries the name of whoever was there
      // when it was sent.
      late.push({ type: 'goalWritten', mark, change: (household) => withSavedGoal(household, goal, null) });
      // One load at a time.
      if (mark.loadRunning) return;
      app.play({ type: 'loadStarted', quiet: roll() < 0.5 });
      const read = succeeded({ household: wealthOf(owner), goalsError: null, pulse: null, photos: null });
      late.push({ type: 'loadEnded', mark, at: 1, outcome: pick([read, failed({ message: '' })]) });
    }

    for (let turn = 0; turn < 3000; turn++) {
      // With answers waiting, 80 percent of the turns deliver one from a random place, 16 percent
      // ask for something and 4 percent change who is there. With none waiting, splice returns an
      // empty list and the turn goes on to the other two.
      const [answer] = roll() < 0.8 ? late.splice(Math.floor(roll() * late.length), 1) : [];
      if (answer) app.play(answer);
      else if (roll() < 0.8) ask();
      else
        pick([
          () => app.report('SIGNED_IN', anybody()),
          () => app.report('TOKEN_REFRESHED', anybody()),
          () => app.report('SIGNED_OUT', null),
          () => app.play({ type: 'demoStarted', household: wealthOf('demo') }),
          () => app.play({ type: 'demoLeft' }),
        ])();

      const { demo, household } = app.state;
      // With nobody there this is null, which no id can match, so a single row on view would fail
      // the test.
      const person = demo ? 'demo' : userIdOf(app.state);
      const shown = [household.family, ...household.assets, ...household.goals].flatMap(
        (row) => row?.id ?? [],
      );
      expect(shown.filter((id) => id.split('-')[0] !== person)).toEqual([]);
    }
    // Empty lists would pass the check above at every turn; this makes sure that households were
    // really loaded in between.
    expect(app.state.wealthVersion).toBeGreaterThan(10);
  },
);
