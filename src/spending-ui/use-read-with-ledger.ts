import type { Read } from '@/core/read';
import { useHf } from '@/spending/hf-provider';

import { useLedgerUnread } from './use-ledger-unread';

/** What a screen reads beside the ledger and shows with its categories and wallets: there is nothing without them. */
export function useReadWithLedger<T>(read: Read<T>): Read<T> {
  const { error, reload } = useHf();
  const unread = useLedgerUnread();
  return unread ? { data: undefined, error, waiting: error === null, reload } : read;
}
