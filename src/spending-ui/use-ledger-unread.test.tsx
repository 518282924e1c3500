import { renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { HfStandIn } from '@/spending/hf-stand-in';
import { wallet } from '@/spending/jest-rows';
import type { LedgerState } from '@/spending/ledger-state';

import { useLedgerUnread } from './use-ledger-unread';

const offline = { message: 'Failed to fetch' };
const empty: Partial<LedgerState> = { currencyPending: null };

test('an empty ledger stays open when a later reading fails, one never read does not open', async () => {
  let state: Partial<LedgerState> = { loading: true };
  const wrapper = ({ children }: PropsWithChildren) => <HfStandIn {...state}>{children}</HfStandIn>;
  const { result, rerender } = await renderHook(() => useLedgerUnread(), { wrapper });
  const unreadWith = async (next: Partial<LedgerState>) => {
    state = next;
    await rerender(undefined);
    return result.current;
  };
  expect(result.current).toBe(true);
  expect(await unreadWith({ ...empty, error: offline })).toBe(true);
  expect(await unreadWith({ ...empty, error: offline, wallets: [wallet('cash')] })).toBe(true);
  expect(await unreadWith(empty)).toBe(false);
  expect(await unreadWith({ ...empty, error: offline })).toBe(false);
  // Somebody else has signed in.
  expect(await unreadWith({ loading: true })).toBe(true);
  expect(await unreadWith({ ...empty, error: offline })).toBe(true);
});
