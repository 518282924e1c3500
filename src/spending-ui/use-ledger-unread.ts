import { useState } from 'react';

import { useHf } from '@/spending/hf-provider';

/**
 * Whether there is nothing to show yet: what was never read would look as if it were nothing, and amounts of another
 * currency would stand under the wrong sign. Lists that were read and are empty stay open when a later reading fails,
 * and with them the form in which somebody enters the first of something. Without `lists` it is about the wallets and
 * categories.
 */
export function useLedgerUnread(lists?: readonly (readonly unknown[])[]): boolean {
  const { wallets, categories, currencyPending, loading, error } = useHf();
  const [wasRead, setWasRead] = useState(false);
  const holds =
    wasRead || error === null || (lists ?? [wallets, categories]).every((list) => list.length > 0);
  const isRead = !loading && currencyPending !== undefined && holds;
  if (isRead !== wasRead) setWasRead(isRead);
  return !isRead;
}
