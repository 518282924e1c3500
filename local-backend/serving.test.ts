/*
 * Checks over real HTTP what a started backend serves, and calls the function service directly
 * without a server. Both tests write their files into one temporary folder, which is deleted after
 * the last test.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';

import { functionService } from './functions.ts';
import { startBackend } from './server.ts';

const folder = mkdtempSync(join(tmpdir(), 'halcyra-serving-'));
after(() => rmSync(folder, { recursive: true, force: true }));
const write = (path: string, text: string) => {
  mkdirSync(join(folder, path, '..'), { recursive: true });
  writeFileSync(join(folder, path), text);
};

test('the built app is served with its screens, and nothing beside it', async (context) => {
  // The name carries 32 hexadecimal characters like the hash of a build, which is what the lasting
  // cache header further down depends on.
  const script = `_expo/static/js/web/entry-${'a1'.repeat(16)}.js`;
  write('secret.txt', 'secret');
  write('web/index.html', '<title>app</title>');
  write(`web/${script}`, 'start();'.repeat(100));
  // Port 0 avoids a clash with a backend that is already running, and the empty list skips the
  // project's migrations.
  const backend = await startBackend({ port: 0, web: join(folder, 'web'), migrations: [] });
  context.after(() => backend.close());

  /** `fetch` would tidy the path before it is sent. */
  const get = (path: string, headers: Record<string, string> = {}) =>
    new Promise<{ status?: number; headers: Record<string, unknown>; size: number }>((resolve, reject) => {
      const asked = request(`${backend.address}/`, { path, headers }, (answer) => {
        let size = 0;
        // Counts the bytes as sent. Unlike `fetch`, `request` does not unpack them, so the
        // compressed size can be checked.
        answer.on('data', (part: Buffer) => (size += part.length));
        answer.on('end', () => resolve({ status: answer.statusCode, headers: answer.headers, size }));
      });
      asked.on('error', reject).end();
    });

  // No such file exists, so the start page must come back: `<title>app</title>` has 18 bytes.
  const screen = await get('/spending/budgets?open=1');
  assert.deepEqual(
    [screen.status, screen.headers['content-type'], screen.headers['cache-control'], screen.size],
    [200, 'text/html; charset=utf-8', 'no-cache', 18],
  );
  assert.equal(screen.headers['content-security-policy'], `frame-ancestors 'none'`);
  const file = await get(`/${script}`, { 'accept-encoding': 'gzip, br' });
  assert.deepEqual(
    [file.headers['content-encoding'], file.headers['cache-control']],
    ['br', 'public, max-age=31536000, immutable'],
  );
  // The script has 800 bytes before compression.
  assert.ok(file.size < 100);
  assert.equal((await get('/', { 'if-none-match': String(screen.headers.etag) })).status, 304);
  // A missing script must not get the start page, which a browser would try to run as code.
  assert.equal((await get('/_expo/static/js/web/gone.js')).status, 404);
  for (const path of [
    '/../secret.txt',
    '/..%2fsecret.txt',
    '/%2e%2e/secret.txt',
    '/..%5csecret.txt',
    '/%00',
    '/%',
  ]) {
    // Either outcome keeps `secret.txt` inside: a refusal, or the start page with its 18 bytes.
    // The secret itself would have 6.
    const { status, size } = await get(path);
    assert.ok(status === 400 || size === 18, `${path}: ${status}`);
  }
  // An upgrade skips the routes, so the realtime service has to refuse this one, which brings no
  // key.
  assert.equal((await get('//', { connection: 'upgrade', upgrade: 'websocket' })).status, 401);
  // The key is right, so only the size, above the limit of 104,857 bytes, can cause the refusal.
  const large = await fetch(`${backend.address}/auth/v1/signup`, {
    method: 'POST',
    headers: { apikey: backend.publishableKey },
    body: 'x'.repeat(200_000),
  });
  assert.equal(large.status, 413);
  assert.equal((await fetch(`${backend.address}/rest/v1/lists`)).status, 401);
});

test('a function gets the request and its settings', async () => {
  write(
    'functions/greet/handler.ts',
    `export default async (request: Request, settings: Record<string, string>) =>
    Response.json({ name: (await request.json()).name, place: settings.PLACE });`,
  );
  write('functions/broken/handler.ts', `export default () => { throw new Error('Expected by the test'); };`);
  const answer = functionService(() => ({ PLACE: 'here' }), {}, join(folder, 'functions'));
  const call = (name: string) =>
    answer(new Request(`http://localhost/functions/v1/${name}`, { method: 'POST', body: '{"name":"Ann"}' }));
  assert.deepEqual(await (await call('greet')).json(), { name: 'Ann', place: 'here' });
  // An error thrown by a function becomes a 500, while an unknown name and one with an encoded
  // slash are both simply not found.
  assert.deepEqual(
    [(await call('broken')).status, (await call('missing')).status, (await call('..%2fgreet')).status],
    [500, 404, 404],
  );
});
