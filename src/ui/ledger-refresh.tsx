import { useState } from 'react';
import { RefreshControl, type RefreshControlProps } from 'react-native';

import { useApp } from '@/core/app-state';
import { pullLedgers } from '@/core/ledger-pull';
import { colors } from '@/ui/theme';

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

type LedgerRefreshProps = Omit<RefreshControlProps, 'refreshing'> & {
  /** Reads the screen's own rows. */
  reload?: () => unknown;
};

/** The same as the `refreshControl` of a scroll view, which adds props of its own. */
export function LedgerRefresh({ reload, ...props }: LedgerRefreshProps) {
  const pull = useLedgerRefresh(reload);
  return <RefreshControl {...props} {...pull} tintColor={colors.green} colors={[colors.green]} />;
}
