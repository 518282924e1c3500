/*
 * Plays events through `step` and checks the state and the effects that come out, without a server
 * or a screen. A read, load or write is played in two halves: its beginning keeps the present
 * state as a mark, and its answer is sent with that mark later, so a test can let answers overtake
 * each other. How new an answer is shows in the counts of its version. Some tests also pass the
 * state to `createHfView` to see what screens get from it.
 */
import { failed, type Outcome, succeeded } from '@/core/outcome';

import { txn, wallet } from './jest-rows';
import type { LedgerRead } from './ledger-answer';
import type { LedgerLists } from './ledger-load';
import {
  areEntriesCurrent,
  areListsCurrent,
  type LedgerEffect,
  type LedgerEvent,
  type LedgerState,
  START,
  step,
} from './ledger-state';
import { createHfView, type HfOperations } from './ledger-value';
import { sameTxn, type Tag, type Txn } from './records';

const today = '2025-03-10';
const lost = failed({ message: 'Network request failed' });

const txnOf = (id: string, date: string, more: Partial<Txn> = {}) => txn(date, 5, { id, ...more });
/** What a device knows after so many changes, with the balance of Ann's wallet. */
const figuresAt = (count: number, balance = 0) => ({
  version: { at: 0, today, lists: { home: 1, ann: 1 }, entries: { home: 1, ann: count } },
  ofWallets: new Map([['ann-cash', { balance, scheduled: 0 }]]),
});
/**
 * The count is also the balance of Ann's wallet, so the balance in the state tells which answer
 * was believed last: after `read(3, …)` it is 3.
 */
const read = (count: number, changed: string[] | null, ...rows: Txn[]): LedgerRead => ({
  rows,
  truncated: false,
  changed: changed && new Set(changed),
  figures: figuresAt(count, count),
});
/**
 * A whole answer, since `changed` is null, at count 1 like `listsOf`; after both, neither lists
 * nor entries are due.
 */
const txns = (...rows: Txn[]) => succeeded(read(1, null, ...rows));

const listsOf = (owner: string, more: Partial<LedgerLists> = {}): LedgerLists => ({
  wallets: succeeded({
    wallets: [wallet(`${owner}-cash`, { owner_id: owner })],
    archived: [],
    figures: figuresAt(1, 1),
  }),
  categories: succeeded([]),
  categoryScopes: succeeded(new Map([['food', [`${owner}-cash`]]])),
  tags: succeeded<Tag[]>([{ id: `${owner}-tag`, name: 'Kids', color: 'sky' }]),
  funds: succeeded([]),
  budgets: succeeded([]),
  currencyPending: succeeded({ from: 'VND', to: 'EUR' }),
  settings: succeeded({ payday: 25, includeInWealth: true }),
  version: figuresAt(1).version,
  ...more,
});
/**
 * A load of which every list failed, as without a network.
 */
const nothing: LedgerLists = {
  wallets: lost,
  categories: lost,
  categoryScopes: lost,
  tags: lost,
  funds: lost,
  budgets: lost,
  currencyPending: lost,
  settings: lost,
  version: null,
};

/** Plays events one after another and keeps what they caused. */
function story() {
  let state = START;
  // Effects pile up over several events until a test looks at them, unlike the state, of which the
  // latest is kept.
  const effects: LedgerEffect[] = [];
  const play = (event: LedgerEvent) => {
    const result = step(state, event);
    state = result.state;
    effects.push(...result.effects);
  };
  const told = {
    // A getter, so that `ledger.state` is the present state at each look; a plain field would stay
    // at `START`.
    get state(): LedgerState {
      return state;
    },
    /** What happened since the last look. */
    effects: () => effects.splice(0),
    play,
    person: (userId: string | null, wealthVersion = 0) =>
      play({ type: 'appChanged', userId, wealthVersion, pulse: null }),
    want: (from: string, to = from) => play({ type: 'txnsWanted', from, to, today }),
    /** Each of these begins a read; the returned function brings its answer. */
    readTxns() {
      // The mark is taken here and not when the answer comes: what happens in between must be
      // visible as a difference between the two.
      const mark = state;
      return (answer: Outcome<LedgerRead>) => play({ type: 'txnsRead', mark, txns: answer });
    },
    load() {
      const mark = state;
      return (lists: LedgerLists) => play({ type: 'loaded', mark, lists });
    },
    write() {
      const mark = state;
      return (answer: LedgerRead) => play({ type: 'written', mark, read: answer });
    },
    open(userId: string, ...rows: Txn[]) {
      told.person(userId);
      play({ type: 'activated', today });
      told.want(today);
      told.load()(listsOf(userId));
      told.readTxns()(txns(...rows));
      // What opening caused is thrown away, so a test sees only the effects of its own events.
      effects.splice(0);
    },
  };
  return told;
}

