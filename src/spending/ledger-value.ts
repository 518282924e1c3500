import type { BackendError, Outcome } from '@/core/outcome';
import { remember } from '@/core/remember';
import { keep } from '@/core/unchanged';

import type { LedgerState } from './ledger-state';
import type { Budget, Category, CategoryScopes, Fund, Tag, Wallet } from './records';
import type { CurrencyPending } from './settings-requests';
import { walletsTotal } from './totals';
import type { TxnWindow } from './txn-window';
import { canWriteWallet, ownCategories, resolveWalletView } from './wallets';

/** What screens can do with the ledger. These functions stay the same for the app's whole life. */
export type HfOperations = {
  /** Chooses the wallets that the screens show: a wallet's id or one of the three views. */
  setView: (view: string) => void;
  /** These two show at once and are saved then; an inclusion that was not saved turns back. */
  setPayday: (payday: number) => Promise<Outcome>;
  setIncludeInWealth: (include: boolean) => Promise<Outcome>;
  /** Reads the lists anew, and of the entries what changed; due after every write. Never fails: see `error`. */
  reload: () => Promise<void>;
  /** The same once a spending screen has been opened; until then nothing. */
  sync: () => Promise<void>;
  activate: () => void;
  /** Makes the shared window of entries cover a range. */
  ensureTxns: (from: string, to: string) => void;
};

export type HfValue = HfOperations & {
  /** Without the archived ones, as everywhere but in the next two. */
  wallets: readonly Wallet[];
  /** The person's own; those of others only have a past. */
  archivedWallets: readonly Wallet[];
  walletById: ReadonlyMap<string, Wallet>;
  myWallets: readonly Wallet[];
  /** Those the person may record entries in. */
  writableWallets: readonly Wallet[];
  /** All that the person sees, also others' on entries of shared wallets. */
  categories: readonly Category[];
  categoryById: ReadonlyMap<string, Category>;
  /** The app's and the person's own. */
  myCategories: readonly Category[];
  categoryScopes: CategoryScopes;
  tags: readonly Tag[];
  funds: readonly Fund[];
  budgets: readonly Budget[];
  fundWalletIds: ReadonlySet<string>;
  /** The first load for this person has not ended. */
  loading: boolean;
  /** Why the last load failed, in part or whole; what had been loaded before stays. */
  error: BackendError | null;
  /** The view in force, with the id of the wallet it names, if any, and its wallets, archived ones among them. */
  viewWallet: string;
  pickedWallet: string | null;
  scope: readonly Wallet[];
  scopeIds: ReadonlySet<string>;
  /** Today, so without the archived ones. */
  scopeBalance: number;
  payday: number;
  includeInWealth: boolean;
  txnWindow: TxnWindow | null;
  /** Undefined while it is not known: amounts may then be in another currency than the household's. */
  currencyPending: CurrencyPending | null | undefined;
};

/** Gives the value of `useHf` for a state; it stays the same object as long as nothing in it changes. */
export function createHfView(operations: HfOperations) {
  const ofWallets = remember(
    (wallets: readonly Wallet[], archived: readonly Wallet[], me: string, mayChangeDebts: boolean) => ({
      wallets,
      archivedWallets: archived.filter((wallet) => wallet.owner_id === me),
      walletById: new Map([...wallets, ...archived].map((wallet) => [wallet.id, wallet])),
      myWallets: wallets.filter((wallet) => wallet.owner_id === me),
      writableWallets: wallets.filter(
        (wallet) => canWriteWallet(wallet.my_role) && (mayChangeDebts || !wallet.liability_id),
      ),
    }),
  );
  // Lists draw every row anew for another set, and wallets change with each entry.
  let scopeIds: ReadonlySet<string> = new Set();
  const ofView = remember(
    (wallets: readonly Wallet[], archived: readonly Wallet[], chosen: string, me: string) => {
      const { view, picked, scope } = resolveWalletView(wallets, archived, chosen, me);
      scopeIds = keep(scopeIds, new Set(scope.map(({ id }) => id)));
      return {
        viewWallet: view,
        pickedWallet: picked?.id ?? null,
        scope,
        scopeIds,
        scopeBalance: picked ? picked.balance : walletsTotal(scope.filter((wallet) => !wallet.archived_at)),
      };
    },
  );
  const categoryById = remember(
    (categories: readonly Category[]): ReadonlyMap<string, Category> =>
      new Map(categories.map((category) => [category.id, category])),
  );
  const myCategories = remember(ownCategories);
  const fundWalletIds = remember(
    (funds: readonly Fund[]): ReadonlySet<string> => new Set(funds.map((fund) => fund.wallet_id)),
  );

  let shown: HfValue | undefined;
  return remember((state: LedgerState): HfValue => {
    const me = state.person?.id ?? '';
    const value: HfValue = {
      ...operations,
      ...ofWallets(state.wallets, state.archivedWallets, me, state.mayChangeDebts),
      ...ofView(state.wallets, state.archivedWallets, state.view, me),
      ...state.settings,
      categories: state.categories,
      categoryById: categoryById(state.categories),
      myCategories: myCategories(state.categories, me),
      categoryScopes: state.categoryScopes,
      tags: state.tags,
      funds: state.funds,
      budgets: state.budgets,
      fundWalletIds: fundWalletIds(state.funds),
      loading: state.loading,
      error: state.error,
      txnWindow: state.txnWindow,
      currencyPending: state.currencyPending,
    };
    shown = shown ? keep(shown, value) : value;
    return shown;
  });
}
