import { bioCapability } from '@/core/biometric-kinds';
import type { LockPrefs } from '@/core/storage';

import { LOCK_START, lockCovering, type LockEvent, lockStep, sessionIdOf } from './lock-state';

const minute = 60_000;
const device = { hasHardware: true, enrolled: true, types: [1], secured: true };
const ready = bioCapability(device);
const on = (lockAfterMs: LockPrefs['lockAfterMs'] = minute, sessionId: string | null = 's1'): LockPrefs => ({
  enabled: true,
  lockAfterMs,
  sessionId,
});

const person = (userId: string | null, sessionId: string | null = 's1', restoring = false): LockEvent => ({
  type: 'personKnown',
  userId,
  sessionId,
  restoring,
});
const capable = (capability = ready): LockEvent => ({ type: 'capabilityRead', capability });
const stored = (prefs: LockPrefs, userId = 'ann'): LockEvent => ({ type: 'prefsKnown', userId, prefs });
const moved = (to: string, at: number): LockEvent => ({ type: 'appMoved', to, at });
const prompted = (at: number): LockEvent[] => [{ type: 'promptStarted' }, { type: 'promptEnded', at }];
const unlocked: LockEvent = { type: 'unlocked' };

const after = (...events: LockEvent[]) => events.reduce(lockStep, LOCK_START);
const signedInWith = (prefs: LockPrefs) => [person(null), person('ann'), capable(), stored(prefs), unlocked];

describe('at the start', () => {
  it('hides the app of a restored person until the lock is settled, then locks', () => {
    const story = [person('ann', 's1', true), person('ann'), capable(), stored(on())];
    const covering = story.map((_, end) => lockCovering(after(...story.slice(0, end + 1))));
    expect(covering).toEqual([true, true, true, true]);
    expect(after(...story).locked).toBe(true);
    expect(lockCovering(after(...story, unlocked))).toBe(false);
  });

  it.each([
    ['turned on in another sign-in', [stored(on(minute, 's0')), capable()]],
    ['off', [stored({ ...on(), enabled: false }), capable()]],
    [
      'on, but without any screen lock',
      [stored(on()), capable(bioCapability({ ...device, enrolled: false, secured: false }))],
    ],
  ])('opens with the lock %s', (_, events) => {
    const state = after(person('ann'), ...events);
    expect([state.decided, lockCovering(state)]).toEqual([true, false]);
  });

  it.each([
    ['the right to the sensor was taken away', { hasHardware: false, enrolled: false }],
    ['nothing is enrolled any more', { enrolled: false }],
    ['the sensor is gone', { hasHardware: false, enrolled: false, types: [] }],
  ])('locks by the code of the device where %s', (_, answers) => {
    const state = after(person('ann'), stored(on()), capable(bioCapability({ ...device, ...answers })));
    expect(state.locked).toBe(true);
  });

  it('locks for a person whose session comes back later, and not for a new sign-in', () => {
    const offline = [person(null, null), capable()];
    const back = [...offline, person('ann')];
    expect(lockCovering(after(...back))).toBe(true);
    expect(after(...back, stored(on())).locked).toBe(true);
    expect(lockCovering(after(...offline, person('ann', 's2'), stored(on())))).toBe(false);
  });

  it('locks for preferences that name no sign-in only when the session was restored', () => {
    expect(after(person('ann'), capable(), stored(on(minute, null))).locked).toBe(true);
    const later = after(...signedInWith(on(0, null)), moved('background', 1), moved('active', 2));
    expect(later.locked).toBe(false);
  });
});

describe('on return', () => {
  it.each([
    [minute, minute - 1, false],
    [minute, minute, true],
    [minute, -1, true], // The clock went back.
    [300_000, 4 * minute, false],
    [0, 0, true],
  ] as const)('with a delay of %d after %d ms: locked %s', (delay, away, locked) => {
    const start = signedInWith(on(delay));
    expect(after(...start, moved('background', minute), moved('active', minute + away)).locked).toBe(locked);
  });

  // iOS first tells of the one, Android only of the other.
  it.each(['inactive', 'background'])('is covered from the moment it is %s, whatever the delay', (to) => {
    const away = [...signedInWith(on(300_000)), moved(to, 5)];
    expect(lockCovering(after(...away))).toBe(true);
    expect(lockCovering(after(...away, moved('active', 6)))).toBe(false);
    expect(lockCovering(after(...away, moved('background', 6)))).toBe(true);
    expect(lockCovering(after(...away, person(null, null)))).toBe(false);
    const off = [person('ann'), capable(), stored({ ...on(), enabled: false })];
    expect(lockCovering(after(...off, moved(to, 5)))).toBe(false);
  });

  it('does not lock again for what the prompt itself moves', () => {
    const start = signedInWith(on(0));
    const during: LockEvent[] = [{ type: 'promptStarted' }, moved('background', 1), moved('active', 2)];
    const around = [moved('background', 900), moved('active', 1_000)];
    const state = after(...start, ...during, { type: 'promptEnded', at: 800 }, unlocked, ...around);
    expect(lockCovering(state)).toBe(false);
  });

  it('locks after an hour although the person left a second after unlocking', () => {
    const story = [...prompted(1_000), unlocked, moved('background', 2_000)];
    expect(after(...signedInWith(on()), ...story, moved('active', 61 * minute)).locked).toBe(true);
  });
});

it('holds nothing of the former person after a switch of accounts', () => {
  const locked = [...signedInWith(on(0)), moved('background', 1), moved('active', 2)];
  const next = [...locked, person('bob', 's2'), stored(on(), 'ann')];
  expect(after(...next)).toMatchObject({ locked: false, stored: null });
  expect(lockCovering(after(...next, stored(on(), 'bob')))).toBe(false);
});

test.each([
  [`h.${btoa('{"session_id":"s1"}').replace(/=+$/, '')}.s`, 's1'],
  [`h.${btoa('{"session_id":7}')}.s`, null],
  [`h.${btoa('no json')}.s`, null],
  ['h.a*b.s', null],
  ['h', null],
  [undefined, null],
])('the token %s belongs to session %s', (token, id) => {
  expect(sessionIdOf(token)).toBe(id);
});