test('nothing is read before a spending screen opens; then one load brings lists and entries', () => {
  const ledger = story();
  ledger.person('ann', 1);
  ledger.want('2025-03-01', '2025-03-31');
  // The range wanted is kept, though no read starts, and `loading` is already true: a screen that
  // opens now shows waiting rather than an empty ledger.
  expect(ledger.effects()).toEqual([]);
  expect(ledger.state.loading).toBe(true);

  ledger.play({ type: 'activated', today });
  expect(ledger.effects()).toEqual(['remember', 'load']);
  ledger.load()(listsOf('ann'));
  ledger.readTxns()(txns(txnOf('1', today)));
  expect(ledger.state).toMatchObject({
    loading: false,
    error: null,
    wallets: [{ id: 'ann-cash' }],
    settings: { payday: 25, includeInWealth: true },
    txnWindow: { from: '2022-12-31', to: '9999-12-31', rows: [{ id: '1' }] },
  });

  // A higher `wealthVersion` asks for a load once; the same number again asks for nothing.
  ledger.person('ann', 2);
  expect(ledger.effects()).toEqual(['load']);
  ledger.person('ann', 2);
  expect(ledger.effects()).toEqual([]);
});

test('a signal leads to what has changed since it was read', () => {
  const ledger = story();
  ledger.open('ann', txnOf('1', today));
  // Turned round to read as what is due: first the entries, then the lists.
  const due = () =>
    [areEntriesCurrent(ledger.state), areListsCurrent(ledger.state)].map((current) => !current);
  // The counts stand in the pulse as text, by owner or household, and are compared with those in
  // the version held. Ann's 2 against a held 1 makes something due, while home stays at 1
  // throughout.
  const signal = (lists: number, entries: number) =>
    ledger.play({
      type: 'appChanged',
      userId: 'ann',
      wealthVersion: 0,
      pulse: {
        wealth: '',
        lists: `ann ${lists},home 1`,
        entries: `${today} ann ${entries},home 1`,
        rows: [],
      },
    });
  expect(due()).toEqual([false, false]);
  signal(1, 2);
  expect([ledger.effects(), due()]).toEqual([['load'], [true, false]]);
  // Nothing changed in the rows, yet the answer counts: its version has reached the 2 of the
  // signal.
  ledger.readTxns()(succeeded(read(2, [])));
  expect(due()).toEqual([false, false]);
  signal(2, 2);
  expect(due()).toEqual([false, true]);
  // What this device wrote itself it has heard already.
  signal(1, 3);
  // The answer to a write carries version 3 itself, so the same signal coming again makes nothing
  // due.
  ledger.write()(read(3, []));
  signal(1, 3);
  expect(due()).toEqual([false, false]);
  // A reload makes both due although no count has moved.
  ledger.play({ type: 'reloadWanted' });
  expect(due()).toEqual([true, true]);
  // An answer on its way when a signal comes may lack what that tells of.
  const older = ledger.readTxns();
  signal(1, 4);
  // The answer holds count 3 while the signal told of 4, so the entries stay due. The lists are
  // still due from the reload, as no load has ended since.
  older(succeeded(read(3, [])));
  expect(due()).toEqual([true, true]);
});

test('a card with a debt is offered only to those who may change debts', () => {
  const ledger = story();
  ledger.open('ann');
  const card = wallet('card', { owner_id: 'ann', kind: 'credit_card', liability_id: 'visa' });
  const figures = figuresAt(1, 1);
  const archived = [wallet('old', { owner_id: 'ann', balance: 70, archived_at: today })];
  ledger.load()(listsOf('ann', { wallets: succeeded({ wallets: [card], archived, figures }) }));
  // The operations are an empty object because only the data of the view is looked at. A new view
  // is made at each call, so nothing is remembered from the state before.
  const view = () => createHfView({} as HfOperations)(ledger.state);
  const offered = () => view().writableWallets.length;
  // What is in an archived wallet counts no more.
  expect([offered(), view().scopeBalance]).toEqual([1, card.balance]);
  // The card carries a `liability_id`, so the right to change debts decides whether it may be
  // written to: one wallet is offered before, none after.
  ledger.play({ type: 'rightSeen', mayChangeDebts: false });
  expect(offered()).toBe(0);
});

