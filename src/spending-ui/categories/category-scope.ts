import type { Wallet } from '@/spending/records';

/** Where a category can be used: in every wallet or in the ticked ones. */
export type WalletLimit = { everywhere: boolean; ticked: readonly string[] };

/** The wallets to limit a category to, none for everywhere; null while nothing usable is ticked. */
export function scopeToSave(
  { everywhere, ticked }: WalletLimit,
  writable: readonly Pick<Wallet, 'id'>[],
): readonly string[] | null {
  if (everywhere) return [];
  const usable = writable.filter(({ id }) => ticked.includes(id)).map(({ id }) => id);
  return usable.length > 0 ? usable : null;
}

export function sameWallets(before: readonly string[], after: readonly string[]): boolean {
  return before.length === after.length && after.every((id) => before.includes(id));
}
