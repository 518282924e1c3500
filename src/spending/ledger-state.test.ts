import { failed, succeeded } from '@/core/outcome';

import { txn, wallet } from './jest-rows';
import type { LedgerLists, TxnRead } from './ledger-load';
import { type LedgerEffect, type LedgerEvent, type LedgerState, START, step } from './ledger-state';
import { createHfView, type HfOperations } from './ledger-value';
import { sameTxn, type Tag, type Txn } from './records';

const today = '2025-03-10';
const lost = failed({ message: 'Network request failed' });

const txnOf = (id: string, date: string, more: Partial<Txn> = {}) => txn(date, 5, { id, ...more });
const txns = (...rows: Txn[]) => succeeded<TxnRead>({ rows, truncated: false, version: 'v1' });

const listsOf = (owner: string, more: Partial<LedgerLists> = {}): LedgerLists => ({
  wallets: succeeded({
    wallets: [wallet(`${owner}-cash`, { owner_id: owner })],
    archived: [],
  }),
  categories: succeeded([]),
  categoryScopes: succeeded(new Map([['food', [`${owner}-cash`]]])),
  tags: succeeded<Tag[]>([{ id: `${owner}-tag`, name: 'Kids', color: 'sky' }]),
  funds: succeeded([]),
  currencyPending: succeeded({ from: 'VND', to: 'EUR' }),
  settings: succeeded({ payday: 25, includeInWealth: true }),
  ...more,
});
const nothing: LedgerLists = {
  wallets: lost,
  categories: lost,
  categoryScopes: lost,
  tags: lost,
  funds: lost,
  currencyPending: lost,
  settings: lost,
};

/** Plays events one after another and keeps what they caused. */
function story() {
  let state = START;
  const effects: LedgerEffect[] = [];
  const play = (event: LedgerEvent) => {
    const result = step(state, event);
    state = result.state;
    effects.push(...result.effects);
  };
  const told = {
    get state(): LedgerState {
      return state;
    },
    /** What happened since the last look. */
    effects: () => effects.splice(0),
    play,
    person: (userId: string | null, wealthVersion = 0) => play({ type: 'appChanged', userId, wealthVersion }),
    want: (from: string, to = from) => play({ type: 'txnsWanted', from, to, today }),
    /** Each of these begins a read; the returned function brings its answer. */
    readTxns() {
      const mark = state;
      return (answer: typeof lost | ReturnType<typeof txns>) =>
        play({ type: 'txnsRead', mark, txns: answer });
    },
    load() {
      play({ type: 'loadStarted' });
      const mark = state;
      return (lists: LedgerLists, answer: typeof lost | ReturnType<typeof txns> | null = null) =>
        play({ type: 'loaded', mark, lists, txns: answer });
    },
    open(userId: string, ...rows: Txn[]) {
      told.person(userId);
      play({ type: 'activated' });
      told.want(today);
      told.load()(listsOf(userId), txns(...rows));
      effects.splice(0);
    },
  };
  return told;
}

test('nothing is read before a spending screen opens; then one load brings lists and entries', () => {
  const ledger = story();
  ledger.person('ann', 1);
  ledger.want('2025-03-01', '2025-03-31');
  expect(ledger.effects()).toEqual([]);
  expect(ledger.state.loading).toBe(true);

  ledger.play({ type: 'activated' });
  expect(ledger.effects()).toEqual(['remember', 'load']);
  ledger.load()(listsOf('ann'), txns(txnOf('1', today)));
  expect(ledger.state).toMatchObject({
    loading: false,
    error: null,
    wallets: [{ id: 'ann-cash' }],
    settings: { payday: 25, includeInWealth: true },
    txnWindow: { from: '2022-12-31', to: '9999-12-31', rows: [{ id: '1' }] },
  });

  ledger.person('ann', 2);
  expect(ledger.effects()).toEqual(['load']);
  ledger.person('ann', 2);
  expect(ledger.effects()).toEqual([]);
});

test('all screens share one window, which grows and takes only the latest answer', () => {
  const ledger = story();
  ledger.open('ann', txnOf('new', today));
  ledger.want('2024-01-01', '2024-01-31');
  expect(ledger.effects()).toEqual([]);

  ledger.want('2021-05-01', '2021-05-31');
  const early = ledger.readTxns();
  ledger.want('2021-06-01');
  expect(ledger.effects()).toEqual(['readTxns']);
  ledger.want('2020-01-01');
  const late = ledger.readTxns();
  expect(ledger.effects()).toEqual(['readTxns']);
  late(txns(txnOf('new', today), txnOf('old', '2020-01-02')));
  early(txns(txnOf('new', today)));
  expect(ledger.state.txnWindow).toMatchObject({ from: '2020-01-01', rows: [{ id: 'new' }, { id: 'old' }] });

  // A load reads the window too, and overtakes a read that began before it.
  const before = ledger.readTxns();
  const end = ledger.load();
  before(txns());
  end(listsOf('ann'), txns(txnOf('new', today)));
  expect(ledger.state.txnWindow).toMatchObject({ from: '2020-01-01', rows: [{ id: 'new' }] });
});