test('all screens share one window, which grows and takes only the latest answer', () => {
  const ledger = story();
  ledger.open('ann', txnOf('new', today));
  // Opening has read from 2022-12-31 on, so January 2024 is already there and needs no read.
  ledger.want('2024-01-01', '2024-01-31');
  expect(ledger.effects()).toEqual([]);

  ledger.want('2021-05-01', '2021-05-31');
  const early = ledger.readTxns();
  // June 2021 lies within the window that the wish for May has just widened, so one read serves
  // both.
  ledger.want('2021-06-01');
  expect(ledger.effects()).toEqual(['readTxns']);
  ledger.want('2020-01-01');
  const late = ledger.readTxns();
  expect(ledger.effects()).toEqual(['readTxns']);
  late(txns(txnOf('new', today), txnOf('old', '2020-01-02')));
  // This read began before the window grew to 2020 and its answer comes last. Taking it would drop
  // the entry of 2020-01-02.
  early(txns(txnOf('new', today)));
  expect(ledger.state.txnWindow).toMatchObject({ from: '2020-01-01', rows: [{ id: 'new' }, { id: 'old' }] });
});

test('the first entries show while the rest of the window is on its way', () => {
  const ledger = story();
  ledger.person('ann');
  ledger.play({ type: 'activated', today });
  // The mark for the short read, taken before anything has come; it is used again below when that
  // answer is late.
  const mark = ledger.state;
  const span = { from: '2024-11-30', to: '9999-12-31' };
  const recent = () =>
    ledger.play({ type: 'recentTxnsRead', mark, span, read: read(1, null, txnOf('new', today)) });
  const end = ledger.readTxns();
  recent();
  // `readFrom` tells how far back the rows reach, and the version stays null because the whole
  // window has not been read yet.
  expect(ledger.state).toMatchObject({
    txnWindow: { ...span, rows: [{ id: 'new' }], readFrom: span.from },
    txnsVersion: null,
  });
  ledger.want('2024-01-01');
  // Both effects stem from the opening. The wish for January 2024 adds none, since the read on its
  // way covers it.
  expect(ledger.effects()).toEqual(['remember', 'load']);
  end(txns(txnOf('new', today), txnOf('old', '2024-01-01')));
  const whole = ledger.state;
  expect(whole.txnWindow).toMatchObject({ from: '2022-12-31', rows: [{ id: 'new' }, { id: 'old' }] });
  // The short answer comes once more, after the whole one. The state must stay the very same
  // object, or the older entry would vanish again.
  recent();
  expect(ledger.state).toBe(whole);
});

test('a failed read empties nothing', () => {
  const ledger = story();
  ledger.open('ann', txnOf('1', today));
  const before = ledger.state;
  ledger.load()(nothing);
  ledger.readTxns()(lost);
  // Rows, wallets and the version of the entries stay as they were. Lists and entries each keep an
  // error of their own, one in the state and one in the window.
  expect(ledger.state).toEqual({
    ...before,
    error: lost.error,
    listsVersion: null,
    txnWindow: { ...before.txnWindow, error: lost.error },
  });
  // The version alone would call the entries current; the failed read makes them due again.
  expect(areEntriesCurrent(ledger.state)).toBe(false);

  ledger.want('2020-01-01');
  ledger.readTxns()(lost);
  // `from` is what was asked for and `readFrom` what the rows really cover. They differ until a
  // read of the longer range succeeds, as it does below.
  expect(ledger.state).toMatchObject({
    txnWindow: { from: '2020-01-01', readFrom: '2022-12-31', rows: [{ id: '1' }], error: lost.error },
    txnsVersion: null,
  });
  ledger.load()(listsOf('ann', { funds: lost }));
  ledger.readTxns()(txns(txnOf('1', today)));
  // One failed list is enough for an error in the state, while the entries that were read clear
  // the error of the window.
  expect(ledger.state).toMatchObject({
    error: lost.error,
    txnWindow: { error: null, readFrom: '2020-01-01' },
  });
  // Without the payday every pay cycle may be another.
  ledger.load()(listsOf('ann', { settings: lost }));
  expect(ledger.state.error).toBe(lost.error);
});

