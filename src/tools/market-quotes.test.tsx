/*
 * Tests the two market hooks with server answers that the test releases by hand. Each mocked call
 * leaves its resolver in a list, so answers can arrive late or out of order. The first test
 * follows prices through a failure, overlapping refreshes and a second mount; the second follows
 * the stored currency through a slow read.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';
import { act, renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { AppStandIn } from '@/core/app-stand-in';
import type { ServerAnswer } from '@/core/server-call';
import { deviceKeys } from '@/core/storage';

import { useMarketCurrency, useMarketQuotes } from './market-quotes';

type Answer = (answer: ServerAnswer) => void;
/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only when
 * their names start with `mock`. The index of a resolver is the number of its call, from 0.
 */
const mockWaiting: Answer[] = [];
jest.mock('@/core/server-call', () => ({
  answerOf: () => new Promise<ServerAnswer>((resolve) => mockWaiting.push(resolve)),
}));

const session = { user: { id: 'lan' } } as Session;
const inApp = ({ children }: PropsWithChildren) => <AppStandIn session={session}>{children}</AppStandIn>;
const priced = (price: number): ServerAnswer => ({
  body: { status: 'ok', quotes: [{ symbol: 'USDVND', price, fetchedAt: '2026-03-01T00:00:00Z' }] },
  httpStatus: null,
});
/**
 * The status is fine but `quotes` is no array, so parsing finds no price and reports `error`.
 */
const broken: ServerAnswer = { body: { status: 'ok', quotes: 'none' }, httpStatus: null };
const answer = (call: number, given: ServerAnswer) => act(async () => mockWaiting[call]?.(given));

test('the last good prices stay through a failure, and a late answer does not replace a newer one', async () => {
  const { result } = await renderHook(() => useMarketQuotes(), { wrapper: inApp });
  const price = () => result.current.data?.quotes[0]?.price;
  expect(result.current.loading).toBe(true);
  await answer(0, priced(25_000));
  expect(result.current).toMatchObject({ loading: false, fail: null });

  await act(async () => result.current.refresh());
  expect(result.current.refreshing).toBe(true);
  await answer(1, broken);
  expect(result.current).toMatchObject({ refreshing: false, fail: 'error' });
  expect(price()).toBe(25_000);

  // Each refresh has its own `act`, so that the effect runs twice and makes calls 2 and 3. In a
  // single `act` both would be batched into one call.
  await act(async () => result.current.refresh());
  await act(async () => result.current.refresh());
  await answer(3, priced(26_000));
  // Call 2 was marked late when the effect ran again for call 3, so its 24,000 never reaches the
  // hook's state.
  await answer(2, priced(24_000));
  expect(price()).toBe(26_000);

  // Opened again soon after, the screen has its prices without asking.
  const again = await renderHook(() => useMarketQuotes(), { wrapper: inApp });
  expect(again.result.current.data).not.toBeNull();
  // One call for the first mount and three for the refreshes; a fifth would mean that the held
  // answer was not used.
  expect(mockWaiting).toHaveLength(4);
});

test('the currency of prices is remembered, and reading it late undoes no choice', async () => {
  await deviceKeys.marketCurrency('lan').write('EUR');
  const { result } = await renderHook(() => useMarketCurrency(), { wrapper: inApp });
  expect(result.current[0]).toBe('EUR');
  await act(async () => result.current[1]('JPY'));
  expect(await deviceKeys.marketCurrency('lan').read()).toBe('JPY');

  const stored = Promise.withResolvers<string | null>();
  // Holds up only the next read, so it has to be set just before the hook mounts.
  jest.spyOn(AsyncStorage, 'getItem').mockReturnValueOnce(stored.promise);
  const slow = await renderHook(() => useMarketCurrency(), { wrapper: inApp });
  await act(async () => slow.result.current[1]('USD'));
  // The stored JPY arrives after USD was chosen for the same user, and the hook keeps the choice.
  await act(async () => stored.resolve('JPY'));
  expect(slow.result.current[0]).toBe('USD');
});
