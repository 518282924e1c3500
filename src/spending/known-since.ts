import { useApp } from '@/core/app-state';

import { useHf } from './hf-provider';
import type { Wallet } from './records';
import { knownSince, ownSince } from './totals';

const nothingRead = { from: '9999-12-31', rows: [] };

/** The first day that these wallets tell of, by all entries held: those of a period may have others before them. */
export const useKnownSince = (wallets: readonly Wallet[]): string =>
  knownSince(wallets, useHf().txnWindow ?? nothingRead);

/** The same for one person, whose own spending may begin later than a shared wallet. */
export function useOwnSince(wallets: readonly Wallet[]): string {
  const { session } = useApp();
  return ownSince(wallets, useHf().txnWindow ?? nothingRead, session?.user.id ?? '');
}
