import { addDays } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useHfTxns } from '@/spending/hf-provider';
import type { Txn } from '@/spending/records';

/** As far back as the ledger holds them anyway. */
const DAYS = 730;

/** The entries that tell what funds have paid for. */
export function useFundEntries(): readonly Txn[] {
  const today = useToday();
  return useHfTxns(addDays(today, -DAYS), today).rows;
}
