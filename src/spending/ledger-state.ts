import type { BackendError, Outcome } from '@/core/outcome';
import { countsOn, countsText, type Pulse } from '@/core/pulse';
import { keep, keepRows } from '@/core/unchanged';

import { isOlder, type LedgerRead, type LedgerVersion, type WalletFigures } from './ledger-answer';
import type { LedgerLists } from './ledger-load';
import {
  type Budget,
  type Category,
  type CategoryScopes,
  type Fund,
  sameTxn,
  type SpendingSettings,
  type Tag,
  type Txn,
  type Wallet,
} from './records';
import type { CurrencyPending } from './settings-requests';
import { changedRows, covers, type Span, type TxnWindow, txnWindowFor } from './txn-window';
import { ALL_WALLETS } from './wallets';

export type LedgerState = {
  /** A new object whenever the person changes: answers asked for with another one are dropped. */
  person: { id: string } | null;
  /** Whether a screen of the spending space has been opened; until then nothing is read. */
  active: boolean;
  /** Whether the person may change the household's wealth, which a card with a debt does. */
  mayChangeDebts: boolean;
  /** The last load of the household, and the last changes told, that this ledger has followed. */
  wealthVersion: number;
  pulse: Pulse | null;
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
  budgets: readonly Budget[];
  /** Of the household, as soon as that is known; empty without one. */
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
  /** The latest range that screens want, a new object each time: only its own answer becomes the window. */
  asked: Span | null;
  txnWindow: TxnWindow | null;
  /** Which changes the window shows; null when it has to be read whole. */
  txnsVersion: LedgerVersion | null;
  /** What writes have answered since then: the window on its way may lack it. */
  writtenSince: readonly LedgerRead[];
  /** Which changes the other lists hold; null when they have to be read in any case. */
  listsVersion: LedgerVersion | null;
  /** The latest changes heard of; null when everything has to be asked for. */
  heard: Heard | null;
  /** The latest balances heard of. */
  figures: WalletFigures;
};

type Heard = Pick<Pulse, 'lists' | 'entries'>;

export const heardIn = ({ today, lists, entries }: LedgerVersion): Heard => ({
  lists: countsText(lists),
  entries: countsOn(today, entries),
});

const defaultSettings: SpendingSettings = { payday: 1, includeInWealth: false };

export const START: LedgerState = {
  person: null,
  active: false,
  mayChangeDebts: true,
  wealthVersion: 0,
  pulse: null,
  loading: false,
  error: null,
  wallets: [],
  archivedWallets: [],
  categories: [],
  categoryScopes: new Map(),
  tags: [],
  funds: [],
  budgets: [],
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
  writtenSince: [],
  listsVersion: null,
  heard: null,
  figures: { version: null, ofWallets: new Map() },
};

/** `mark` is the state as it was when something was asked for or sent. */
export type LedgerEvent =
  | { type: 'appChanged'; userId: string | null; wealthVersion: number; pulse: Pulse | null }
  | { type: 'currencySeen'; currency: string }
  | { type: 'rightSeen'; mayChangeDebts: boolean }
  | { type: 'activated'; today: string }
  | { type: 'txnsWanted'; from: string; to: string; today: string }
  /** The first part of a long window, which shows while the rest is on its way. */
  | { type: 'recentTxnsRead'; mark: LedgerState; span: Span; read: LedgerRead }
  | { type: 'txnsRead'; mark: LedgerState; txns: Outcome<LedgerRead> }
  /** What the answer to a write of this device says. */
  | { type: 'written'; mark: LedgerState; read: LedgerRead }
  /** A person or a write wants the lists anew. */
  | { type: 'reloadWanted' }
  | { type: 'loaded'; mark: LedgerState; lists: LedgerLists }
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

