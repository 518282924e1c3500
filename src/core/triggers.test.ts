/*
 * Checks when the watchers ask the backend and when they call for a refresh. Time is faked, and
 * app states and channel events are reported by hand, so each delay can be tested to the
 * millisecond. `watch` starts the ledger watcher on a stubbed channel and hands back its spies and
 * the means to report events. Where promises lie between timers, time has to be advanced with the
 * async calls, or the steps after an await would not have run yet.
 */
import { AppState, type AppStateStatus } from 'react-native';

import { supabase } from './backend';
import * as pulse from './pulse';
import { FIRST_TRY_MS } from './reconnected';
import { withTimeout } from './requests';
import { fixToday } from './today';
import { ASK_EVERY_MS, pulseFilter, REJOIN_AFTER_MS, watchLedger, watchSession } from './triggers';

const listeners = new Set<(state: AppStateStatus) => void>();
const changeTo = (state: AppStateStatus) => {
  // Set before the listeners run, since the watchers' timers read the current state rather than
  // the one they are told.
  AppState.currentState = state;
  for (const listener of listeners) listener(state);
};

beforeEach(() => {
  // A fixed start lets the tests below write the age of figures as a difference from 1,000,000.
  jest.useFakeTimers({ now: 1_000_000 });
  listeners.clear();
  AppState.currentState = 'active';
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_kind, listener) => {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  });
});

afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

test('the session is checked while the app is used, never twice within 15 seconds', () => {
  // A check that fails must not stop the later ones, so each one here is rejected.
  const check = jest.spyOn(supabase.auth, 'getUser').mockRejectedValue(new Error('offline'));
  const stop = watchSession();
  const after = (ms: number, checks: number, state: AppStateStatus = 'active') => {
    jest.advanceTimersByTime(ms);
    changeTo(state);
    expect(check).toHaveBeenCalledTimes(checks);
  };
  // Ten seconds after the start is within the gap of 15, which counts from the start of watching.
  after(10_000, 0);
  after(10_000, 1);
  after(5_000, 1, 'background');
  // The timer's turn at 120 seconds passes in the background without a check; the return at 225
  // makes the second.
  after(200_000, 2);
  // The timer's turn at 240 seconds comes exactly 15 after the last check, which is enough. The
  // return at 245 is then too early and adds none.
  after(20_000, 3);
  stop();
  after(500_000, 3);
});

const noSession: Awaited<ReturnType<typeof supabase.auth.getSession>> = {
  data: { session: null },
  error: null,
};

/** Joins a channel whose changes, messages and states the test reports. */
async function watch(loadEnd: number | null = null) {
  const refresh = jest.fn();
  // Does nothing until the watcher has joined; `on` and `subscribe` below then put its own
  // handlers here.
  const report = {
    change: (_change: object) => {},
    system: (_message: object) => {},
    status: (_status: string) => {},
  };
  const session = { access_token: 'fresh' };
  const asked = jest.spyOn(supabase.auth, 'getSession');
  asked.mockImplementation(async () => Object.assign({}, noSession, { data: { session } }));
  jest.spyOn(supabase.realtime, 'setAuth').mockResolvedValue();
  // Made before `channel` is replaced, as the replacement hands out this one at each join.
  const channel = supabase.channel('test');
  const joined = jest.spyOn(supabase, 'channel').mockReturnValue(channel);
  const removed = jest.spyOn(supabase, 'removeChannel').mockResolvedValue('ok');
  Object.assign(channel, {
    on: (type: string, _filter: object, hear: () => void) => {
      // The watcher listens to two kinds of event: its system messages keep their name, and the
      // row changes go under `change`.
      Object.assign(report, { [type === 'system' ? type : 'change']: hear });
      return channel;
    },
    subscribe: (status: (state: string) => void) => {
      // Joining reports no state by itself, so each test decides when and whether the channel
      // counts as subscribed.
      report.status = status;
      return channel;
    },
  });
  const stop = watchLedger('home', 'me', refresh, () => loadEnd);
  // Joining waits for the former channel to leave and for the session; this lets those promises
  // settle, so that the handlers are in place.
  await jest.advanceTimersByTimeAsync(0);
  return { refresh, report, asked, joined, removed, stop };
}

