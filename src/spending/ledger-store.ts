/*
 * Runs the ledger around the pure transitions of `step`: it holds the current state, tells
 * listeners when that is replaced and carries out the effects that come back. News of the person
 * and household enters through `follow`; answers come in as events with a `mark`, the state they
 * were asked in, so one meant for somebody else is dropped. As `state` is replaced and not
 * mutated, a reference taken before an `await` stays a snapshot, while `state` itself has to be
 * read again afterwards.
 */
import type { AppSource } from '@/core/app-state';
import { normalizePayday } from '@/core/calendar';
import { onLedgerPull } from '@/core/ledger-pull';
import { createListeners } from '@/core/listeners';
import { onLostWrite } from '@/core/lost-writes';
import { leavesOpen, type Outcome, succeeded } from '@/core/outcome';
import { coalesceRuns } from '@/core/runs';
import { today } from '@/core/today';

import { readLists, withStarterTags } from './ledger-load';
import {
  areEntriesCurrent,
  areListsCurrent,
  heardIn,
  type LedgerEffect,
  type LedgerEvent,
  START,
  step,
} from './ledger-state';
import { createHfView, type HfValue } from './ledger-value';
import { followOwnWrites, type OwnWrite } from './own-writes';
import type { SpendingSettings } from './records';
import { rememberedPayday, saveSettings } from './settings-requests';
import { fetchLedger } from './txn-requests';
import { recentPart } from './txn-window';
import { getViewWallet, setViewWallet } from './wallets';

/** The ledger with its operations; the provider makes one and shows it to the screens. */
export type LedgerStore = {
  subscribe: (listener: () => void) => () => void;
  value: () => HfValue;
  /** Follows the person and the household until the returned function is called. */
  start: () => () => void;
};

