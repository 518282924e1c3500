import { fetchAllRows, MAX_ROWS } from './paging';
import {
  abortAllRequests,
  abortRequestsStartedBefore,
  createRequestRegistry,
  followForeground,
  withTimeout,
} from './requests';

/** A transport whose answers wait until the request is cut off. */
function setUp() {
  const clock = { now: 0 };
  const registry = createRequestRegistry(() => clock.now);
  const hanging = ((_input, options) =>
    new Promise((_resolve, reject) => {
      const cut = () => reject(new Error('cut off'));
      if (options?.signal?.aborted) cut();
      options?.signal?.addEventListener('abort', cut);
    })) as typeof fetch;
  const started: { run: () => void; ms: number }[] = [];
  const timers = {
    start: (run: () => void, ms: number) => {
      started.push({ run, ms });
      return setTimeout(() => {}, 0);
    },
    cancel: clearTimeout,
  };
  const send = withTimeout(hanging, timers, registry);
  return { clock, registry, started, timers, send };
}

const base = 'http://backend';

test.each([
  [30_000, `${base}/rest/v1/assets`],
  [90_000, `${base}/functions/v1/ai`],
])('a request is given up after %i ms', async (ms, url) => {
  const { registry, started, send } = setUp();
  const request = send(url, { method: 'POST' });
  expect(started[0]?.ms).toBe(ms);
  expect(registry.live.size).toBe(1);
  started[0]?.run();
  await expect(request).rejects.toThrow('Network request failed');
  expect(registry.live.size).toBe(0);
});

test('the time-out also covers an answer whose body hangs', async () => {
  const { registry, started, timers } = setUp();
  const transport: typeof fetch = async (_input, options) =>
    new Response(
      new ReadableStream({
        start: (body) => options?.signal?.addEventListener('abort', () => body.error(new Error('cut off'))),
      }),
    );
  const response = await withTimeout(transport, timers, registry)(base);
  const text = response.text();
  expect(registry.live.size).toBe(1);
  started[0]?.run();
  await expect(text).rejects.toThrow('Network request failed');
  expect(registry.live.size).toBe(0);
});

test('answers arrive whole and are done with', async () => {
  const { registry, timers } = setUp();
  const answers: typeof fetch = async (url) =>
    url === base ? new Response('{"name":"Vàng"}', { status: 201 }) : new Response(null, { status: 204 });
  const send = withTimeout(answers, timers, registry);
  expect(await (await send(base)).json()).toEqual({ name: 'Vàng' });
  expect((await send(`${base}/none`)).status).toBe(204);
  expect(registry.live.size).toBe(0);
});

test('only reads and token refreshes are cut off', async () => {
  const { registry, send } = setUp();
  const results: Record<string, string> = {};
  const track = (name: string, url: string, method?: string) =>
    send(url, { method }).catch(() => (results[name] = 'cut off'));
  const reads = [
    track('read', base),
    track('head', base, 'head'),
    track('refresh', `${base}/auth/v1/token?grant_type=refresh_token`, 'POST'),
  ];
  void track('write', base, 'PATCH');
  void track('call', `${base}/rest/v1/rpc/pay_debt`, 'POST');
  expect(abortAllRequests(registry)).toBe(3);
  await Promise.all(reads);
  expect(Object.keys(results)).toEqual(['read', 'head', 'refresh']);
  expect(registry.live.size).toBe(2);
  expect(abortRequestsStartedBefore(Infinity, registry)).toBe(0);
});

test("a caller's own cancelled signal ends the request at once", async () => {
  const { registry, send } = setUp();
  await expect(send(base, { signal: AbortSignal.abort() })).rejects.toThrow('Network request failed');
  expect(registry.live.size).toBe(0);
});

test.each([
  [4999, 2],
  [5000, 1],
])('back after %i ms in the background, %i reads go on', async (away, left) => {
  const { clock, registry, send } = setUp();
  const auth = { startAutoRefresh: jest.fn(async () => {}), stopAutoRefresh: jest.fn(async () => {}) };
  const changeTo = followForeground(auth, registry);
  send(base).catch(() => {});
  clock.now = 1000;
  changeTo('inactive');
  changeTo('background');
  send(base).catch(() => {});
  clock.now = 2000;
  changeTo('background');
  expect(auth.startAutoRefresh).not.toHaveBeenCalled();
  clock.now = 1000 + away;
  changeTo('active');
  expect(registry.live.size).toBe(left);
  expect(auth.startAutoRefresh).toHaveBeenCalledTimes(1);
});

test.each([
  [0, 1, false],
  [999, 1, false],
  [1000, 2, false],
  [20_000, 20, true],
])('a list of %i rows takes %i requests', async (length, requests, truncated) => {
  const all = Array.from({ length }, (_, index) => ({ id: `${index}` }));
  const readPage = jest.fn(async (from: number, to: number) => ({
    data: all.slice(from, to + 1),
    error: null,
  }));
  expect(await fetchAllRows(readPage)).toEqual({ rows: all.slice(0, MAX_ROWS), truncated, error: null });
  expect(readPage).toHaveBeenCalledTimes(requests);
});

test('an entry added between two pages brings none twice', async () => {
  const entries = Array.from({ length: 1500 }, (_, index) => ({ id: `${index}` }));
  const readPage = async (from: number, to: number) => {
    const data = entries.slice(from, to + 1);
    entries.unshift({ id: 'new' });
    return { data, error: null };
  };
  expect((await fetchAllRows(readPage)).rows.map(({ id }) => Number(id))).toEqual([...Array(1500).keys()]);
});

test('a page that fails leaves no partial list', async () => {
  const error = { message: 'no', code: '57014', hint: '' };
  const readPage = async (from: number) =>
    from < 2000 ? { data: Array(1000).fill({ id: '0' }), error: null } : { data: null, error };
  expect(await fetchAllRows(readPage)).toEqual({
    rows: [],
    truncated: false,
    error: { message: 'no', code: '57014' },
  });
});
