/*
 * Runs the store with the Supabase client against a small server that replaces fetch and is
 * steered by a few variables. A test sets those variables, signs in through signedIn, and then
 * compares what the store shows with what the server has counted. Navigation and the renewal of
 * photos are mocked, so they can be counted but do nothing. The tests share one client, so each of
 * them ends with close.
 */
import { runInThisContext } from 'node:vm';

import { createAppStore } from './app-store';
import { renewPhotos } from './avatar-links';
import { supabase } from './backend';
import { onDeparture } from './departure';
import { addressOf } from './requests';
import { today } from './today';

jest.mock('./routes', () => ({ resetTo: jest.fn() }));
jest.mock('./avatar-links', () => ({ renewPhotos: jest.fn() }));

/**
 * Taken from Node's main context, because the test environment may have another Response, or none,
 * under the global name.
 */
const NodeResponse: typeof Response = runInThisContext('Response');

const forgotten = jest.fn();
onDeparture(forgotten);

let expiresIn = 3600;
let online = true;
let signIns = 0;
let ended: string[] = [];
/** How often the household has changed. */
let changes = 1;
let photos = 'one';
let pulseReads = 0;
/** Lets the server answer the sign-out that it has received. */
let answerLogout = () => {};

// The counters changes, photos and pulseReads run on from test to test, so a test has to compare
// them with an earlier reading.
beforeEach(() => {
  [expiresIn, online, signIns, ended] = [3600, true, 0, []];
  globalThis.fetch = async (input, options) => {
    const address = addressOf(input);
    if (!online) throw new TypeError('Network request failed');
    if (address.includes('/logout')) {
      ended.push(`${new Headers(options?.headers).get('Authorization')} ${address.split('?')[1]}`);
      await new Promise<void>((answer) => {
        answerLogout = answer;
      });
      return new NodeResponse(null, { status: 204 });
    }
    // The number rises with every request that gets this far, not with sign-ins alone; token-1
    // therefore belongs to the first one after the reset.
    const session = {
      access_token: `token-${++signIns}`,
      refresh_token: `r-${signIns}`,
      expires_in: expiresIn,
    };
    const pulse = [{ id: 'home', wealth: changes, lists: 1, entries: 1 }];
    const answers = {
      '/token': { ...session, user: { id: 'ann' } },
      '/ledger_pulse': pulse,
      '/household_lists': { pulse, families: [], photos },
    };
    if (address.includes('/ledger_pulse')) pulseReads += 1;
    // The first name found in the address decides; an address with none of them gets an empty
    // list.
    const answer = Object.entries(answers).find(([name]) => address.includes(name))?.[1] ?? [];
    return new NodeResponse(JSON.stringify(answer), { headers: { 'Content-Type': 'application/json' } });
  };
});

const signIn = () => supabase.auth.signInWithPassword({ email: 'ann@example.com', password: 'secret' });

async function signedIn() {
  const store = createAppStore();
  const stop = store.start();
  await signIn();
  return {
    store,
    close: async () => {
      stop();
      await supabase.auth.stopAutoRefresh();
    },
  };
}

const until = async (holds: () => boolean) => {
  while (!holds()) await new Promise((next) => setTimeout(next, 5));
};

test('the person is signed out and forgotten here at once, and a late answer leaves whoever has signed in since alone', async () => {
  const { store, close } = await signedIn();
  forgotten.mockClear();
  // Not awaited yet: the server holds its answer back until answerLogout runs, and the test looks
  // at the time before that.
  const signedOut = store.value().signOut({ everywhere: true });
  await until(() => ended.length > 0);
  expect(store.value().session).toBeNull();
  expect(forgotten).toHaveBeenCalled();
  await signIn();
  answerLogout();
  expect(await signedOut).toBe('server');
  expect(ended).toEqual(['Bearer token-1 scope=global']);
  expect(store.value().session?.user.id).toBe('ann');
  expect((await supabase.auth.getSession()).data.session?.user.id).toBe('ann');
  await close();
});

test('nothing is waited for without a connection, though the token has expired', async () => {
  expiresIn = 1;
  const { store, close } = await signedIn();
  online = false;
  void store.value().signOut();
  await until(() => store.value().session === null);
  expect((await supabase.auth.getSession()).data.session).toBeNull();
  await close();
});

test('whoever returns to old figures gets new ones, and new photos where one was replaced', async () => {
  const { store, close } = await signedIn();
  await store.value().refreshConsent();
  store.value().requestRightsData();
  await until(() => store.loadEnd() !== null);
  async function renewalsOnReturn() {
    // Only a load that succeeds raises wealthVersion, so waiting for a higher one proves that the
    // household was really read again.
    const { wealthVersion } = store.value();
    jest.mocked(renewPhotos).mockClear();
    await store.followChange({ returned: true, rows: null });
    await until(() => store.value().wealthVersion > wealthVersion);
    return jest.mocked(renewPhotos).mock.calls.length;
  }
  expect(await renewalsOnReturn()).toBe(0);
  changes += 1;
  expect(await renewalsOnReturn()).toBe(0);
  photos = 'another';
  expect(await renewalsOnReturn()).toBe(1);
  await close();
});

test('a change that was told in full costs no request', async () => {
  const { store, close } = await signedIn();
  store.value().requestRightsData();
  await until(() => store.loadEnd() !== null);
  const told = (entries: number) => [{ id: 'home', wealth: changes, lists: 1, entries }];
  const before = pulseReads;
  // Both rows have the same id, so the later one wins and the pulse ends with 3; wealth and lists
  // are unchanged, so no load follows.
  await store.followChange({ returned: false, rows: [...told(2), ...told(3)] });
  expect([store.value().pulse?.entries, pulseReads - before]).toEqual([`${today()} home 3`, 0]);
  // With no rows told, the pulse has to be fetched: one request, and the server's own count of 1
  // replaces the 3.
  await store.followChange({ returned: false, rows: null });
  expect([store.value().pulse?.entries, pulseReads - before]).toEqual([`${today()} home 1`, 1]);
  await close();
});
