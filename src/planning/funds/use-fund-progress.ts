import { useMoneyDecimals } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import type { Fund } from '@/spending/records';

import { type FundProgress, fundProgress, spentFrom } from './fund-progress';

/** What funds have paid for is told by entries as far back as the ledger holds them anyway. */
const DAYS = 730;

type Plan = Pick<Fund, 'target_amount' | 'due_on'> & { wallet_id: string | null };

/** How a fund stands, also one that is only planned. */
export function useFundProgress(): (plan: Plan) => FundProgress {
  const { walletById, writableWallets } = useHf();
  const today = useToday();
  const decimals = useMoneyDecimals();
  const { rows } = useHfTxns(addDays(today, -DAYS), today);
  return (plan) => {
    const { wallet_id: id } = plan;
    // A wallet that was archived or deleted takes no money, so nothing is asked for a month.
    const isOpen = id === null || writableWallets.some((wallet) => wallet.id === id);
    const wanted = isOpen ? plan : { ...plan, due_on: null };
    const balance = walletById.get(id ?? '')?.balance ?? 0;
    return fundProgress(wanted, balance, today, decimals, spentFrom(rows, wanted, balance, today));
  };
}
