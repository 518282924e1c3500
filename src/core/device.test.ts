/*
 * Exercises what the app keeps on the device and what it decides at start: preferences, the
 * session, consents, the build stamp, the staging guard and the removal of an old login. The
 * weight lies on failures, injected with `mockRejectedValueOnce`, which hits the next call alone;
 * where such a spy stands among the writes therefore decides which of them fails. All tests share
 * one AsyncStorage and one `sessionStore`, and not each clears what it wrote, so a test may begin
 * with a session left by an earlier one.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';

import { guardStaging, signOutOtherDevices, supabase } from './backend';
import { EMPTY_CHOICES, canSubmit, isGranted, missingRequired, recordConsents } from './consent';
import { parseLegacyQuickLogin, purgeLegacyQuickLogin } from './legacy-login';
import { buildOf, buildStamp } from './build';
import { sessionStore } from './session-store';
import { deviceKeys } from './storage';

jest.mock('./secure-storage', () => ({
  secureStorage: { read: async () => '{"userId":"me"}', remove: jest.fn(async () => {}) },
}));

// A rejection that was set up but never used would otherwise strike a later test.
afterEach(() => jest.restoreAllMocks());

describe('values kept on the device', () => {
  const lock = deviceKeys.lockPrefs('me');

  test('come back as they were written', async () => {
    await lock.write({ enabled: true, lockAfterMs: 0, sessionId: 's' });
    // The raw key and text are pinned because devices already hold them: under another key or
    // shape, saved preferences would read as the default.
    expect(await AsyncStorage.getItem('lorimel.appLock.v1.me')).toBe(
      '{"enabled":true,"lockAfterMs":0,"sessionId":"s"}',
    );
    expect(await lock.read()).toEqual({ enabled: true, lockAfterMs: 0, sessionId: 's' });
    // The key ends with the user's id, so one person's lock says nothing about another's.
    expect((await deviceKeys.lockPrefs('other').read()).enabled).toBe(false);
    await lock.remove();
    expect((await lock.read()).enabled).toBe(false);
  });

  // The last case is valid JSON of the right outline, yet nothing of it survives: the string
  // "true" does not count as true, and 120000 gives way to 60000.
  test.each(['', 'no json', 'null', '7', '{"enabled":"true","lockAfterMs":120000,"sessionId":""}'])(
    'unfit text %j reads as the default',
    async (text) => {
      await AsyncStorage.setItem(lock.key, text);
      expect(await lock.read()).toEqual({ enabled: false, lockAfterMs: 60_000, sessionId: null });
    },
  );

  test('read as the default when the storage fails, and a failed write reaches the caller', async () => {
    // The two failures end differently: a failed read becomes the default, while a failed write
    // rejects, so that the caller does not take the value for saved.
    jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('full'));
    jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
    expect(await deviceKeys.introSeen.read()).toBe(false);
    await expect(deviceKeys.introSeen.write(true)).rejects.toThrow('full');
  });
});

test('a session that the device cannot store lasts for this run, and no older one returns', async () => {
  await sessionStore.setItem('session', 'ann');
  // Placed after ann's write, so that only ben's fails.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  await sessionStore.setItem('session', 'ben');
  expect(await sessionStore.getItem('session')).toBe('ben');
  // Ben is held in memory alone. Had ann's text stayed in the storage, the next start would bring
  // her session back.
  expect(await AsyncStorage.getItem('session')).toBeNull();
  await sessionStore.removeItem('session');
  expect(await sessionStore.getItem('session')).toBeNull();
});

test('a renewed session that is longer takes no more of the storage', async () => {
  const texts: string[] = [];
  for (const session of ['{"token":"ann"}', '{"token":"ann, renewed"}']) {
    await sessionStore.setItem('session', session);
    texts.push((await AsyncStorage.getItem('session')) ?? '');
    expect(await sessionStore.getItem('session')).toBe(session);
  }
  // The sessions have 15 and 24 characters, but the raw texts are equally long. A renewal thus
  // cannot fail for want of room that the first write did not need.
  expect(texts[1]).toHaveLength(texts[0]!.length);
});

test('a window follows the session that another one could not store', async () => {
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  await sessionStore.setItem('session', 'ann');
  // Ann's session is only in memory here, so `follow` has to replace the held value itself;
  // reading the storage would find nothing of it.
  await sessionStore.follow('session', 'ann, renewed');
  expect(await sessionStore.getItem('session')).toBe('ann, renewed');
  await sessionStore.follow('session', null);
  expect(await sessionStore.getItem('session')).toBeNull();

  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  await sessionStore.setItem('session', 'ann');
  await AsyncStorage.setItem('session', 'ben'); // Another window had the room.
  // This time the storage does hold the new session, and the held "ann" must no longer hide it.
  await sessionStore.follow('session', 'ben');
  expect(await sessionStore.getItem('session')).toBe('ben');
  await sessionStore.removeItem('session');
});

test('a browser that bars its storage keeps a session for this run, and can end it', async () => {
  // Written before the storage is barred; the first read below must give null and not this text.
  await AsyncStorage.setItem('session', 'out of reach');
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('denied'));
  jest.spyOn(AsyncStorage, 'removeItem').mockRejectedValueOnce(new Error('denied'));
  const get = () => {
    throw new Error('denied');
  };
  // With blocked storage, browsers throw as soon as `localStorage` is touched, hence a getter that
  // throws and not an object whose methods do. Both properties are configurable, or they could not
  // be deleted afterwards.
  Object.defineProperty(globalThis, 'document', { configurable: true, value: {} });
  Object.defineProperty(globalThis, 'localStorage', { configurable: true, get });
  try {
    expect(await sessionStore.getItem('session')).toBeNull();
    await sessionStore.setItem('session', 'ann');
    expect(await sessionStore.getItem('session')).toBe('ann');
    await sessionStore.removeItem('session');
    expect(await sessionStore.getItem('session')).toBeNull();
  } finally {
    // `restoreAllMocks` knows nothing of properties defined by hand, and later tests must not run
    // as if in a browser, even when an expectation above fails.
    Reflect.deleteProperty(globalThis, 'document');
    Reflect.deleteProperty(globalThis, 'localStorage');
  }
});

describe('consent', () => {
  const granted = (purpose: string, policy_version = 'v2', given = true) => ({
    purpose,
    policy_version,
    granted: given,
  });

  // Measured against "v2": a grant for v1 is too old, one for v3 still counts, and a row that
  // records a refusal is as good as none. What is missing comes in a fixed order, terms first.
  test.each([
    [[granted('terms'), granted('core_processing')], []],
    [[granted('terms', 'v1'), granted('core_processing')], ['terms']],
    [[granted('terms', 'v3'), granted('core_processing')], []],
    [[granted('terms'), granted('core_processing', 'v2', false)], ['core_processing']],
    [[], ['terms', 'core_processing']],
  ])('%j lacks %j', (rows, missing) => {
    expect(missingRequired(rows, 'v2')).toEqual(missing);
  });

  test('counts for an older version only where the version does not matter', () => {
    // No version is passed, so the grant for v1 is enough.
    expect(isGranted([granted('ai_processing', 'v1')], 'ai_processing')).toBe(true);
    expect(canSubmit(EMPTY_CHOICES)).toBe(false);
    expect(canSubmit({ terms: true, core_processing: true })).toBe(true);
  });

  test('is not recorded further after a refusal', async () => {
    // A plain object does for the client's answer, because `await` passes on what is not a
    // promise.
    const refused = { error: { message: 'no', code: '42501' } };
    const call = jest
      .spyOn(supabase, 'rpc')
      .mockReturnValue(refused as unknown as ReturnType<typeof supabase.rpc>);
    expect((await recordConsents({ terms: true, core_processing: true })).error?.code).toBe('42501');
    // Two choices went in and one call came out: the error for the terms stops the loop before
    // core_processing. `toMatchObject` also compares the length of the list.
    expect(call.mock.calls).toMatchObject([['record_consent', { p_purpose: 'terms', p_granted: true }]]);
  });
});

// The star marks uncommitted changes. Without a date the dot goes too, and without a commit there
// is no stamp, even if a date is known.
test.each([
  [{ commit: 'abc1234', commitDate: '2026-01-05', dirty: true }, 'abc1234* · 2026-01-05'],
  [{ commit: 'abc1234', dirty: true }, 'abc1234*'],
  [{ commit: 'abc1234', commitDate: '2026-01-05' }, 'abc1234 · 2026-01-05'],
  [{ commit: '', commitDate: '2026-01-05' }, ''],
])('the stamp of %j is %j', (extra, stamp) => {
  expect(buildStamp(buildOf(undefined, extra))).toBe(stamp);
});

test('a staging build starts with the staging database alone', () => {
  // The expected piece of the message is Vietnamese for "is NOT". Only a staging build is held to
  // its database; production passes with the same `false`.
  expect(() => guardStaging('staging', false)).toThrow('KHÔNG phải');
  expect(() => guardStaging('staging', true)).not.toThrow();
  expect(() => guardStaging('production', false)).not.toThrow();
});

test('whether the other devices were signed out', async () => {
  // Being offline and being refused both come back as false, so callers need no catch of their
  // own.
  expect(await signOutOtherDevices({ signOut: () => Promise.reject(new Error('offline')) })).toBe(false);
  expect(await signOutOtherDevices({ signOut: async () => ({ error: 'no' }) })).toBe(false);
  expect(await signOutOtherDevices({ signOut: async () => ({ error: null }) })).toBe(true);
});

test('what an older version left is removed even when it is incomplete', async () => {
  // The stored login lacks its refresh token and cannot be parsed; the marker has to go all the
  // same.
  await AsyncStorage.setItem('lorimel.quickLogin.marker', '1');
  await purgeLegacyQuickLogin();
  expect(await AsyncStorage.getItem('lorimel.quickLogin.marker')).toBeNull();
  expect(parseLegacyQuickLogin('{"userId":"a","refreshToken":"b","more":1}')).toEqual({
    userId: 'a',
    refreshToken: 'b',
  });
  // Both fields must be strings, so the number 7 fails like a missing token. The text "null" is
  // valid JSON without any fields.
  for (const text of [null, '', 'x', 'null', '{"userId":"a"}', '{"userId":"a","refreshToken":7}'])
    expect(parseLegacyQuickLogin(text)).toBeNull();
});
