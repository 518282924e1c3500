import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { startTestBackend, testPassword, type TestBackend } from './testing.ts';

let backend: TestBackend;
before(async () => {
  backend = await startTestBackend({ schema: 'select 1', settings: { mailPauseSeconds: 0 } });
});
after(() => backend.close());

const claimsOf = (token: string) => JSON.parse(Buffer.from(token.split('.')[1]!, 'base64url').toString());

test('passwords are checked with the platform’s messages', async () => {
  const client = await backend.signUp('known@example.com');
  const [stored] = await backend.sql<{ password: string }>(
    `select encrypted_password as password from auth.users where email = 'known@example.com'`,
  );
  assert.ok(!stored!.password.includes(testPassword));
  const messages = [
    (await client.auth.signUp({ email: 'Known@example.com', password: testPassword })).error?.message,
    (await client.auth.signUp({ email: 'new@example.com', password: 'short' })).error?.message,
    (await client.auth.signUp({ email: 'new@example.com', password: 'password123' })).error?.message,
    (await client.auth.updateUser({ password: testPassword })).error?.message,
    (await client.auth.signInWithPassword({ email: 'known@example.com', password: 'wrong-password' })).error
      ?.message,
    (await client.auth.signInWithPassword({ email: 'nobody@example.com', password: 'wrong-password' })).error
      ?.message,
  ];
  assert.deepEqual(messages, [
    'User already registered',
    'Password should be at least 8 characters.',
    'Password is known to be weak and easy to guess, please choose a different one.',
    'New password should be different from the old password.',
    'Invalid login credentials',
    'Invalid login credentials',
  ]);
});

test('a password is the bytes that were typed, at most 72 of them', async () => {
  const [email, password] = ['bytes@example.com', 'Tiền lẻ trong ví'];
  const client = backend.newClient();
  const register = (typed: string) => client.auth.signUp({ email, password: typed });
  assert.equal(
    (await register('ệ'.repeat(25))).error?.message,
    'Password cannot be longer than 72 characters',
  );
  assert.equal((await register(password.normalize('NFC'))).error, null);
  const signIn = async (typed: string) =>
    (await client.auth.signInWithPassword({ email, password: typed })).error?.code;
  assert.deepEqual(
    [await signIn(password.normalize('NFC')), await signIn(password.normalize('NFD'))],
    [undefined, 'invalid_credentials'],
  );
});

test('a refresh token is used once, with a moment for other tabs', async () => {
  const client = await backend.signUp('tabs@example.com');
  const first = (await client.auth.getSession()).data.session!;
  const refresh = async (token: string) => {
    const { data, error } = await backend.newClient().auth.refreshSession({ refresh_token: token });
    return data.session ?? error!.message;
  };
  const [one, two] = await Promise.all([refresh(first.refresh_token), refresh(first.refresh_token)]);
  assert.ok(typeof one === 'object' && typeof two === 'object');
  assert.equal(one.refresh_token, two.refresh_token);
  const [before, now] = [claimsOf(first.access_token), claimsOf(one.access_token)];
  assert.deepEqual([now.session_id, now.amr], [before.session_id, before.amr]);

  const latest = await refresh(one.refresh_token);
  assert.ok(typeof latest === 'object');
  await backend.sql(`update auth.refresh_tokens set updated_at = now() - interval '1 minute'`);
  assert.equal(await refresh(first.refresh_token), 'Invalid Refresh Token: Already Used');
  assert.equal(await refresh(latest.refresh_token), 'Invalid Refresh Token: Refresh Token Not Found'); // A stolen token ends the session.
});

