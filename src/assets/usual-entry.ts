import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { type Outcome, succeeded } from '@/core/outcome';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { Cashflow } from '@/core/records';
import { fetchTiedFlows } from '@/spending/wealth-requests';

import { fetchCashflows } from './cashflow-requests';
import type { TxnDraft, TxnView } from './txn-draft';
import { txnKind } from './txn-plan';

const REMEMBERED_DAYS = 365;

/** Of two amounts that are alike, the larger is at most so many times the smaller. */
const ALIKE = 2;

/** What was recorded of the assets since a day, but for money invested from a spending wallet. */
async function fetchRecordedHere(
  assetIds: readonly string[],
  from: string,
): Promise<Outcome<readonly Cashflow[]>> {
  const [flows, tied] = await Promise.all([
    fetchCashflows(assetIds, { from, to: null }),
    fetchTiedFlows(from),
  ]);
  if (flows.error) return flows;
  if (tied.error) return tied;
  return succeeded(flows.data.rows.filter(({ id, type }) => type === 'Out' || !tied.data.has(id)));
}

/**
 * Whether the person has moved about as much in the asset the same way within a year, like what they save each month: what such
 * an entry may be mistaken for was said then. So it is until that is known, or a note would come and go. All assets are read
 * at once, so that nothing moves when another is chosen.
 */
export function useIsUsual({ type }: TxnDraft, { source, amount }: TxnView): boolean {
  const { session, assets } = useApp();
  const from = addDays(useToday(), -REMEMBERED_DAYS);
  const { data: recorded = [], waiting } = useRead('recorded here', () =>
    fetchRecordedHere(
      assets.map(({ id }) => id),
      from,
    ),
  );
  // Nobody sells a home bit by bit: rent taken out of it each month is wrong each time.
  if (type !== 'In' && source?.category === 'RealEstate') return false;
  const now = Number(amount);
  const isAlike = (entry: Cashflow) =>
    entry.asset_id === source?.id &&
    entry.created_by === session?.user.id &&
    !entry.is_opening &&
    entry.type === (type === 'In' ? 'In' : 'Out') &&
    entry.kind === txnKind(type) &&
    Math.max(entry.amount, now) <= ALIKE * Math.min(entry.amount, now);
  return waiting || recorded.some(isAlike);
}
