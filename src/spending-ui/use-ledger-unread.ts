import { useState } from 'react';

import { useHf } from '@/spending/hf-provider';

/**
 * Whether there is nothing to show yet: unread lists would look empty, and amounts of another currency would stand under
 * the wrong sign. Lists that were read stay open when a later reading fails, even empty ones. `lists` are those that the
 * screen shows, else the wallets and categories.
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
