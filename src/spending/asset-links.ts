import { type Read, useRead } from '@/core/read';

import { isWealthWithdrawal } from './cards';
import type { HfTxns } from './hf-provider';
import { fetchInvestLinks } from './wealth-requests';

export type AssetLinks = Pick<Read<ReadonlyMap<string, string>>, 'data' | 'error'>;

/**
 * The assets behind the entries of a range, by cash flow. Where money came back from one, sums depend on them: there the
 * entries load until they are known.
 */
export function useAssetLinks(entries: HfTxns): { entries: HfTxns; links: AssetLinks } {
  const cashflows = entries.rows.flatMap(({ asset_cashflow_id: id }) => id ?? []);
  const links = useRead(cashflows.length > 0 ? `assets of ${cashflows.join()}` : null, () =>
    fetchInvestLinks(cashflows),
  );
  const waiting = links.waiting && entries.rows.some(isWealthWithdrawal);
  return { entries: waiting ? { ...entries, loading: true } : entries, links };
}
