import { createContext, type PropsWithChildren, use, useEffect, useState, useSyncExternalStore } from 'react';

import { AppContext, useApp } from '@/core/app-state';
import type { BackendError } from '@/core/outcome';

import { createLedgerStore } from './ledger-store';
import type { HfValue } from './ledger-value';
import type { Category, Txn } from './records';
import { covers, sliceTxns, windowTruncatedFor } from './txn-window';
import { filterableCategories } from './wallets';

export const HfContext = createContext<HfValue | null>(null);

/** Holds the signed-in person's spending ledger for the whole app. */
export function HfProvider({ children }: PropsWithChildren) {
  const app = use(AppContext);
  if (!app) throw new Error('HfProvider phải nằm trong <AppProvider>');
  const [store] = useState(() => createLedgerStore(app));
  useEffect(() => store.start(), [store]);
  return (
    <HfContext value={useSyncExternalStore(store.subscribe, store.value, store.value)}>{children}</HfContext>
  );
}

export function useHf(): HfValue {
  const value = use(HfContext);
  if (!value) throw new Error('useHf() phải nằm trong <HfProvider> (app/_layout).');
  return value;
}

/** For the spending layout and every spending screen outside it: until one is open, nothing is read. */
export function useHfActive(): void {
  const { activate } = useHf();
  useEffect(activate, [activate]);
}

export type HfTxns = {
  rows: readonly Txn[];
  loading: boolean;
  /** The range holds more rows than the app reads; the oldest are missing. */
  truncated: boolean;
  /** Why the last read failed; the rows are those held before. */
  error: BackendError | null;
  /** The range could not be read: sums over these rows would be wrong. */
  incomplete: boolean;
};

const none: readonly Txn[] = [];

/** The entries of a range, newest first, from the window that all screens share. */
export function useHfTxns(from: string, to: string): HfTxns {
  const { txnWindow, ensureTxns } = useHf();
  const covered = covers(txnWindow, from, to);
  // Not once a range: a screen that stays open while its person signs out and in again has to ask anew.
  useEffect(() => {
    if (!covered) ensureTxns(from, to);
  });
  if (!covered || !txnWindow)
    return { rows: none, loading: true, truncated: false, error: null, incomplete: false };
  return {
    rows: sliceTxns(txnWindow.rows, from, to),
    loading: false,
    truncated: windowTruncatedFor(txnWindow, from),
    error: txnWindow.error,
    incomplete: txnWindow.readFrom === null || from < txnWindow.readFrom,
  };
}

/** The categories to offer as filters for these entries. */
export function useFilterableCategories(rows: readonly Txn[]): readonly Category[] {
  const { categories, categoryScopes, pickedWallet } = useHf();
  const { session } = useApp();
  return filterableCategories(
    categories,
    session?.user.id ?? null,
    rows.map((row) => row.category_id),
    pickedWallet,
    categoryScopes,
  );
}
