import { addDays } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import type { Wallet } from '@/spending/records';
import { heldOn } from '@/spending/totals';
import { WINDOW_END } from '@/spending/txn-window';

/** The wallets in view that totals count: one left out of them counts only when it was picked itself. */
export function useSummedWallets(): readonly Wallet[] {
  const { scope, pickedWallet } = useHf();
  return scope.filter((wallet) => pickedWallet || !wallet.exclude_from_total);
}

/** What they held together at the end of a day; null while that is not known. */
export function useHeldOn(day: string): number | null {
  const today = useToday();
  const wallets = useSummedWallets();
  const later = useHfTxns(addDays(day, 1), WINDOW_END);
  if (day < today && (later.loading || later.truncated || later.incomplete)) return null;
  return heldOn(wallets, later.rows, day, today);
}
