import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { type Outcome, succeeded } from '@/core/outcome';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { Cashflow } from '@/core/records';
import { fetchAssetFlowDirs } from '@/spending/wealth-requests';

import { fetchCashflows } from './cashflow-requests';
import type { TxnDraft, TxnView } from './txn-draft';
import { txnKind } from './txn-plan';

const REMEMBERED_DAYS = 365;

/** Of two amounts that are alike, the larger is at most so many times the smaller. */
const ALIKE = 2;

/** What was recorded of an asset since a day, but for money invested from a spending wallet. */
async function fetchRecordedHere(assetId: string, from: string): Promise<Outcome<readonly Cashflow[]>> {
  const [flows, wallets] = await Promise.all([
    fetchCashflows([assetId], { from, to: null }),
    fetchAssetFlowDirs(assetId),
  ]);
  if (flows.error) return flows;
  if (wallets.error) return wallets;
  return succeeded(flows.data.rows.filter(({ id }) => wallets.data.get(id) !== 'invest'));
}

/**
 * Whether the person has moved about as much in the asset the same way within a year, like what they save each month: what such
 * an entry may be mistaken for was said then. So it is until that is known, or a note would come and go.
 */
export function useIsUsual({ type }: TxnDraft, { source, amount }: TxnView): boolean {
  const { session } = useApp();
  const from = addDays(useToday(), -REMEMBERED_DAYS);
  const { data: recorded = [], waiting } = useRead(source?.id ?? null, () =>
    fetchRecordedHere(source?.id ?? '', from),
  );
  const now = Number(amount);
  const isAlike = (entry: Cashflow) =>
    entry.created_by === session?.user.id &&
    !entry.is_opening &&
    entry.type === (type === 'In' ? 'In' : 'Out') &&
    entry.kind === txnKind(type) &&
    Math.max(entry.amount, now) <= ALIKE * Math.min(entry.amount, now);
  return waiting || recorded.some(isAlike);
}
