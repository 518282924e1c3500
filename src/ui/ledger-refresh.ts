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

  async function onRefresh() {
    setRefreshing(true);
    const running = [async () => refresh(), pullLedgers, async () => reload?.()].map((run) => run());
    await Promise.all(running).catch(() => {});
    setRefreshing(false);
  }

  return { refreshing, onRefresh };
}
