import type { AppSource } from '@/core/app-state';
import { normalizePayday } from '@/core/calendar';
import { onLedgerPull } from '@/core/ledger-pull';
import { onLostWrite } from '@/core/lost-writes';
import { type Outcome, succeeded } from '@/core/outcome';
import { coalesceRuns } from '@/core/runs';
import { today } from '@/core/today';

import { readLists, readWindow, withStarterTags } from './ledger-load';
import { type LedgerEffect, type LedgerEvent, START, step } from './ledger-state';
import { createHfView, type HfValue } from './ledger-value';
import type { SpendingSettings } from './records';
import { rememberedPayday, saveSettings } from './settings-requests';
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
  const listeners = new Set<() => void>();

  function dispatch(event: LedgerEvent) {
    const { state: next, effects } = step(state, event);
    if (next === state) return;
    state = next;
    for (const notify of listeners) notify();
    for (const effect of effects) void perform[effect]();
  }

  function follow() {
    const { session, family, wealthVersion } = app.value();
    dispatch({ type: 'appChanged', userId: session?.user.id ?? null, wealthVersion });
    if (family) dispatch({ type: 'currencySeen', currency: family.base_currency });
  }

  async function remember() {
    const mark = state;
    if (!mark.person) return;
    const [view, payday] = await Promise.all([
      getViewWallet(mark.person.id),
      rememberedPayday(mark.person.id),
    ]);
    dispatch({ type: 'remembered', mark, view, payday });
  }

  async function readTxns() {
    const mark = state;
    if (mark.asked) dispatch({ type: 'txnsRead', mark, txns: await readWindow(mark.asked, null) });
  }

  const load = coalesceRuns(async () => {
    dispatch({ type: 'loadStarted' });
    const mark = state;
    const { person, asked } = mark;
    if (!person) return;
    const [lists, txns] = await Promise.all([
      readLists(person.id).then(async (read) => {
        if (state.person !== person) return read;
        // At first the wallets need not wait for a long ledger; later all figures change together.
        if (mark.loading) dispatch({ type: 'loaded', mark, lists: read, txns: null });
        return { ...read, tags: await withStarterTags(person.id, read.tags) };
      }),
      asked && readWindow(asked, mark.txnsVersion),
    ]);
    dispatch({ type: 'loaded', mark, lists, txns });
  });

  async function reload() {
    dispatch({ type: 'reloadWanted' });
    await load();
  }

  async function change(settings: Partial<SpendingSettings>): Promise<Outcome> {
    if (!state.person) return succeeded();
    dispatch({ type: 'settingsChanged', change: settings });
    const mark = state;
    const outcome = await saveSettings(state.person.id, settings);
    dispatch({ type: 'settingsSaved', mark, change: settings, failed: outcome.error !== null });
    return outcome;
  }

  const sync = async () => (state.active ? reload() : undefined);
  const perform: Record<LedgerEffect, () => Promise<void>> = { load, remember, readTxns };

  const view = createHfView({
    reload,
    sync,
    activate: () => dispatch({ type: 'activated' }),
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
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    value: () => view(state),
    start() {
      follow();
      const stops = [app.subscribe(follow), onLedgerPull(sync), onLostWrite(() => void sync())];
      return () => stops.forEach((stop) => stop());
    },
  };
}
