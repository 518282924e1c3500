import { act, renderHook } from '@testing-library/react-native';

import { onLedgerPull } from '@/core/ledger-pull';

import { useLedgerRefresh } from './ledger-refresh';

const mockRefresh = jest.fn();
jest.mock('@/core/app-state', () => ({ useApp: () => ({ refresh: mockRefresh }) }));

const never = () => new Promise<void>(() => {});
const atOnce = async () => {};

test.each([
  ['the spinner waits for the slowest ledger', atOnce, never, atOnce, true],
  ['it ends when all are there', atOnce, atOnce, atOnce, false],
  [
    'it ends with the first failure, which is reported elsewhere',
    never,
    never,
    () => Promise.reject(new Error()),
    false,
  ],
  ['a screen may reload without a promise', atOnce, atOnce, () => undefined, false],
])('%s', async (_case, household, spending, reload, spinning) => {
  mockRefresh.mockReset().mockImplementation(household);
  const pulled = jest.fn(spending);
  const stop = onLedgerPull(pulled);
  const { result } = await renderHook(() => useLedgerRefresh(reload));

  await act(async () => void result.current.onRefresh());

  expect(mockRefresh).toHaveBeenCalledWith();
  expect(pulled).toHaveBeenCalledTimes(1);
  expect(result.current.refreshing).toBe(spinning);
  stop();
});