/** Each wallet with the latest balance heard of, whichever answer brought it. */
function withFigures(state: LedgerState, read: WalletFigures): LedgerState {
  const isLatest = !isOlder(read.version, state.figures.version);
  const figures = isLatest ? read : state.figures;
  const present = (wallets: readonly Wallet[]) =>
    keepRows(
      wallets,
      wallets.map((wallet) => ({ ...wallet, ...figures.ofWallets.get(wallet.id) })),
    );
  return {
    ...state,
    heard: isLatest && read.version ? heardIn(read.version) : state.heard,
    figures: keep(state.figures, figures),
    wallets: present(state.wallets),
    archivedWallets: present(state.archivedWallets),
  };
}

/** The rows of a window read whole, with what writes have changed since. */
function rowsSince(writes: readonly LedgerRead[], asked: Span, read: LedgerRead): readonly Txn[] {
  let { rows } = read;
  for (const { changed, rows: present, figures } of writes)
    if (changed && isOlder(read.figures.version, figures.version))
      rows = changedRows({ ...asked, rows, truncated: read.truncated }, changed, present);
  return rows;
}

/** The window with what was read for a range; an answer that lacks changes shown already adds nothing. */
function withRead(state: LedgerState, asked: Span, read: LedgerRead): LedgerState {
  const { txnWindow: held, txnsVersion, writtenSince } = state;
  const { version } = read.figures;
  if (isOlder(version, txnsVersion)) return state;
  const { rows, truncated } =
    held && read.changed
      ? { rows: changedRows(held, read.changed, read.rows), truncated: held.truncated }
      : { rows: rowsSince(writtenSince, asked, read), truncated: read.truncated };
  const txnWindow = {
    ...asked,
    rows: keepRows(held?.rows ?? [], rows, sameTxn),
    truncated,
    error: null,
    readFrom: asked.from,
  };
  return withFigures(
    { ...state, txnWindow: keep(held, txnWindow), txnsVersion: version, writtenSince: [] },
    read.figures,
  );
}

function withTxns(
  state: LedgerState,
  { asked, txnsVersion }: LedgerState,
  { data, error }: Outcome<LedgerRead>,
): LedgerState {
  if (!asked || asked !== state.asked) return state;
  if (data) {
    // Only a database that was set back to an earlier day lacks what it had given before.
    const isSetBack = isOlder(data.figures.version, txnsVersion);
    const held = isSetBack ? { ...state, txnsVersion: null, figures: START.figures } : state;
    return withRead(held, asked, data);
  }
  const held = state.txnWindow ?? { rows: [], truncated: false, readFrom: null };
  return { ...state, txnWindow: { ...held, ...asked, error } };
}

/** While a longer range is being read, which takes a while, the window held until then shows the change. */
function withWritten(state: LedgerState, read: LedgerRead): LedgerState {
  const { asked, txnWindow: held, txnsVersion, figures } = state;
  if (asked && txnsVersion) return withRead(state, asked, read);
  const shown =
    held && read.changed && !isOlder(read.figures.version, figures.version)
      ? { ...held, rows: changedRows(held, read.changed, read.rows) }
      : held;
  return withFigures(
    { ...state, txnWindow: shown, writtenSince: [...state.writtenSince, read] },
    read.figures,
  );
}

