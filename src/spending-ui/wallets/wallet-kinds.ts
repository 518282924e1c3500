import type { WalletKind } from '@/spending/records';

/** In the order in which they are offered. */
const WALLET_KINDS: readonly WalletKind[] = ['cash', 'bank', 'ewallet', 'credit_card'];

/** From money held to money owed, or back. */
export function crossesCard(from: WalletKind, to: WalletKind): boolean {
  return (from === 'credit_card') !== (to === 'credit_card');
}

/** A wallet in use never turns from money held into money owed. */
export function allowedWalletKinds(saved: WalletKind | undefined, used: boolean): readonly WalletKind[] {
  if (saved === undefined || !used) return WALLET_KINDS;
  return WALLET_KINDS.filter((kind) => !crossesCard(saved, kind));
}

/** `count` is undefined until it is known, and null where it could not be read. */
export function walletHasTxns(isNew: boolean, count: number | null | undefined): boolean {
  if (isNew || count === null) return false;
  return count === undefined || count > 0;
}
