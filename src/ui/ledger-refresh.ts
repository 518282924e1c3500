import { useState } from 'react';

import { useApp } from '@/core/app-state';
import { pullLedgers } from '@/core/ledger-pull';

/** Pull to refresh of both spaces and the screen's own rows; each of them reports its own failure. */
export function useLedgerRefresh(reload?: () => unknown): {
  refreshing: boolean;
  onRefresh: () => Promise<void>;
} {
  const { refresh } = useApp();
  const [refreshing, setRefreshing] = useState(false);

  async function refreshAll() {
    await Promise.all([refresh(), pullLedgers(), reload?.()]);
  }

  async function onRefresh() {
    setRefreshing(true);
    await refreshAll().catch(() => {});
    setRefreshing(false);
  }

  return { refreshing, onRefresh };
}