/**
 * The `entries` field is what the watcher knows a full row by.
 */
const counts = (entries: number) => ({ id: 'me', wealth: 1, lists: 1, entries });

test('three changes in a row cause one refresh, 1.2 seconds after the last', async () => {
  const { refresh, report, removed, stop } = await watch();
  for (let change = 0; change < 3; change++) {
    report.change({ new: counts(change) });
    jest.advanceTimersByTime(500);
  }
  // The changes came at 0, 500 and 1000 ms and the clock stands at 1500, so the look is due at
  // 2200: 699 is one short.
  jest.advanceTimersByTime(699);
  expect(refresh).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(refresh.mock.calls).toEqual([[{ returned: false, rows: [0, 1, 2].map(counts) }]]);

  // A change that does not say what it is.
  report.change({ new: {} });
  // A known row after an unknown one does not bring the list back: `rows` stays null until the
  // next look.
  report.change({ new: counts(3) });
  jest.advanceTimersByTime(1200);
  expect(refresh).toHaveBeenLastCalledWith({ returned: false, rows: null });

  report.change({ new: counts(4) });
  stop();
  report.change({ new: counts(5) });
  // Leaving the channel happens in a promise, hence the async call. Neither the change waiting at
  // the stop nor the one after it may cause a look.
  await jest.advanceTimersByTimeAsync(5000);
  expect(refresh).toHaveBeenCalledTimes(2);
  expect(removed).toHaveBeenCalledTimes(1);
});

test('each time that changes begin to be told, those before may have been missed', async () => {
  const { refresh, report, stop } = await watch();
  const ready = { extension: 'postgres_changes', status: 'ok' };
  for (const [message, refreshes] of [
    [{ ...ready, status: 'error' }, 0],
    [ready, 1],
    [ready, 2],
  ] as const) {
    report.status('SUBSCRIBED');
    // Long enough for a look to show if being subscribed alone caused one; it must wait for the
    // system's message.
    jest.advanceTimersByTime(5000);
    report.system(message);
    jest.advanceTimersByTime(5000);
    expect(refresh).toHaveBeenCalledTimes(refreshes);
  }
  stop();
});

test('where no live connection gets through, it asks now and then', async () => {
  const ask = jest.spyOn(pulse, 'fetchPulseRows').mockResolvedValue([counts(1)]);
  const { refresh, report, stop } = await watch();
  const after = async (asked: number, refreshed: number) => {
    // One asking turn and the 1.2 seconds until its look. The surplus adds up to 6 seconds over
    // the five calls, so each still holds a single turn.
    await jest.advanceTimersByTimeAsync(ASK_EVERY_MS + 1200);
    expect([ask, refresh].map(({ mock }) => mock.calls.length)).toEqual([asked, refreshed]);
  };
  await after(0, 0);
  report.status('CHANNEL_ERROR');
  await after(1, 1);
  expect(refresh).toHaveBeenCalledWith({ returned: false, rows: [counts(1)] });
  ask.mockResolvedValue(null);
  // No answer is asked for again at the next turn but causes no look.
  await after(2, 1);
  report.system({ extension: 'postgres_changes', status: 'ok' });
  // The look comes from the channel's message, and the asking ends with it.
  await after(2, 2);
  report.system({ extension: 'postgres_changes', status: 'error' });
  await after(3, 2);
  stop();
});

