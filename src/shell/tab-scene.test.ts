import { standInValue } from '@/core/app-stand-in';
import type { AppValue } from '@/core/app-value';

import { createFollower } from './tab-scene';

const session = { user: { id: 'ann' } } as AppValue['session'];

function source() {
  let value = standInValue({ session });
  const listeners = new Set<() => void>();
  return {
    value: () => value,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    give(next: Partial<AppValue>) {
      value = standInValue(next);
      for (const notify of listeners) notify();
    },
  };
}

test('a tab out of sight follows later, another person and its opening at once', () => {
  jest.useFakeTimers();
  const app = source();
  const follower = createFollower(app);
  const heard = jest.fn();
  follower.subscribe(heard);
  const hidden = () => follower.value().hideBalances;
  let stop = follower.start(true);
  app.give({ session, hideBalances: true });
  expect([hidden(), heard.mock.calls.length]).toEqual([true, 1]);

  stop();
  stop = follower.start(false);
  app.give({ session, hideBalances: false });
  expect([hidden(), heard.mock.calls.length]).toEqual([true, 1]);
  jest.runAllTimers();
  expect([hidden(), heard.mock.calls.length]).toEqual([false, 2]);

  app.give({ session: null });
  expect([follower.value().session, heard.mock.calls.length]).toEqual([null, 3]);

  app.give({ session: null, hideBalances: true });
  stop();
  stop = follower.start(true);
  expect([hidden(), heard.mock.calls.length]).toEqual([true, 4]);
  stop();
  jest.runAllTimers();
  expect(heard).toHaveBeenCalledTimes(4);
  jest.useRealTimers();
});
