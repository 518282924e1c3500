import { act, renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { AppStandIn } from './app-stand-in';
import { failed, type Outcome, succeeded } from './outcome';
import { useRead } from './read';
import { withTimeout } from './requests';

let mockInSight = true;
jest.mock('expo-router', () => ({ useIsFocused: () => mockInSight }));

it('keeps the rows held when they are read again as they were, so that a long list is not drawn anew', async () => {
  let rows = [{ id: 'a', amount: 1 }];
  const { result } = await renderHook(() => useRead('rows', async () => succeeded(structuredClone(rows))), {
    wrapper: AppStandIn,
  });
  const held = result.current.data;
  expect(held).toEqual(rows);
  await act(() => result.current.reload());
  expect(result.current.data).toBe(held);
  rows = [{ id: 'a', amount: 2 }];
  await act(() => result.current.reload());
  expect(result.current.data).toEqual(rows);
});

it('reads again for a screen that comes back only what may have changed meanwhile', async () => {
  let app = { wealthVersion: 1 };
  const read = jest.fn(async (): Promise<Outcome<number>> => succeeded(1));
  const { rerender } = await renderHook(() => useRead('rows', read), {
    wrapper: ({ children }: PropsWithChildren) => <AppStandIn {...app}>{children}</AppStandIn>,
  });
  async function readsOnReturn(meanwhile: () => unknown = () => {}) {
    read.mockClear();
    mockInSight = false;
    await rerender({});
    await meanwhile();
    await rerender({});
    mockInSight = true;
    await rerender({});
    return read.mock.calls.length;
  }

  expect(read).toHaveBeenCalledTimes(1);
  expect(await readsOnReturn()).toBe(0);
  expect(await readsOnReturn(() => (app = { wealthVersion: 2 }))).toBe(1);
  const write = withTimeout(async () => new Response(null, { status: 204 }));
  expect(await readsOnReturn(() => write('http://backend/rest/v1/assets', { method: 'PATCH' }))).toBe(1);
  expect(await readsOnReturn()).toBe(0);

  read.mockResolvedValueOnce(failed({ message: 'away' }));
  expect(await readsOnReturn(() => (app = { wealthVersion: 3 }))).toBe(1);
  expect(await readsOnReturn()).toBe(1);
});
