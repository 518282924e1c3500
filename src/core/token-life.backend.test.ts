/*
 * Checks against a household's test backend how the client treats tokens when the server's clock
 * and the device's disagree. The server's clock is moved while the device's stays, and a wrapper
 * around the global fetch counts the requests that renew a token. Tests share one household and
 * that wrapper, so each sets the server's clock before it signs in, and one that swaps fetch puts
 * the former one back.
 */
import { testPassword } from '../../local-backend/testing';
import { supabase } from './backend';
import { classifyDbError } from './errors';
import { startHousehold, type TestHousehold } from './jest-backend';
import { addressOf } from './requests';
import { sessionStore } from './session-store';
import { updateRow } from './table-writes';

let home: TestHousehold;
let renewals = 0;
beforeAll(async () => {
  home = await startHousehold();
  const connected = globalThis.fetch;
  globalThis.fetch = (input, options) => {
    // Counted before it is sent, so a renewal that fails counts too.
    if (addressOf(input).includes('grant_type=refresh_token')) renewals++;
    return connected(input, options);
  };
});
beforeEach(() => (renewals = 0));
afterAll(() => home.close());

const signIn = () => supabase.auth.signInWithPassword({ email: 'ann@example.com', password: testPassword });
/** Moves the server, which is the same as moving the device the other way. */
const setServer = (hours: number) => home.setClock(new Date(Date.now() + hours * 3_600_000).toISOString());
const readFamily = async () => (await supabase.from('families').select('id')).data;

// A token lasts no more than two hours, as the next test needs. With the server two hours behind,
// its end by that clock is already past on the device, and a client that believed it would renew
// before each read.
test.each([-30_000, -2, 2])('a clock %i hours off renews no token before its time', async (hours) => {
  await setServer(hours);
  await signIn();
  for (let read = 0; read < 3; read++) expect(await readFamily()).toEqual([{ id: home.familyId }]);
  expect(renewals).toBe(0);
});

test('a token that ran out unnoticed, since the clock was set back, is renewed once for all', async () => {
  await setServer(0);
  await signIn();
  // The device still takes the token for valid, so it is the server's refusal that leads to the
  // renewal. The three reads are refused together and have to share one.
  await setServer(2);
  const answers = await Promise.all([readFamily(), readFamily(), readFamily()]);
  expect(answers).toEqual(answers.map(() => [{ id: home.familyId }]));
  expect(renewals).toBe(1);
});

test('a refused write is not sent again once somebody else has signed in', async () => {
  await setServer(0);
  await signIn();
  await setServer(2);
  const connected = globalThis.fetch;
  const answers: number[] = [];
  globalThis.fetch = async (input, options) => {
    const answer = await connected(input, options);
    // Lets the sign-up below through, which comes back into this same function.
    if (options?.method !== 'PATCH') return answer;
    answers.push(answer.status);
    // The account changes between the refusal and any second try, which would otherwise write
    // under the new person's name.
    await supabase.auth.signUp({ email: 'ben@example.com', password: testPassword });
    return answer;
  };
  await supabase.from('families').update({ name: 'Hers' }).eq('id', home.familyId);
  globalThis.fetch = connected;
  // A second try would add another status here.
  expect(answers).toEqual([401]);
  expect((await supabase.auth.getUser()).data.user?.email).toBe('ben@example.com');
});

test('a token that ran out without a connection makes nothing wait, then or later, and no permission is missing', async () => {
  await setServer(0);
  const { data } = await signIn();
  // An end one second after 1970 makes the client renew before it sends anything.
  await sessionStore.setItem('lorimel.session', JSON.stringify({ ...data.session, expires_at: 1 }));
  const connected = globalThis.fetch;
  for (const [answer, key] of [
    [async () => Promise.reject(new TypeError('Load failed')), 'errors.offline'],
    [async () => new Response('{"message":"no upstream"}', { status: 503 }), 'errors.busy'],
  ] as const) {
    globalThis.fetch = answer;
    const { error } = await updateRow('families', home.familyId, { name: 'Ours' });
    expect(classifyDbError(error)).toEqual({ key });
    // A renewal that got no proper answer must not sign the person out.
    expect((await supabase.auth.getSession()).data.session?.user.email).toBe('ann@example.com');
  }
  globalThis.fetch = connected;
  expect(await readFamily()).toEqual([{ id: home.familyId }]);
  // The tries above went to the replaced fetch, past the counter; this one is the read's after the
  // connection came back.
  expect(renewals).toBe(1);
});

test('a session that has ended meanwhile is over here, too', async () => {
  await setServer(0);
  await signIn();
  await setServer(2);
  // Without its session the server refuses the renewal as well, so the client has to drop its own
  // copy.
  await home.sql('delete from auth.sessions');
  expect(await readFamily()).toBeNull();
  expect((await supabase.auth.getSession()).data.session).toBeNull();
});
