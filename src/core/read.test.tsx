import { act, renderHook } from '@testing-library/react-native';

import { AppStandIn } from './app-stand-in';
import { succeeded } from './outcome';
import { useRead } from './read';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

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
