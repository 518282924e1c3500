import type { Session } from '@supabase/supabase-js';

import { type AppEffect, type AppEvent, type AppState, START, step } from './app-transitions';
import { type Household, NO_HOUSEHOLD, withMovedGoal, withoutGoal, withSavedGoal } from './household';
import { failed, succeeded } from './outcome';
import type { Asset, Family, Goal } from './records';

const sessionOf = (id: string, token = `${id}-1`) => ({ access_token: token, user: { id } }) as Session;
const familyOf = (id: string) => ({ id, base_currency: 'EUR' }) as Family;
const assetOf = (id: string, current_value = 1) => ({ id, current_value }) as Asset;
const goalOf = (id: string, name = id, type = 'SaveUp') => ({ id, name, type }) as Goal;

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
  const play = (event: AppEvent) => {
    const result = step(state, event);
    state = result.state;
    effects.push(...result.effects);
  };
  const told = {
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
      play({ type: 'consentAnswered', read: state.consentReads, outcome: succeeded(consentOk) });
    },
    /** Starts a load; the returned function ends it. */
    load(quiet = false) {
      const mark = state;
      play({ type: 'loadStarted', quiet });
      return (household: Household | { code: string; message: string }, at = 1000) =>
        play({
          type: 'loadEnded',
          mark,
          at,
          outcome: 'message' in household ? failed(household) : succeeded({ household, goalsError: null }),
        });
    },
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
  fail();
  expect(app.effects()).toContainEqual(refresh(false));
  app.agree(false);
  fail();
  expect(app.state.consentOk).toBe(false);
});

test('signing out during a load leaves nothing behind, whenever the answers come', () => {
  const app = story();
  app.signIn('ann');
  const endLoad = app.load();
  const mark = app.state;
  app.report('SIGNED_OUT', null);
  expect(app.effects()).toEqual([forget('ann'), { type: 'welcome' }]);
  app.play({ type: 'familyRead', mark, family: familyOf('ann') });
  endLoad(wealthOf('ann'));
  expect(app.state).toMatchObject({
    household: NO_HOUSEHOLD,
    loadedFor: null,
    busy: false,
    wealthVersion: 1,
  });
  // The operation that asked for it ends later and navigates no second time.
  app.play({ type: 'signOutEnded', userId: 'ann' });
  expect(app.effects()).toEqual([]);
});

test('a sign-out that the client never reported still ends the session here', () => {
  const app = story();
  app.signIn('ann');
  app.play({ type: 'signOutEnded', userId: 'ann' });
  expect(app.effects()).toEqual([forget('ann'), { type: 'welcome' }]);
  expect(app.state).toMatchObject({ session: null, household: NO_HOUSEHOLD, consentOk: null });
});

test('a session that the server ended while the app was closed leaves nothing for the next person', () => {
  const app = story();
  app.report('SIGNED_OUT', null);
  expect(app.effects()).toEqual([forget(null)]);
});

test('switching the account by a one-time code shows the next person nothing of the former', () => {
  const app = story();
  app.signIn('ann');
  const endLoad = app.load();
  app.play({ type: 'consentAsked' });
  const readOfAnn = app.state.consentReads;
  const goalOfAnn = app.state;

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
  expect(app.state).toMatchObject({ household: NO_HOUSEHOLD, consentOk: null, loadedFor: null });
  expect(app.effects()).toEqual([]);

  app.agree();
  expect(app.effects()).toEqual([refresh(false)]);
  // A sign-out of the former person that ends only now does not sign out the next.
  app.play({ type: 'signOutEnded', userId: 'ann' });
  expect(app.state.session?.user.id).toBe('ben');
});

test('the demo started during a refresh keeps its own household', () => {
  const app = story();
  app.signIn('ann');
  const endLoad = app.load();
  app.report('SIGNED_OUT', null);
  const demo = wealthOf('demo');
  app.play({ type: 'demoStarted', household: demo });
  endLoad(wealthOf('ann'));
  // Another tab signs out meanwhile.
  app.report('SIGNED_OUT', null);
  expect(app.state).toMatchObject({ demo: true, household: demo, wealthVersion: 1 });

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
  app.report('USER_UPDATED', sessionOf('ann'));
  expect(app.state).toMatchObject({ demo: false, household: NO_HOUSEHOLD });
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
  expect(app.effects()).toEqual([refresh(true)]);
  endLoad(wealthOf('ann', { assets: [assetOf('ann-cash', 2)] }));
  expect(app.state.household.goals).toContain(saved);
  expect(app.state.household.assets[0]?.current_value).toBe(2);
  app.load(true)(wealthOf('ann'));
  expect(app.state.household.goals).not.toContain(saved);
});

test('only a new session object causes reads', () => {
  const app = story();
  app.signIn('ann');
  app.report('TOKEN_REFRESHED', sessionOf('ann', 'ann-2'));
  expect(app.effects()).toEqual([]);
  app.report('USER_UPDATED', sessionOf('ann'));
  expect(app.effects()).toEqual([{ type: 'readConsent' }, refresh(false)]);
  expect(app.state.household.family?.id).toBe('ann');
});

test('a refresh that brings nothing new keeps every object, one that does keeps the others', () => {
  const app = story();
  const assets = [assetOf('cash'), assetOf('gold')];
  app.signIn('ann');
  app.load()(wealthOf('ann', { assets }));
  const held = app.state.household;
  app.load()(structuredClone(held));
  for (const list of ['family', 'assets', 'goals', 'pending', 'retirementPlans'] as const)
    expect(app.state.household[list]).toBe(held[list]);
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
  app.load();
  expect(app.state.loadError).toBeNull();
});

test('only a load that succeeds shows that a person has no household', () => {
  const app = story();
  const none = { ...NO_HOUSEHOLD };
  app.report('SIGNED_IN', sessionOf('ann'));
  app.agree();
  app.load()({ code: '', message: 'offline' });
  app.load(true);
  expect(app.state).toMatchObject({ loadError: null, householdKnown: false });
  app.load()(none);
  expect(app.state.householdKnown).toBe(true);
  // Made by now, but the load that would show it failed.
  app.load()({ code: '', message: 'offline' });
  expect(app.state.householdKnown).toBe(false);
  app.load()(none);

  // The household comes first, its lists later: until then they are not empty but unknown.
  const mark = app.state;
  app.play({ type: 'familyRead', mark, family: familyOf('home') });
  expect(app.state.householdKnown).toBe(false);
  app.load()(wealthOf('home'));
  app.load()({ code: '', message: 'offline' });
  expect(app.state.householdKnown).toBe(true);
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
  expect(renamed.goals.map((goal) => goal.name)).toEqual(['b', 'new name']);
  expect(withSavedGoal(held, second, null).retirementPlans).toEqual({ b: plan });
  expect(withSavedGoal(held, goalOf('b'), null).retirementPlans).toEqual({});

  const archived = withMovedGoal(held, first, true);
  expect(archived).toMatchObject({ goals: [second], archivedGoals: [first], goalAllocations: [shares[1]] });
  expect(withMovedGoal(archived, first, false)).toMatchObject({ goals: [second, first], archivedGoals: [] });

  expect(withoutGoal(held, 'b')).toMatchObject({
    goals: [first],
    retirementPlans: {},
    goalAllocations: [shares[0]],
  });
});
