import { useApp } from '@/core/app-state';
import { useRead } from '@/core/read';

import type { Wallet } from './records';
import { fetchWallets } from './wallet-requests';

/** The person's own wallets, for forms of the wealth ledger. Read ahead of the fields, so that these don't move. */
export function useOwnWallets(): readonly Wallet[] {
  const userId = useApp().session?.user.id;
  const { data } = useRead('wallets', () => fetchWallets(userId));
  return data?.wallets.filter(({ owner_id }) => owner_id === userId) ?? [];
}