function withLists(state: LedgerState, mark: LedgerState, lists: LedgerLists): LedgerState {
  const { version, ...answers } = lists;
  const { wallets, categories, categoryScopes, tags, funds, budgets, currencyPending, settings } = answers;
  const settingsHold = mark.settingsSaving > 0 || mark.settingsChanges !== state.settingsChanges;
  const accepted = settingsHold ? null : settings.data;
  const isConverted = mark.baseCurrency !== null && mark.baseCurrency !== state.baseCurrency;
  const error = Object.values(answers).find((list) => list.error)?.error ?? null;
  const read = {
    ...state,
    loading: false,
    error,
    listsVersion: error || isConverted || settingsHold ? null : version,
    wallets: keepRows(state.wallets, wallets.data?.wallets ?? state.wallets),
    archivedWallets: keepRows(state.archivedWallets, wallets.data?.archived ?? state.archivedWallets),
    categories: keepRows(state.categories, categories.data ?? state.categories),
    categoryScopes: keep(state.categoryScopes, categoryScopes.data ?? state.categoryScopes),
    tags: keepRows(state.tags, tags.data ?? state.tags),
    funds: keepRows(state.funds, funds.data ?? state.funds),
    budgets: keepRows(state.budgets, budgets.data ?? state.budgets),
    currencyPending:
      currencyPending.error || isConverted
        ? state.currencyPending
        : keep(state.currencyPending, currencyPending.data),
    settings: keep(state.settings, accepted ?? state.settings),
    acceptedSettings: accepted ?? state.acceptedSettings,
  };
  return withFigures(read, wallets.data?.figures ?? state.figures);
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
      const { userId, wealthVersion, pulse } = event;
      const same = userId === (state.person?.id ?? null);
      if (same && wealthVersion === state.wealthVersion && pulse === state.pulse) return state;
      // A load of the household may follow a write that nobody has told of yet.
      const heard = pulse === state.pulse ? null : pulse;
      return { ...(same ? state : withPerson(state, userId)), wealthVersion, pulse, heard };
    }
    case 'currencySeen': {
      const { baseCurrency } = state;
      if (event.currency === baseCurrency) return state;
      return {
        ...state,
        baseCurrency: event.currency,
        ...(baseCurrency !== null && { currencyPending: undefined, listsVersion: null }),
      };
    }
    case 'rightSeen':
      return event.mayChangeDebts === state.mayChangeDebts
        ? state
        : { ...state, mayChangeDebts: event.mayChangeDebts };
    case 'activated':
      // Screens ask for entries only once they have the wallets.
      return state.active && state.asked
        ? state
        : {
            ...state,
            active: true,
            asked: state.asked ?? txnWindowFor(event.today, null, event.today),
          };
    case 'txnsWanted': {
      const { from, to, today } = event;
      return covers(state.asked, from, to)
        ? state
        : { ...state, asked: txnWindowFor(from, state.asked, today), txnsVersion: null };
    }
    case 'recentTxnsRead':
      return state.txnWindow?.readFrom
        ? state
        : { ...withRead(state, event.span, event.read), txnsVersion: null };
    case 'txnsRead':
      return withTxns(state, event.mark, event.txns);
    case 'written':
      return withWritten(state, event.read);
    case 'reloadWanted':
      return { ...state, listsVersion: null, heard: null };
    case 'loaded':
      return withLists(state, event.mark, event.lists);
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

/** Nothing has changed since the entries were read, as far as is known. */
export function areEntriesCurrent({ heard, txnsVersion, txnWindow }: LedgerState): boolean {
  return !!heard && !!txnsVersion && !txnWindow?.error && heardIn(txnsVersion).entries === heard.entries;
}

/** The same for the other lists. */
export function areListsCurrent({ heard, listsVersion }: LedgerState): boolean {
  return !!heard && !!listsVersion && heardIn(listsVersion).lists === heard.lists;
}

function effectsOf(before: LedgerState, after: LedgerState): LedgerEffect[] {
  if (!after.active || !after.person) return [];
  if (!before.active || before.person !== after.person) return ['remember', 'load'];
  if (before.wealthVersion !== after.wealthVersion || before.pulse !== after.pulse) return ['load'];
  // The load that the same news began may have asked for the former currency.
  if (before.baseCurrency !== null && before.baseCurrency !== after.baseCurrency) return ['load'];
  return before.asked !== after.asked ? ['readTxns'] : [];
}

export function step(
  state: LedgerState,
  event: LedgerEvent,
): { state: LedgerState; effects: LedgerEffect[] } {
  const applied = apply(state, event);
  // What was told while an answer was on its way may be missing in it.
  const isNewer = 'mark' in event && event.mark.pulse !== state.pulse && applied.heard !== state.heard;
  const next = isNewer ? { ...applied, heard: state.heard } : applied;
  return { state: next, effects: effectsOf(state, next) };
}