test('a failed read empties nothing', () => {
  const ledger = story();
  ledger.open('ann', txnOf('1', today));
  const before = ledger.state;
  ledger.load()(nothing, lost);
  expect(ledger.state).toEqual({
    ...before,
    error: lost.error,
    txnWindow: { ...before.txnWindow, error: lost.error },
    txnsVersion: null,
  });

  ledger.want('2020-01-01');
  ledger.readTxns()(lost);
  expect(ledger.state.txnWindow).toMatchObject({
    from: '2020-01-01',
    rows: [{ id: '1' }],
    error: lost.error,
  });
  ledger.load()(listsOf('ann', { funds: lost }), txns(txnOf('1', today)));
  expect(ledger.state).toMatchObject({ error: lost.error, txnWindow: { error: null } });
});

test('a first load that fails ends the waiting with the error and the payday of this device', () => {
  const ledger = story();
  ledger.person('ann');
  ledger.play({ type: 'activated' });
  const end = ledger.load();
  ledger.play({ type: 'remembered', mark: ledger.state, view: 'all-shared', payday: 12 });
  end(nothing);
  expect(ledger.state).toMatchObject({
    loading: false,
    error: lost.error,
    wallets: [],
    view: 'all-shared',
    settings: { payday: 12, includeInWealth: false },
  });
});

test('entries held count as a version of the ledger only while they are all there', () => {
  const ledger = story();
  ledger.open('ann', txnOf('1', today));
  expect(ledger.state.txnsVersion).toBe('v1');
  // Nothing has changed: the window stays as it is.
  const { txnWindow } = ledger.state;
  ledger.load()(listsOf('ann'), null);
  expect(ledger.state).toMatchObject({ txnWindow, txnsVersion: 'v1' });

  ledger.want('2020-01-01');
  expect(ledger.state.txnsVersion).toBeNull();
  ledger.readTxns()(txns(txnOf('1', today)));
  expect(ledger.state.txnsVersion).toBe('v1');
  ledger.play({ type: 'reloadWanted' });
  expect(ledger.state.txnsVersion).toBeNull();
});

test('another person signs in during a load: nothing of the former stays or comes later', () => {
  const ledger = story();
  ledger.open('ann', txnOf('1', today));
  ledger.play({ type: 'viewChosen', view: 'ann-cash' });
  ledger.play({ type: 'settingsChanged', change: { payday: 3 } });
  const mark = ledger.state;
  const [endLoad, endRead] = [ledger.load(), ledger.readTxns()];

  ledger.person('ben');
  const fresh = ledger.state;
  expect(fresh).toEqual({ ...START, active: true, loading: true, person: { id: 'ben' }, asked: mark.asked });
  expect(ledger.effects()).toEqual(['remember', 'load']);
  endLoad(listsOf('ann'), txns(txnOf('1', today)));
  endRead(txns(txnOf('1', today)));
  ledger.play({ type: 'remembered', mark, view: 'ann-cash', payday: 3 });
  ledger.play({ type: 'settingsSaved', mark, change: { payday: 3 }, failed: false });
  expect(ledger.state).toBe(fresh);

  ledger.person(null);
  expect(ledger.state).toEqual({ ...START, active: true });
  expect(ledger.effects()).toEqual([]);
});

describe('settings show at once', () => {
  function change(
    ledger: ReturnType<typeof story>,
    settings: { payday?: number; includeInWealth?: boolean },
  ) {
    ledger.play({ type: 'settingsChanged', change: settings });
    const mark = ledger.state;
    return (failed: boolean) => ledger.play({ type: 'settingsSaved', mark, change: settings, failed });
  }

  test('a failed inclusion goes back to what the server has, unless changed since', () => {
    const ledger = story();
    ledger.open('ann');
    const [off, on, offAgain] = [false, true, false].map((includeInWealth) =>
      change(ledger, { includeInWealth }),
    );
    off?.(false);
    on?.(true);
    expect(ledger.state.settings.includeInWealth).toBe(false);
    offAgain?.(true);
    expect(ledger.state.settings.includeInWealth).toBe(false);
    const onAgain = change(ledger, { includeInWealth: true });
    change(ledger, { payday: 9 })(true);
    onAgain(true);
    expect(ledger.state.settings).toEqual({ payday: 9, includeInWealth: false });
  });

  test('a load that may have read them before the change does not undo it', () => {
    const ledger = story();
    ledger.open('ann');
    const before = ledger.load();
    const save = change(ledger, { payday: 9 });
    before(listsOf('ann'));
    const during = ledger.load();
    save(false);
    during(listsOf('ann'));
    expect(ledger.state.settings.payday).toBe(9);
    ledger.load()(listsOf('ann'));
    expect(ledger.state.settings.payday).toBe(25);
  });
});

test('a refresh keeps every object that did not change', () => {
  const ledger = story();
  ledger.open('ann', txnOf('2', today), txnOf('1', today));
  const before = ledger.state;
  const view = createHfView({} as HfOperations);
  const shown = view(before);
  ledger.load()(listsOf('ann'), txns(txnOf('2', today), txnOf('1', today)));
  expect(view(ledger.state)).toBe(shown);

  ledger.load()(listsOf('ann'), txns(txnOf('3', today), txnOf('2', today, { amount: 6 }), txnOf('1', today)));
  const rows = ledger.state.txnWindow?.rows ?? [];
  expect(rows.map((row) => before.txnWindow?.rows.includes(row))).toEqual([false, false, true]);

  // No field of an entry may change unseen.
  const row = txnOf('1', today);
  const unseen = Object.keys(row).filter((name) => sameTxn(row, { ...row, [name]: ['other'] }));
  expect(unseen).toEqual([]);
});
