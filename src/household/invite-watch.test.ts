import { mustConsentFirst, type Whereabouts } from '@/shell/consent-paths';

import { type InviteEvent, inviteStep, WATCH_START } from './invite-watch';
import { hasRecentEmailOtp } from './joining';

const at = (path: string, userId: string | null = 'ben', consentOk: boolean | null = true): InviteEvent => ({
  type: 'placed',
  place: { path, userId, consentOk },
});

/** What the watcher does at each event of a story. */
function actions(...events: InviteEvent[]) {
  let watch = WATCH_START;
  return events.map((event) => {
    const step = inviteStep(watch, event);
    watch = step.watch;
    return step.action?.type ?? null;
  });
}

it('leaves the invitation alone through registration and consent, then takes it up once', () => {
  const signedOut = [at('/join/abc', null, null), at('/waiting', null, null), at('/register', null, null)];
  const consenting = [
    at('/dashboard', 'ben', null),
    at('/dashboard', 'ben', false),
    at('/consent', 'ben', false),
  ];
  expect(actions(...signedOut, ...consenting, at('/consent'))).toEqual(Array(7).fill(null));
  expect(
    actions(
      at('/login'),
      at('/dashboard'),
      { type: 'taken', token: 'abc' },
      at('/join/abc'),
      at('/dashboard'),
    ),
  ).toEqual([null, 'take', 'open', null, null]);
});

it('puts an invitation back that arrives when the person has gone on, and takes it up again', () => {
  const late = { type: 'taken', token: 'abc' } as const;
  expect(actions(at('/dashboard'), at('/holdings'), late, { type: 'putBack' }, late)).toEqual([
    'take',
    null,
    'putBack',
    'take',
    'open',
  ]);
  // Signed out meanwhile: it waits for the next person.
  expect(
    actions(at('/dashboard'), at('/waiting', null, null), late, { type: 'putBack' }, at('/dashboard', 'eve')),
  ).toEqual(['take', null, 'putBack', null, 'take']);
});

test.each([
  ['/dashboard', 'ben', false, true],
  ['/profile/consent', 'ben', false, true],
  ['/profile', 'ben', false, true],
  ['/profile/export', 'ben', false, false],
  ['/family/transfer-owner', 'ben', false, false],
  ['/login', 'ben', false, false],
  ['/join/abc', 'ben', false, false], // Puts the invitation by first.
  ['/dashboard', 'ben', null, false],
  ['/dashboard', null, null, false],
])('at %s as %s with consent %s: to the question %s', (path, userId, consentOk, expected) => {
  const place: Whereabouts = { path, userId, consentOk };
  expect(mustConsentFirst(place)).toBe(expected);
});

const now = 1_800_000_000_000;
const ago = (minutes: number) => now / 1000 - minutes * 60;

test.each([
  [[{ method: 'password', timestamp: ago(0) }], false],
  [
    [
      { method: 'password', timestamp: ago(0) },
      { method: 'otp', timestamp: ago(29) },
    ],
    true,
  ],
  [[{ method: 'magiclink', timestamp: ago(30) }], true],
  [[{ method: 'otp', timestamp: ago(31) }], false],
  [[{ method: 'otp', timestamp: `${ago(1)}` }, { method: 7, timestamp: ago(1) }, null], false],
  ['otp', false],
])('signed in by %j: address proved %s', (amr, expected) => {
  expect(hasRecentEmailOtp(`h.${btoa(JSON.stringify({ amr }))}.s`, now)).toBe(expected);
});
