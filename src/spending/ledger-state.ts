import type { BackendError, Outcome } from '@/core/outcome';
import { keep, keepRows } from '@/core/unchanged';

import type { LedgerLists, TxnRead } from './ledger-load';
import {
  type Category,
  type CategoryScopes,
  type Fund,
  sameTxn,
  type SpendingSettings,
  type Tag,
  type Wallet,
} from './records';
import type { CurrencyPending } from './settings-requests';
import { covers, type Span, type TxnWindow, txnWindowFor } from './txn-window';
import { ALL_WALLETS } from './wallets';

export type LedgerState = {
  /** A new object whenever the person changes: answers asked for with another one are dropped. */
  person: { id: string } | null;
  /** Whether a screen of the spending space has been opened; until then nothing is read. */
  active: boolean;
  /** The last load of the household that this ledger has followed. */
  wealthVersion: number;
  /** The first load for this person has not ended. */
  loading: boolean;
  /** Why the last load failed, in part or whole; what had been loaded before stays. */
  error: BackendError | null;
  wallets: readonly Wallet[];
  archivedWallets: readonly Wallet[];
  categories: readonly Category[];
  categoryScopes: CategoryScopes;
  tags: readonly Tag[];
  funds: readonly Fund[];
  /** Of the household, as soon as that is known. */
  baseCurrency: string | null;
  /** Undefined until it has been read for this person and this currency. */
  currencyPending: CurrencyPending | null | undefined;
  view: string;
  /** As chosen, before the server has answered. */
  settings: SpendingSettings;
  /** As the server is known to have them. */
  acceptedSettings: SpendingSettings;
  settingsChanges: number;
  settingsSaving: number;
  /** The latest change of whether totals are shared: only its own failure turns it back. */
  inclusion: Partial<SpendingSettings> | null;
  /** The latest request for entries, a new object each time: only its own answer becomes the window. */
  asked: Span | null;
  txnWindow: TxnWindow | null;
  /** The version of the ledger that the window shows; null when it has to be read in any case. */
  txnsVersion: string | null;
};

const defaultSettings: SpendingSettings = { payday: 1, includeInWealth: false };

export const START: LedgerState = {
  person: null,
  active: false,
  wealthVersion: 0,
  loading: false,
  error: null,
  wallets: [],
  archivedWallets: [],
  categories: [],
  categoryScopes: new Map(),
  tags: [],
  funds: [],
  baseCurrency: null,
  currencyPending: undefined,
  view: ALL_WALLETS,
  settings: defaultSettings,
  acceptedSettings: defaultSettings,
  settingsChanges: 0,
  settingsSaving: 0,
  inclusion: null,
  asked: null,
  txnWindow: null,
  txnsVersion: null,
};

/** `mark` is the state as it was when something was asked for or sent. */
export type LedgerEvent =
  | { type: 'appChanged'; userId: string | null; wealthVersion: number }
  | { type: 'currencySeen'; currency: string }
  | { type: 'activated' }
  | { type: 'txnsWanted'; from: string; to: string; today: string }
  | { type: 'txnsRead'; mark: LedgerState; txns: Outcome<TxnRead> | null }
  /** A person or a write wants everything read anew. */
  | { type: 'reloadWanted' }
  | { type: 'loadStarted' }
  /** `txns` is null when the window stays: they have not arrived yet, have not changed or were not asked for. */
  | { type: 'loaded'; mark: LedgerState; lists: LedgerLists; txns: Outcome<TxnRead> | null }
  | { type: 'remembered'; mark: LedgerState; view: string; payday: number }
  | { type: 'viewChosen'; view: string }
  | { type: 'settingsChanged'; change: Partial<SpendingSettings> }
  | { type: 'settingsSaved'; mark: LedgerState; change: Partial<SpendingSettings>; failed: boolean };

export type LedgerEffect = 'remember' | 'load' | 'readTxns';

function withPerson(state: LedgerState, userId: string | null): LedgerState {
  const { active, wealthVersion, asked } = state;
  return {
    ...START,
    active,
    wealthVersion,
    person: userId === null ? null : { id: userId },
    loading: userId !== null,
    // Screens that stay open across the change do not ask again.
    asked: userId === null || !asked ? null : { ...asked },
  };
}

function withTxns(state: LedgerState, asked: Span | null, txns: Outcome<TxnRead> | null): LedgerState {
  if (!txns || !asked || asked !== state.asked) return state;
  const held = state.txnWindow;
  const { rows, truncated } = txns.data ?? held ?? { rows: [], truncated: false };
  const read = { ...asked, rows: keepRows(held?.rows ?? [], rows, sameTxn), truncated, error: txns.error };
  return { ...state, txnWindow: keep(held, read), txnsVersion: txns.data?.version ?? null };
}