test('signing out ends the sessions of its scope', async () => {
  const email = 'scopes@example.com';
  const signIn = async () => {
    const client = backend.newClient();
    assert.equal((await client.auth.signInWithPassword({ email, password: testPassword })).error, null);
    return client;
  };
  await backend.signUp(email);
  const [phone, laptop, desk] = await Promise.all([signIn(), signIn(), signIn()]);
  const valid = () =>
    Promise.all([phone, laptop, desk].map(async (client) => (await client.auth.getUser()).error === null));
  assert.deepEqual(await valid(), [true, true, true]);
  await desk.auth.signOut({ scope: 'local' });
  assert.deepEqual(await valid(), [true, true, false]);
  await phone.auth.signOut({ scope: 'others' });
  assert.deepEqual(await valid(), [true, false, false]);
  const tablet = await signIn();
  await phone.auth.signOut({ scope: 'global' });
  assert.notEqual((await tablet.auth.getUser()).error, null);
});

test('a mailed code signs in once, within its tries and its time', async () => {
  const email = 'codes@example.com';
  const other = await backend.signUp(email);
  const client = backend.newClient();
  const check = async (token: string) =>
    (await client.auth.verifyOtp({ email, token, type: 'recovery' })).error?.code;
  const send = async () => {
    assert.equal((await client.auth.resetPasswordForEmail(email)).error, null);
    return (await backend.mailTo(email))?.code ?? '';
  };
  const wrong = (code: string) => code.replace(/\d$/, (digit) => String((Number(digit) + 1) % 10));

  let code = await send();
  assert.match(code, /^\d{8}$/);
  for (let tries = 0; tries < 5; tries++) assert.equal(await check(wrong(code)), 'otp_expired');
  assert.equal(await check(code), 'otp_expired', 'the code is dead after five wrong ones');

  code = await send();
  await backend.sql(`update auth.one_time_tokens set created_at = now() - interval '61 minutes'`);
  assert.equal(await check(code), 'otp_expired', 'the code is too old');

  code = await send();
  assert.equal(await check(code), undefined);
  assert.equal(claimsOf((await client.auth.getSession()).data.session!.access_token).amr[0].method, 'otp');
  assert.equal(await check(code), 'otp_expired', 'the code was used');
  assert.equal((await client.auth.updateUser({ password: 'another-good-one' })).error, null);
  assert.notEqual((await other.auth.getUser()).error, null, 'who knew the old password is out');

  const unknown = { email: 'nobody@example.com', options: { shouldCreateUser: false } };
  assert.equal((await client.auth.signInWithOtp(unknown)).error?.message, 'Signups not allowed for otp');
  assert.equal((await client.auth.resetPasswordForEmail('nobody@example.com')).error, null);
});

test('with confirmation on, the first session waits for the mail', async (context) => {
  const strict = await startTestBackend({ schema: 'select 1', settings: { confirmEmail: true } });
  context.after(() => strict.close());
  const register = async (email: string) => {
    const client = strict.newClient();
    const { data, error } = await client.auth.signUp({ email, password: testPassword });
    assert.deepEqual([error, data.session], [null, null]);
    return client;
  };
  const signIn = async (email: string) =>
    (await strict.newClient().auth.signInWithPassword({ email, password: testPassword })).error?.message;

  const byCode = await register('code@example.com');
  assert.equal(await signIn('code@example.com'), 'Email not confirmed');
  const again = await byCode.auth.resend({ type: 'signup', email: 'code@example.com' });
  assert.match(again.error!.message, /^For security purposes, you can only request this after \d+ seconds/);
  const { code = '' } = (await strict.mailTo('code@example.com'))!;
  assert.equal(
    (await byCode.auth.verifyOtp({ email: 'code@example.com', token: code, type: 'signup' })).error,
    null,
  );
  assert.equal(await signIn('code@example.com'), undefined);

  await register('link@example.com');
  const link = new URL((await strict.mailTo('link@example.com'))!.link!);
  link.searchParams.set('redirect_to', 'https://elsewhere.example/');
  const answer = await fetch(link, { redirect: 'manual' });
  assert.equal(answer.status, 303);
  assert.match(answer.headers.get('location')!, RegExp(`^${strict.address}/#access_token=.*&type=signup$`));
  const usedUp = await fetch(link, { redirect: 'manual' });
  assert.match(usedUp.headers.get('location')!, /#error=access_denied&error_code=otp_expired/);
  assert.equal(await signIn('link@example.com'), undefined);
});