export function createLedgerStore(app: AppSource): LedgerStore {
  let state = START;
  const { subscribe, notify } = createListeners();

  // The new state is in place before listeners and effects run, since both read it and may
  // dispatch again. Stopping at an unchanged state loses no effect: `step` finds effects only
  // where two states differ.
  function dispatch(event: LedgerEvent) {
    const { state: next, effects } = step(state, event);
    if (next === state) return;
    state = next;
    notify();
    for (const effect of effects) void perform[effect]();
  }

  // The person has to come first: a change of person starts from `START`, which would wipe a
  // currency or right set before it.
  function follow() {
    const { session, family, householdKnown, canWrite, wealthVersion, pulse } = app.value();
    dispatch({ type: 'appChanged', userId: session?.user.id ?? null, wealthVersion, pulse });
    if (family || householdKnown) dispatch({ type: 'currencySeen', currency: family?.base_currency ?? '' });
    if (householdKnown) dispatch({ type: 'rightSeen', mayChangeDebts: canWrite });
  }

  async function remember() {
    const mark = state;
    if (!mark.person) return;
    const [view, payday] = await Promise.all([
      getViewWallet(mark.person.id),
      rememberedPayday(mark.person.id),
    ]);
    // With `mark`, a view chosen during the reading wins over the remembered one.
    dispatch({ type: 'remembered', mark, view, payday });
  }

  /** One at a time: what screens want at the same moment comes with one answer. */
  const readTxns = coalesceRuns(async () => {
    const mark = state;
    if (!mark.person || !mark.asked) return;
    const device = { ...mark.txnsVersion, today: today() };
    const span = mark.txnWindow?.readFrom ? null : recentPart(mark.asked, device.today);
    if (span) {
      const recent = await fetchLedger(span, device);
      if (recent.error) return dispatch({ type: 'txnsRead', mark, txns: recent });
      dispatch({ type: 'recentTxnsRead', mark, span, read: recent.data });
    }
    // Shares its `mark` with the first part: if another range is wanted by now, `withTxns` drops
    // this answer.
    dispatch({ type: 'txnsRead', mark, txns: await fetchLedger(mark.asked, device) });
  });

  const load = coalesceRuns(async () => {
    const mark = state;
    const { person } = mark;
    if (!person) return;
    // The lists say, too, whether entries have changed: after a write of a wallet or budget none have.
    const listsTell = !mark.heard && !mark.listsVersion && mark.txnsVersion !== null;
    let txns = listsTell || areEntriesCurrent(mark) ? Promise.resolve() : readTxns();
    // Whoever reads the entries hears whether the lists have changed, too.
    if (mark.listsVersion) {
      await txns;
      // Reading the entries has renewed `heard`, so matching lists need no request.
      if (state.person !== person || areListsCurrent(state)) return;
    }
    // A second snapshot, because settings or the currency may have changed during the wait:
    // `withLists` compares with the moment the lists were asked for.
    const asked = state;
    const lists = await readLists(person.id);
    if (state.person !== person) return;
    const heard = lists.version && heardIn(lists.version);
    // Lists without a version leave `heard` empty, which counts as not current, so the entries are
    // read.
    if (listsTell && !areEntriesCurrent({ ...state, heard })) txns = readTxns();
    // At first the wallets need not wait for a long ledger; later all figures change together.
    if (mark.loading) dispatch({ type: 'loaded', mark: asked, lists });
    const tags = await withStarterTags(person.id, lists.tags);
    await txns;
    dispatch({ type: 'loaded', mark: asked, lists: { ...lists, tags } });
  });

  // The event has no effect of its own, so `load` is called here, where the caller can await it.
  async function reload() {
    dispatch({ type: 'reloadWanted' });
    await load();
  }

  function beginWrite(): OwnWrite {
    const mark = state;
    // While a longer range is on its way `txnsVersion` is null, and the version of the balances
    // stands in.
    const version = mark.txnsVersion ?? mark.figures.version;
    return {
      device: version ? { ...version, today: today() } : undefined,
      async follow(read) {
        if (read) dispatch({ type: 'written', mark, read });
        if (!state.active || (read && state.txnsVersion)) return;
        const reading = readTxns();
        // An answer already merged into a window shows the write, so only without one of them does
        // the writer wait for the reading.
        if (!read || !state.txnWindow) await reading;
      },
    };
  }

  // Both events must carry the same `settings` object: a failure turns the inclusion back only if
  // its change is still `state.inclusion` by identity. Of two quick switches, the first one's
  // failure thus leaves the second alone.
  async function change(settings: Partial<SpendingSettings>): Promise<Outcome> {
    if (!state.person) return succeeded();
    dispatch({ type: 'settingsChanged', change: settings });
    const mark = state;
    const outcome = await saveSettings(state.person.id, settings);
    dispatch({ type: 'settingsSaved', mark, change: settings, failed: outcome.error !== null });
    // It was turned back and may be stored all the same. What was read while it was being saved does not tell.
    if (settings.includeInWealth !== undefined && outcome.error && leavesOpen(outcome.error)) void sync();
    return outcome;
  }

  const sync = async () => (state.active ? reload() : undefined);
  const perform: Record<LedgerEffect, () => Promise<void>> = { load, remember, readTxns };

  const view = createHfView({
    reload,
    sync,
    activate: () => dispatch({ type: 'activated', today: today() }),
    ensureTxns: (from, to) => dispatch({ type: 'txnsWanted', from, to, today: today() }),
    setPayday: (payday) => change({ payday: normalizePayday(payday) }),
    setIncludeInWealth: (includeInWealth) => change({ includeInWealth }),
    setView(chosen) {
      dispatch({ type: 'viewChosen', view: chosen });
      if (state.person) void setViewWallet(state.person.id, chosen);
    },
  });

  follow();

  return {
    subscribe,
    value: () => view(state),
    start() {
      // Catches up with what changed between creation and start; if nothing did, the state stays
      // the same object.
      follow();
      const stops = [
        app.subscribe(follow),
        onLedgerPull(sync),
        onLostWrite(() => void sync()),
        followOwnWrites(beginWrite),
      ];
      return () => stops.forEach((stop) => stop());
    },
  };
}
