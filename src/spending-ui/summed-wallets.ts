import type { Wallet } from '@/spending/records';

/** The wallets in view that totals count: one left out of them counts only when it was picked itself. */
export function summedWallets(scope: readonly Wallet[], picked: string | null): readonly Wallet[] {
  return scope.filter((wallet) => picked || !wallet.exclude_from_total);
}