test('a channel that the backend closed is joined again as soon as there is a session', async () => {
  const { report, asked, joined, stop } = await watch();
  expect(joined).toHaveBeenCalledTimes(1);
  // Two tries in a row find no session: first there is none, then asking for it fails. Both must
  // lead to another try.
  asked.mockResolvedValueOnce(noSession).mockRejectedValueOnce(new Error('offline'));
  report.status('CLOSED');
  await jest.advanceTimersByTimeAsync(2 * REJOIN_AFTER_MS);
  // Three askings, the first from the start, but still the one channel.
  expect([asked, joined].map(({ mock }) => mock.calls.length)).toEqual([3, 1]);
  await jest.advanceTimersByTimeAsync(REJOIN_AFTER_MS);
  expect(joined).toHaveBeenCalledTimes(2);
  stop();
  // After the stop a closed channel must not set a new timer.
  report.status('CLOSED');
  await jest.advanceTimersByTimeAsync(REJOIN_AFTER_MS);
  expect(joined).toHaveBeenCalledTimes(2);
});

// The clock stands at 1,000,000, so the figures are 59 seconds old, exactly 60, or not loaded yet.
// Only from 60 on is it a return.
test.each([
  [1_000_000 - 59_000, 0],
  [1_000_000 - 60_000, 1],
  [null, 0],
])('a return to the app with figures of %s refreshes %i times', async (loadEnd, times) => {
  const { refresh, report, stop } = await watch(loadEnd);
  changeTo('active');
  // A change told meanwhile makes it no less a return.
  report.change({ new: counts(1) });
  jest.advanceTimersByTime(1200);
  // The change reported above causes a look in each case; the age decides what the look says. Both
  // causes fall into one call.
  const expected = times === 1 ? { returned: true, rows: null } : { returned: false, rows: [counts(1)] };
  expect(refresh.mock.calls).toEqual([[expected]]);
  stop();
});

test('the filter names the household once it is known', () => {
  expect(pulseFilter(null, 'me')).toBe('id=eq.me');
  expect(pulseFilter('home', 'me')).toBe('id=in.(home,me)');
});

test('a new day is looked at as soon as it has come, be it on the return to the app', async () => {
  fixToday('2026-12-31');
  const { refresh, stop } = await watch();
  jest.advanceTimersByTime(200_000);
  expect(refresh).not.toHaveBeenCalled();
  fixToday('2027-01-01');
  // Covers the wait until the new day is noticed and the 1.2 seconds after it.
  jest.advanceTimersByTime(62_000);
  expect(refresh.mock.calls).toEqual([[{ returned: false, rows: null }]]);
  fixToday('2027-01-02');
  // No figures were loaded here, so the return alone would refresh nothing; the look is due to the
  // date.
  changeTo('active');
  jest.advanceTimersByTime(1200);
  expect(refresh).toHaveBeenCalledTimes(2);
  stop();
  // Frees the date for other tests, and the faked clock's day is another one, which a stopped
  // watcher must not act on.
  fixToday();
  jest.advanceTimersByTime(62_000);
  expect(refresh).toHaveBeenCalledTimes(2);
});

test('after a request without an answer a phone asks until one comes, and then reads all anew', async () => {
  const nobody = jest.fn().mockRejectedValue(new Error('offline'));
  const ask = jest.spyOn(pulse, 'fetchPulseRows').mockResolvedValue(null);
  const { refresh, stop } = await watch();
  const after = async (ms: number, asked: number, refreshed: number) => {
    await jest.advanceTimersByTimeAsync(ms);
    expect([ask, refresh].map(({ mock }) => mock.calls.length)).toEqual([asked, refreshed]);
  };
  // The channel counts as working throughout, so the asking seen below comes from the failed
  // requests.
  await after(200_000, 0, 0);
  for (let request = 0; request < 3; request++)
    await expect(withTimeout(nobody)('https://example.com')).rejects.toThrow('Network request failed');
  // Three failures start one round of asking, not three. Null is no answer, so nothing is
  // refreshed.
  await after(FIRST_TRY_MS, 1, 0);
  changeTo('background');
  // In the background the asking rests.
  await after(200_000, 1, 0);
  changeTo('active');
  // An empty list is an answer, though it holds no rows.
  ask.mockResolvedValue([]);
  await after(2 * FIRST_TRY_MS + 1200, 2, 1);
  expect(refresh).toHaveBeenCalledWith({ returned: true, rows: null });
  // Once answered, the asking is over.
  await after(200_000, 2, 1);
  stop();
});