test('a first load that fails ends the waiting with the error and the payday of this device', () => {
  const ledger = story();
  ledger.person('ann');
  ledger.play({ type: 'activated', today });
  const end = ledger.load();
  // What the device remembers arrives while the load is on its way, and must outlast its failure.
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

describe('entries that changed', () => {
  const ids = ({ state }: ReturnType<typeof story>) => state.txnWindow?.rows.map((row) => row.id);
  const balance = ({ state }: ReturnType<typeof story>) => state.wallets[0]?.balance;

  test('come into their place, leave it or go, with the balances', () => {
    const ledger = story();
    ledger.open('ann', txnOf('4', today), txnOf('3', '2025-03-05'), txnOf('1', '2025-03-01'));
    // The row of id 3, which no answer below mentions as changed; it has to stay the same object.
    const [, kept] = ledger.state.txnWindow?.rows ?? [];
    const changed = ['4', '2', '1', 'x', 'gone'];
    const rows = [txnOf('2', '2025-03-04'), txnOf('4', '2025-03-03'), txnOf('x', '2001-01-01')];
    ledger.readTxns()(succeeded(read(2, changed, ...rows)));
    // Id 4 moved from today to 2025-03-03 and so behind 2; 1 is named as changed but has no row,
    // so it was deleted; x is dated before the window begins; gone was never held.
    expect(ids(ledger)).toEqual(['3', '2', '4']);
    expect(ledger.state.txnWindow?.rows[0]).toBe(kept);
    expect(balance(ledger)).toBe(2);

    // What lies beyond the end of a window that was cut off stays out: others between are missing.
    const cut = { ...read(3, null, txnOf('3', '2025-03-05')), truncated: true };
    ledger.readTxns()(succeeded(cut));
    // The window was cut off after 2025-03-05. Id 2 of the day before is left out, while 5 of
    // today goes to the front.
    ledger.readTxns()(succeeded(read(4, ['2', '5'], txnOf('5', today), txnOf('2', '2025-03-04'))));
    expect(ids(ledger)).toEqual(['5', '3']);
    expect(ledger.state.txnWindow?.truncated).toBe(true);
  });

  test('an older answer never takes back what a newer one brought', () => {
    const ledger = story();
    ledger.open('ann', txnOf('1', today));
    // All four begin from the same state, so their marks cannot tell them apart; the counts 3, 2,
    // 1 and 1 in the answers must.
    const [lists, before] = [ledger.load(), ledger.readTxns()];
    const [first, second] = [ledger.write(), ledger.write()];
    second(read(3, ['1', '2'], txnOf('2', today)));
    first(read(2, ['1'], txnOf('1', today, { amount: 9 })));
    before(succeeded(read(1, ['1'], txnOf('1', today))));
    lists(listsOf('ann'));
    // The answer at count 3 deleted id 1, and the three older ones may neither bring it back nor
    // reset the balance to 2 or 1.
    expect(ids(ledger)).toEqual(['2']);
    expect(balance(ledger)).toBe(3);
  });

  test('a write while a longer range is read shows at once, and again with what changed after that', () => {
    const ledger = story();
    ledger.open('ann', txnOf('1', today));
    ledger.want('2020-01-01');
    const end = ledger.readTxns();
    ledger.write()(read(2, ['2'], txnOf('2', today)));
    // The version is null although the write brought one: the rows do not yet reach back to 2020.
    expect([ids(ledger), balance(ledger), ledger.state.txnsVersion]).toEqual([['1', '2'], 2, null]);
    ledger.write()(read(4, ['3'], txnOf('3', today)));
    ledger.write()(read(5, ['4'], txnOf('4', today)));
    // The first of them was deleted elsewhere before the range was read.
    end(succeeded(read(3, null, txnOf('1', today), txnOf('0', '2020-01-02'))));
    // The range was read at count 3. The writes at 4 and 5 are newer and are laid over it again,
    // but the one at 2 is not, so its id 2 stays deleted.
    expect(ids(ledger)).toEqual(['1', '3', '4', '0']);
    // Changes that are already in the rows can come twice without doubling an entry.
    ledger.readTxns()(succeeded(read(5, ['4'], txnOf('4', today))));
    expect([ids(ledger), balance(ledger)]).toEqual([['1', '3', '4', '0'], 5]);
  });

  test('a database that was set back to an earlier day is believed', () => {
    const ledger = story();
    ledger.open('ann', txnOf('1', today));
    ledger.readTxns()(succeeded(read(9, ['2'], txnOf('2', today))));
    // This read began after count 9 was held and still answers 4 with all rows, so it is no late
    // answer but the present truth, and the lower count wins.
    ledger.readTxns()(succeeded(read(4, null, txnOf('1', today))));
    expect([ids(ledger), balance(ledger)]).toEqual([['1'], 4]);
  });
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
  // Of the former person only the range asked for is left, as it belongs to the open screen. View,
  // settings, rows and versions are back at the start.
  expect(fresh).toEqual({ ...START, active: true, loading: true, person: { id: 'ben' }, asked: mark.asked });
  expect(ledger.effects()).toEqual(['remember', 'load']);
  endLoad(listsOf('ann'));
  endRead(txns(txnOf('1', today)));
  ledger.play({ type: 'remembered', mark, view: 'ann-cash', payday: 3 });
  ledger.play({ type: 'settingsSaved', mark, change: { payday: 3 }, failed: false });
  // Four answers still meant for Ann come in, and each must leave the very same object behind.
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
    // Taken after the change was played, so the mark already contains the new setting.
    const mark = ledger.state;
    return (failed: boolean) => ledger.play({ type: 'settingsSaved', mark, change: settings, failed });
  }

  test('a failed inclusion goes back to what the server has, unless changed since', () => {
    const ledger = story();
    ledger.open('ann');
    const [off, on, offAgain] = [false, true, false].map((includeInWealth) =>
      change(ledger, { includeInWealth }),
    );
    // The argument tells whether saving failed. This failure is of a wish that the last change has
    // replaced, so it alters nothing.
    on?.(true);
    expect(ledger.state.settings.includeInWealth).toBe(false);
    off?.(false);
    // The loaded value was true, but the first change has been saved since, so going back means
    // false.
    offAgain?.(true);
    expect(ledger.state.settings.includeInWealth).toBe(false);
    const onAgain = change(ledger, { includeInWealth: true });
    // A payday that could not be saved stays at 9 on this device, unlike the inclusion, which goes
    // back to false below.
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
    // This load begins while the change is still being saved, so its 25 may be older than the 9,
    // just as in the load before.
    const during = ledger.load();
    save(false);
    during(listsOf('ann'));
    expect(ledger.state.settings.payday).toBe(9);
    // Begun after the change was saved, so the server is believed again, even with another payday.
    ledger.load()(listsOf('ann'));
    expect(ledger.state.settings.payday).toBe(25);
  });
});

test('a refresh keeps every object that did not change', () => {
  const ledger = story();
  ledger.open('ann', txnOf('2', today), txnOf('1', today));
  const before = ledger.state;
  // One view for both states: it has to recognise what it was given before, which a new one could
  // not.
  const view = createHfView({} as HfOperations);
  const shown = view(before);
  ledger.load()(listsOf('ann'));
  // The rows are new objects with the same content, so they have to be compared field by field and
  // the held ones kept.
  ledger.readTxns()(txns(txnOf('2', today), txnOf('1', today)));
  expect(view(ledger.state)).toBe(shown);

  ledger.readTxns()(txns(txnOf('3', today), txnOf('2', today, { amount: 6 }), txnOf('1', today)));
  const rows = ledger.state.txnWindow?.rows ?? [];
  // Id 3 is new and 2 has another amount; 1 is the object held before.
  expect(rows.map((row) => before.txnWindow?.rows.includes(row))).toEqual([false, false, true]);

  // No field of an entry may change unseen.
  const row = txnOf('1', today);
  // Each field in turn gets a value it cannot have. A name left in the list is a field that
  // `sameTxn` overlooks, and a change in it would never reach the screen.
  const unseen = Object.keys(row).filter((name) => sameTxn(row, { ...row, [name]: ['other'] }));
  expect(unseen).toEqual([]);
});
