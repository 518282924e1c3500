import { useRead } from '@/core/read';

import { type HfTxns, useHf, useHfTxns } from './hf-provider';
import { fetchTxns } from './txn-requests';

/**
 * `useHfTxns()` for screens on which any period can be chosen. The shared window has room for the latest entries only: what a
 * period has from before them, in a book of many years, is read for that period alone.
 */
export function usePeriodTxns(from: string, to: string): HfTxns {
  const held = useHfTxns(from, to);
  const { txnWindow, wallets } = useHf();
  // Of the oldest day itself some may be missing, too.
  const oldest = held.truncated ? txnWindow?.rows.at(-1)?.occurred_on : undefined;
  const until = oldest && (oldest < to ? oldest : to);
  const older = useRead(
    until ? `entries ${from} ${until}` : null,
    () => fetchTxns(from, until ?? to),
    undefined,
    wallets,
  );
  if (!until) return held;
  const { data, waiting, error } = older;
  return {
    rows: data ? [...held.rows.filter(({ occurred_on: day }) => day > until), ...data.rows] : [],
    loading: waiting,
    truncated: data?.truncated ?? false,
    error: error ?? held.error,
    incomplete: !data && !waiting,
  };
}
