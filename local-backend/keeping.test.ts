/*
 * Tests that the backend keeps its data and its lock in order through crashes, restarts, kills and
 * interrupted starts. Where a process must be killed, the backend runs in a child, since the
 * signal would otherwise end the test itself; elsewhere it runs in this process. The tests work in
 * temporary folders that are removed at the end, and mostly speak to the backend through the
 * Supabase client, as an app would.
 */
import assert from 'node:assert/strict';
import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import {
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';

import { createClient } from '@supabase/supabase-js';

import { startBackend, type Options } from './server.ts';
import { publishableKey, StartError } from './settings.ts';

const schema = readFileSync(join(import.meta.dirname, 'testing-schema.sql'), 'utf8');
/**
 * The version and the text matter below: leaving this migration out or changing its text must make
 * a start fail.
 */
const migrations = [{ version: '1', name: 'test', text: schema }];
const folders: string[] = [];
const newFolder = () => {
  const folder = mkdtempSync(join(tmpdir(), 'halcyra-keeping-'));
  folders.push(folder);
  return folder;
};
after(() => folders.forEach((folder) => rmSync(folder, { recursive: true, force: true })));

/**
 * Nothing of the session is stored, so a second client knows the person only if it is given the
 * session or signs in.
 */
const clientOf = (address: string) =>
  createClient(address, publishableKey, { auth: { persistSession: false, autoRefreshToken: false } });
const person = { email: 'ann@example.com', password: 'correct-horse-battery' };

/** A backend in a process of its own, which can be killed. */
async function startProcess(data: string): Promise<{ address: string; child: ChildProcess }> {
  // The relative import is resolved from the working directory, so the tests have to be run from
  // the folder above `local-backend`.
  const program = `import { startBackend } from './local-backend/server.ts';
    const backend = await startBackend(${JSON.stringify({ port: 0, data, migrations })});
    console.log('at ' + backend.address);`;
  const child = spawn(process.execPath, ['--input-type=module', '-e', program], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  // Port 0 lets the system choose, so the address is known only from this output. If the child
  // ends without naming it, the loop ends and the error below is thrown.
  for await (const text of child.stdout) {
    const address = /at (http\S+)/.exec(String(text))?.[1];
    if (address) return { address, child };
  }
  throw new Error('The backend did not start.');
}

/**
 * Expects a start to fail with a `StartError` whose message fits `sentence`. The options are
 * spread last, so a test can replace the port or the migrations.
 */
const refusal = (options: Options, sentence: RegExp) =>
  assert.rejects(
    startBackend({ port: 0, migrations, ...options }),
    (error) => error instanceof StartError && sentence.test(error.message),
  );

test('no nesting of brackets reaches the database, and a crash of it is over at once', async (context) => {
  const backend = await startBackend({ port: 0, data: newFolder(), migrations });
  context.after(() => backend.close());
  const client = clientOf(backend.address);
  await client.auth.signUp(person);
  await client.from('lists').insert({ name: 'Kept' });

  const nested = (open: string, close: string) => open.repeat(1000) + close.repeat(1000);
  const send = (path: string, body?: string) =>
    fetch(backend.address + path, {
      method: body ? 'POST' : 'GET',
      headers: { apikey: publishableKey, 'content-type': 'application/json' },
      body,
    });
  // Four ways for nested input to come in: a filter in the address, a value of a row, an argument
  // of a function and the data of a sign-up. With 1000 levels each is far over the limit of 200.
  const answers = [
    await send(`/rest/v1/lists?or=(${'and('.repeat(1000)}name.eq.a,name.eq.b${')'.repeat(1000)})`),
    await send('/rest/v1/lists', `{"name":${nested('[', ']')}}`),
    await send('/rest/v1/rpc/total', `{"of_list":${nested('[', ']')}}`),
    await send(
      '/auth/v1/signup',
      `{"email":"b@example.com","password":"${person.password}","data":{"a":${nested('[', ']')}}}`,
    ),
  ];
  assert.deepEqual(
    answers.map(({ status }) => status),
    answers.map(() => 400),
  );
  // These brackets stand inside a text, so they are stored like any other name and make the second
  // row that is counted below.
  await client.from('lists').insert({ name: `:${'('.repeat(1000)}` });

  // Silences the crash report that `reopen` prints.
  context.mock.method(console, 'error', () => {});
  // SQL builds the brackets itself, so the statement's own text is shallow and passes `isTooDeep`;
  // the 9000 levels arise only inside the engine.
  const crash = backend.database.transaction((query) =>
    query(`select (repeat('[', 9000) || repeat(']', 9000))::jsonb`),
  );
  const waiting = client.from('lists').select('name').order('name');
  await assert.rejects(crash, { code: '57P02' });
  // The rows are `Kept` and the name full of brackets, so both outlived the crash.
  assert.equal((await waiting).data?.length, 2);
});

test('everything is there after a restart, and only one process owns the folder', async () => {
  const data = newFolder();
  const first = await startBackend({ port: 0, data, migrations });
  const client = clientOf(first.address);
  const { data: registered } = await client.auth.signUp(person);
  const path = `${registered.user!.id}.jpg`;
  await client.from('lists').insert({ name: 'Kept' });
  await client.storage.from('avatars').upload(path, new Blob(['picture'], { type: 'image/jpeg' }));
  // The first backend is still running here, so its lock must hold.
  await refusal({ data }, /in use by another local backend \(process \d+\)\. Stop that one/);
  await refusal({ port: Number(new URL(first.address).port) }, /^Port \d+ is in use\. Stop the program/);
  await first.close();

  const second = await startBackend({ port: 0, data, migrations });
  const again = clientOf(second.address);
  // The session comes from before the restart, so the second start has to accept tokens that the
  // first one issued.
  const { data: refreshed } = await again.auth.setSession(registered.session!);
  assert.equal(refreshed.user?.email, person.email);
  assert.deepEqual((await again.from('lists').select('name')).data, [{ name: 'Kept' }]);
  const file = await again.storage.from('avatars').download(path);
  assert.equal(await file.data?.text(), 'picture');
  await second.close();

  // The folder records version 1, which an empty list does not know, so it counts as newer than
  // the app.
  await refusal(
    { data, migrations: [] },
    /was written by a newer version of the app \(migration 1\)\. Update the app/,
  );
  // Same version, one more statement: the recorded text no longer matches.
  const changed = [{ version: '1', name: 'test', text: `${schema}\ncreate table later (id int);` }];
  await refusal({ data, migrations: changed }, /Delete it to begin anew/);
  const third = await startBackend({ port: 0, data, migrations }); // A refused start leaves no lock.
  await third.close();
});

test('a kill during writes loses nothing that was acknowledged', async () => {
  const data = newFolder();
  // Counts acknowledged inserts over all rounds, so each round also checks what the earlier ones
  // wrote.
  let written = 0;
  for (let round = 0; round < 3; round++) {
    const { address, child } = await startProcess(data);
    const client = clientOf(address);
    const signIn =
      round === 0 ? await client.auth.signUp(person) : await client.auth.signInWithPassword(person);
    assert.equal(signIn.error, null);
    const { data: found } = await client.from('lists').select('name');
    const names = new Set(found?.map(({ name }) => name));
    // Only acknowledged names are required. A row whose commit came just before the kill may exist
    // as well, and its name is then inserted again.
    for (let number = 0; number < written; number++)
      assert.ok(names.has(`list ${number}`), `list ${number} is lost`);
    const enough = written + 20;
    // Goes on until the kill makes an insert fail. The first round sets the timer once, at 20; if
    // it gets to 23 before the process dies, the next round starts from 23 and sets its timer at
    // 43.
    while ((await client.from('lists').insert({ name: `list ${written}` })).error === null) {
      written++;
      if (written === enough) setTimeout(() => child.kill('SIGKILL'), 20); // Amid one of the next writes.
    }
    // If the child has already gone, its `exit` event is over and waiting for it would never end.
    if (child.signalCode === null) await once(child, 'exit');
  }
});

const onLinux = { skip: process.platform !== 'linux' };
test('a lock whose process number was given out again binds nobody', onLinux, async (context) => {
  const data = newFolder();
  const other = spawn(process.execPath, ['-e', 'setInterval(() => {}, 1000)']);
  context.after(() => other.kill());
  const lock = join(data, 'lock');
  // The number belongs to a living process that is no backend. While the lock is fresh, it is
  // still taken as that process's own and the start is refused.
  writeFileSync(lock, `${other.pid} left behind`);
  await refusal({ data }, /in use by another local backend/);
  // An hour ago, in the seconds that `utimesSync` takes. The lock is now older than the process
  // whose number it bears, so that process cannot have written it.
  const before = Date.now() / 1000 - 3600;
  utimesSync(lock, before, before);
  const backend = await startBackend({ port: 0, data, migrations });
  await backend.close();
});

test('an interrupted first start can be repeated, and one that is stopped ends in order', async () => {
  const data = newFolder();
  const start = () =>
    spawn(process.execPath, [join(import.meta.dirname, 'main.ts'), '--port', '0', '--data', data], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
  const interrupted = start();
  // A hundred entries show that files are being created, so the kill comes after that work has
  // begun.
  while (readdirSync(data, { recursive: true }).length < 100) await wait(5);
  interrupted.kill('SIGKILL');
  await once(interrupted, 'exit');

  const again = start();
  // Listened for before the signals are sent, so that an early exit is not missed.
  const ended = once(again, 'exit');
  const [address] = /http\S+/.exec(String(await once(again.stdout, 'data'))) ?? [];
  const unfinished = request(address!, { method: 'POST' }).on('error', () => {});
  // Sends the headers but no end of the body, so a request is still open when the backend is told
  // to stop.
  unfinished.flushHeaders();
  await wait(100);
  again.kill('SIGINT');
  await wait(100);
  again.kill('SIGINT'); // One comes from the terminal, one from npm.
  unfinished.destroy();
  // Exit code 0 and no signal: the process ended by itself, although it was interrupted twice.
  assert.deepEqual(await ended, [0, null]);
  assert.ok(!existsSync(join(data, 'lock')));
});