function withLists(state: LedgerState, mark: LedgerState, lists: LedgerLists): LedgerState {
  const { wallets, categories, categoryScopes, tags, funds, currencyPending, settings } = lists;
  const settingsHold = mark.settingsSaving > 0 || mark.settingsChanges !== state.settingsChanges;
  const accepted = settingsHold ? null : settings.data;
  const isConverted = mark.baseCurrency !== null && mark.baseCurrency !== state.baseCurrency;
  return {
    ...state,
    loading: false,
    error:
      [wallets, categories, categoryScopes, tags, funds, currencyPending].find((list) => list.error)?.error ??
      null,
    wallets: keepRows(state.wallets, wallets.data?.wallets ?? state.wallets),
    archivedWallets: keepRows(state.archivedWallets, wallets.data?.archived ?? state.archivedWallets),
    categories: keepRows(state.categories, categories.data ?? state.categories),
    categoryScopes: keep(state.categoryScopes, categoryScopes.data ?? state.categoryScopes),
    tags: keepRows(state.tags, tags.data ?? state.tags),
    funds: keepRows(state.funds, funds.data ?? state.funds),
    currencyPending:
      currencyPending.error || isConverted
        ? state.currencyPending
        : keep(state.currencyPending, currencyPending.data),
    settings: keep(state.settings, accepted ?? state.settings),
    acceptedSettings: accepted ?? state.acceptedSettings,
  };
}

function withSettingsSaved(
  state: LedgerState,
  { change, failed }: Extract<LedgerEvent, { type: 'settingsSaved' }>,
): LedgerState {
  const settingsSaving = state.settingsSaving - 1;
  const { settings, acceptedSettings } = state;
  if (!failed) return { ...state, settingsSaving, acceptedSettings: { ...acceptedSettings, ...change } };
  return {
    ...state,
    settingsSaving,
    settings:
      change === state.inclusion
        ? { ...settings, includeInWealth: acceptedSettings.includeInWealth }
        : settings,
  };
}

function apply(state: LedgerState, event: LedgerEvent): LedgerState {
  // Whatever was asked for or sent for somebody else.
  if ('mark' in event && event.mark.person !== state.person) return state;
  switch (event.type) {
    case 'appChanged': {
      const { userId, wealthVersion } = event;
      const same = userId === (state.person?.id ?? null);
      if (same && wealthVersion === state.wealthVersion) return state;
      return { ...(same ? state : withPerson(state, userId)), wealthVersion };
    }
    case 'currencySeen': {
      const { baseCurrency, currencyPending } = state;
      if (event.currency === baseCurrency) return state;
      return {
        ...state,
        baseCurrency: event.currency,
        currencyPending: baseCurrency === null ? currencyPending : undefined,
      };
    }
    case 'activated':
      return state.active ? state : { ...state, active: true };
    case 'txnsWanted': {
      const { from, to, today } = event;
      return covers(state.asked, from, to)
        ? state
        : { ...state, asked: txnWindowFor(from, to, state.asked, today), txnsVersion: null };
    }
    case 'txnsRead':
      return withTxns(state, event.mark.asked, event.txns);
    case 'reloadWanted':
      return { ...state, txnsVersion: null };
    case 'loadStarted':
      return { ...state, asked: state.asked && { ...state.asked } };
    case 'loaded':
      return withTxns(withLists(state, event.mark, event.lists), event.mark.asked, event.txns);
    case 'remembered': {
      const { mark, view, payday } = event;
      return {
        ...state,
        view: state.view === mark.view ? view : state.view,
        settings: state.loading && !state.settingsChanges ? { ...state.settings, payday } : state.settings,
      };
    }
    case 'viewChosen':
      return { ...state, view: event.view };
    case 'settingsChanged':
      return {
        ...state,
        settings: { ...state.settings, ...event.change },
        settingsChanges: state.settingsChanges + 1,
        settingsSaving: state.settingsSaving + 1,
        inclusion: event.change.includeInWealth === undefined ? state.inclusion : event.change,
      };
    case 'settingsSaved':
      return withSettingsSaved(state, event);
  }
}

function effectsOf(before: LedgerState, after: LedgerState, event: LedgerEvent): LedgerEffect[] {
  if (!after.active || !after.person) return [];
  if (!before.active || before.person !== after.person) return ['remember', 'load'];
  if (before.wealthVersion !== after.wealthVersion) return ['load'];
  return event.type === 'txnsWanted' && before.asked !== after.asked ? ['readTxns'] : [];
}

export function step(
  state: LedgerState,
  event: LedgerEvent,
): { state: LedgerState; effects: LedgerEffect[] } {
  const next = apply(state, event);
  return { state: next, effects: effectsOf(state, next, event) };
}
