import { AppState, type AppStateStatus } from 'react-native';

import { supabase } from './backend';
import { pulseFilter, watchLedger, watchSession } from './triggers';

const listeners = new Set<(state: AppStateStatus) => void>();
const changeTo = (state: AppStateStatus) => {
  AppState.currentState = state;
  for (const listener of listeners) listener(state);
};

beforeEach(() => {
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
  const check = jest.spyOn(supabase.auth, 'getUser').mockRejectedValue(new Error('offline'));
  const stop = watchSession();
  const after = (ms: number, checks: number, state: AppStateStatus = 'active') => {
    jest.advanceTimersByTime(ms);
    changeTo(state);
    expect(check).toHaveBeenCalledTimes(checks);
  };
  after(10_000, 0);
  after(10_000, 1);
  after(5_000, 1, 'background');
  after(200_000, 2);
  after(20_000, 3);
  stop();
  after(500_000, 3);
});

/** Joins a channel whose changes and states the test reports. */
function watch(loadEnd: number | null = null) {
  const refresh = jest.fn();
  const report = { change: () => {}, status: (_status: string) => {} };
  const channel = supabase.channel('test');
  jest.spyOn(supabase, 'channel').mockReturnValue(channel);
  const removed = jest.spyOn(supabase, 'removeChannel').mockResolvedValue('ok');
  Object.assign(channel, {
    on: (_type: string, _filter: object, change: () => void) => {
      report.change = change;
      return channel;
    },
    subscribe: (status: (state: string) => void) => {
      report.status = status;
      return channel;
    },
  });
  const stop = watchLedger('home', 'me', refresh, () => loadEnd);
  return { refresh, report, removed, stop };
}

test('three changes in a row cause one refresh, 1.2 seconds after the last', async () => {
  const { refresh, report, removed, stop } = watch();
  await jest.advanceTimersByTimeAsync(0);
  for (let change = 0; change < 3; change++) {
    report.change();
    jest.advanceTimersByTime(500);
  }
  jest.advanceTimersByTime(699);
  expect(refresh).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(refresh).toHaveBeenCalledTimes(1);

  report.change();
  stop();
  report.change();
  await jest.advanceTimersByTimeAsync(5000);
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(removed).toHaveBeenCalledTimes(1);
});

test('a broken connection that returns may have missed changes', async () => {
  const { refresh, report, stop } = watch();
  await jest.advanceTimersByTimeAsync(0);
  report.status('SUBSCRIBED');
  jest.advanceTimersByTime(5000);
  expect(refresh).not.toHaveBeenCalled();
  report.status('CHANNEL_ERROR');
  report.status('SUBSCRIBED');
  jest.advanceTimersByTime(5000);
  expect(refresh).toHaveBeenCalledTimes(1);
  stop();
});

test('a connection that took long to come may have missed changes too', async () => {
  const { refresh, report, stop } = watch();
  await jest.advanceTimersByTimeAsync(3000);
  report.status('SUBSCRIBED');
  jest.advanceTimersByTime(5000);
  expect(refresh).toHaveBeenCalledTimes(1);
  stop();
});

test.each([
  [1_000_000 - 59_000, 0],
  [1_000_000 - 60_000, 1],
  [null, 0],
])('a return to the app with figures of %s refreshes %i times', (loadEnd, times) => {
  const { refresh, stop } = watch(loadEnd);
  changeTo('active');
  jest.advanceTimersByTime(1200);
  expect(refresh).toHaveBeenCalledTimes(times);
  stop();
});

test('the filter names the household once it is known', () => {
  expect(pulseFilter(null, 'me')).toBe('id=eq.me');
  expect(pulseFilter('home', 'me')).toBe('id=in.(home,me)');
});
