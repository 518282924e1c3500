import { asset, debt } from '@/core/jest-rows';
import type { Asset, FamilyMember } from '@/core/records';
import { fixToday } from '@/core/today';
import { restInDoubt } from '@/ledger/value-rules';

import { isSoldAtOldValue, plainlySold } from './sale-questions';
import {
  amountAtRate,
  checkTxn,
  intoAsset,
  keypadState,
  mayBeForeign,
  newTxnDraft,
  type TxnBooks,
  type TxnDraft,
  txnView,
  withAsset,
  withMadeAsset,
  withOffer,
} from './txn-draft';

const day = '2025-03-09';
beforeEach(() => fixToday(day));
afterEach(() => fixToday());

const member = (id: string): FamilyMember => ({
  id,
  family_id: 'home',
  name: id,
  type: 'Adult',
  relationship: null,
  family_role: null,
  avatar_url: null,
  user_id: null,
  account_linked_at: null,
  created_at: '',
});

const owners: Record<string, string[]> = { savings: ['ann'], shared: ['cy', 'ben'] };
const assets = [
  asset('old', 900, { status: 'Closed', currency: 'VND' }),
  asset('savings', 800, { currency: 'VND', owner_id: 'ann' }),
  asset('shared', 300, { currency: 'VND' }),
  asset('book', 200, { currency: 'VND', category: 'Savings' }),
  asset('coins', 200, { currency: 'VND', category: 'Crypto' }),
  asset('other coins', 0, { currency: 'VND', category: 'Crypto' }),
  asset('dollars', 250, { currency: 'USD', owner_id: 'ben', foreign_amount: 10 }),
  asset('euros', 100, { currency: 'EUR', owner_id: 'ben' }),
];
const books: TxnBooks = {
  baseCurrency: 'VND',
  members: ['ann', 'ben', 'cy'].map(member),
  ownersOf: (id) => owners[id] ?? [],
  assets,
  // 50 are scheduled to leave the shared one, and two of the dollars.
  liveAssets: assets.map((row) => {
    if (row.id === 'shared') return { ...row, current_value: 350 };
    return row.id === 'dollars' ? { ...row, foreign_amount: 12 } : row;
  }),
  liabilities: [debt('loan', 500), debt('paid', 0, { status: 'Closed' })],
  liveLiabilities: [debt('loan', 600)],
};

const draftOf = (more: Partial<TxnDraft>): TxnDraft => ({ ...newTxnDraft(books), expr: '100', ...more });
const viewOf = (more: Partial<TxnDraft>) => txnView(draftOf(more), books, day);
const open = { isLocked: (_date: string) => false };
const check = (more: Partial<TxnDraft>, lock = open) => {
  const draft = draftOf(more);
  return checkTxn(draft, txnView(draft, books, day), lock);
};

test('opens today on money at hand, never on the home, or on the asset it is opened for', () => {
  expect(newTxnDraft(books)).toMatchObject({ type: 'In', assetId: 'savings', date: '2025-03-09' });
  const home = asset('home', 3e9, { category: 'RealEstate' });
  const saved = asset('saved', 10, { category: 'Savings' });
  const startOf = (...assets: TxnBooks['assets']) => newTxnDraft({ assets }, 'Out').assetId;
  expect([startOf(home, saved, asset('cash', 1)), startOf(home, saved), startOf(home)]).toEqual([
    'cash',
    'saved',
    null,
  ]);
  expect(newTxnDraft(books, 'Out', 'euros')).toMatchObject({ type: 'Out', assetId: 'euros' });
  expect(newTxnDraft({ assets: [] }).assetId).toBeNull();
  expect([mayBeForeign(books, null), mayBeForeign(books, 'savings'), mayBeForeign(books, 'euros')]).toEqual([
    true,
    false,
    true,
  ]);
});

test.each([
  ['', 0, null, [false, true]],
  ['5−10', -5, 'flow.add.notPositive', [false, false]],
  ['5−5', 0, 'flow.add.notPositive', [false, true]],
  ['5÷0', 0, 'flow.add.notPositive', [false, true]],
  ['999999999999999', 999_999_999_999_999, null, [true, true]],
  ['999999999999999+1', 1_000_000_000_000_000, 'flow.add.tooBig', [false, false]],
])('the keypad at "%s": %d', (expr, amount, warning, ready) => {
  const states = [false, true].map((mayWait) => keypadState(expr, 0, mayWait));
  expect(states).toEqual(ready.map((one) => ({ amount, warning, ready: one })));
});

test.each<[string, Partial<TxnDraft>, boolean, string | null, string[]]>([
  ['of one owner', {}, false, 'ann', ['ann', 'ben', 'cy']],
  ['of several', { assetId: 'shared', memberId: 'cy' }, true, 'cy', ['ben', 'cy', 'ann']],
  ['of one, after somebody was chosen for another', { memberId: 'cy' }, false, 'ann', ['ann', 'ben', 'cy']],
  ['closed meanwhile', { assetId: 'old', memberId: 'cy' }, false, null, ['ann', 'ben', 'cy']],
])('who moved the money of an asset %s', (_case, more, asksMember, contributorId, members) => {
  const view = viewOf(more);
  expect(view).toMatchObject({ asksMember, contributorId });
  expect(view.members.map(({ id }) => id)).toEqual(members);
});

test('a repayment from outside asks who paid, whoever owns the asset chosen before', () => {
  const outside = { type: 'DebtPayment', outside: true, liabilityId: 'loan', memberId: 'ben' } as const;
  expect(viewOf(outside)).toMatchObject({ paysOutside: true, asksMember: true, contributorId: 'ben' });
  expect(check({ ...outside, assetId: null })).toMatchObject({
    ok: true,
    plan: { op: 'rpcPayDebt', args: { p_liability: 'loan', p_amount: 100, p_contributor: 'ben' } },
  });
  expect(check({ ...outside, outside: false })).toMatchObject({
    plan: { op: 'rpcPayDebt', args: { p_asset: 'savings', p_contributor: 'ann' } },
  });
  // The switch stays on while another type is chosen.
  expect(viewOf({ ...outside, type: 'Out' })).toMatchObject({ paysOutside: false, contributorId: 'ann' });
});

test.each<[Partial<TxnDraft>, string | null]>([
  [{ assetId: 'savings' }, null],
  [{ assetId: 'dollars' }, 'USD'],
  [{ assetId: 'dollars', type: 'Out' }, 'USD'],
  [{ assetId: 'dollars', type: 'DebtPayment' }, null],
  [{ assetId: 'dollars', type: 'Transfer' }, null],
  [{ assetId: 'dollars', type: 'Transfer', destId: 'savings' }, 'USD'],
  [{ assetId: 'savings', type: 'Transfer', destId: 'dollars' }, 'USD'],
  [{ assetId: 'dollars', type: 'Transfer', destId: 'euros' }, 'EUR'],
  [{ assetId: 'savings', type: 'Transfer', destId: 'shared' }, null],
])('%j has a foreign amount in %s', (more, currency) => {
  expect(viewOf(more).foreignCurrency).toBe(currency);
});

test('a foreign amount counts in the currency it was typed for', () => {
  const foreign = { text: '20,5', currency: 'USD' }; // More than there are: money in has no limit.
  expect(check({ assetId: 'dollars', foreign })).toMatchObject({ plan: { row: { foreign_amount: 20.5 } } });
  expect(check({ assetId: 'euros', foreign })).toMatchObject({ plan: { row: { foreign_amount: null } } });
  expect(check({ type: 'Transfer', destId: 'dollars', foreign })).toMatchObject({
    plan: { op: 'rpcCreateTransfer', args: { p_from: 'savings', p_to: 'dollars', p_foreign_amount: 20.5 } },
  });
});

test.each<[string, string, object]>([
  ['4,5', 'USD', { plan: { args: { p_foreign_amount: 20.5, p_foreign_out: 4.5 } } }],
  ['', 'USD', { plan: { args: { p_foreign_amount: 20.5 } } }],
  ['11', 'USD', { field: 'sent', text: 'errors.db.assetScheduled' }],
  ['13', 'USD', { field: 'sent', text: 'errors.db.foreignOverdraw' }],
  // Typed for another asset.
  ['13', 'JPY', { plan: { args: { p_foreign_amount: 20.5 } } }],
])('euros bought with %s %s', (text, currency, result) => {
  const foreign = { text: '20.5', currency: 'EUR' };
  const exchange = { type: 'Transfer', assetId: 'dollars', destId: 'euros', foreign } as const;
  const checked = check({ ...exchange, sent: { text, currency } });
  expect(checked).toMatchObject(result);
  expect(JSON.stringify(checked).includes('p_foreign_out')).toBe(text === '4,5');
});

test('the amount follows the fetched rate until the person types one', () => {
  let draft = draftOf({ expr: '', assetId: 'dollars' });
  const quote = { rate: 25_480.5 };
  const type = (text: string) => {
    draft = { ...draft, foreign: { text, currency: 'USD' } };
    const view = txnView(draft, books, day);
    draft = withOffer(draft, view, amountAtRate(view, quote, books));
    return txnView(draft, books, day).amount;
  };
  expect(['1', '10', '', '10'].map(type)).toEqual(['25481', '254805', '', '254805']);
  draft = { ...draft, expr: '250000' };
  expect(['20', ''].map(type)).toEqual(['250000', '250000']);
  expect(amountAtRate(viewOf({ assetId: 'dollars' }), quote, books)).toBeNull();
});

test.each<[string, Partial<TxnDraft>, number | null]>([
  ['at the rate of the sale', {}, 360],
  ['as on file, since the sale was on another day', { date: '2025-03-08' }, null],
  ['as on file, since nobody has said how many there are', { assetId: 'euros' }, null],
])('all dollars were worth %s before some are sold', (_case, more, worthAtRate) => {
  const currency = more.assetId ? 'EUR' : 'USD';
  const sale = { type: 'Out', assetId: 'dollars', expr: '90', foreign: { text: '3', currency } } as const;
  expect(viewOf({ ...sale, ...more })).toMatchObject({ worthAtRate });
  // The ledger finds it by itself; only what the person says is told.
  expect(check({ ...sale, ...more })).toMatchObject({ plan: { row: { amount: 90, value_before: null } } });
});

test.each([
  ['Out', 'cashflowSheet.overdrawSale'],
  ['Transfer', 'cashflowSheet.overdraw'],
] as const)('all dollars can leave for more than is on file: %s', (type, text) => {
  const foreign = { text: '10', currency: 'USD' };
  const leaving = { type, assetId: 'dollars', destId: 'savings', expr: '300', foreign };
  expect(check(leaving)).toMatchObject({ ok: true });
  expect(check({ ...leaving, date: '2025-03-08' })).toMatchObject({ text });
});

test('whoever sells as many dollars as they see sells all of them', () => {
  const held = [asset('dollars', 204, { currency: 'USD', foreign_amount: 8.0351496 })];
  const sell = (text: string, date = day) => {
    const sale = {
      type: 'Out',
      assetId: 'dollars',
      expr: '205',
      foreign: { text, currency: 'USD' },
      date,
    } as const;
    const draft = draftOf(sale);
    return checkTxn(draft, txnView(draft, { ...books, assets: held, liveAssets: held }, day), open);
  };
  expect(sell('8.04')).toMatchObject({ plan: { row: { foreign_amount: 8.0351496 } } });
  expect(sell('8.05')).toMatchObject({ ok: false });
  // They were worth their price, whatever is on file, on any day.
  expect(sell('8.04', '2025-03-08')).toMatchObject({ ok: true });
  expect(sell('8', '2025-03-08')).toMatchObject({ ok: false });
});

test('another asset leaves behind what was said of the last one', () => {
  const draft = draftOf({ type: 'Transfer', destId: 'shared', valueBefore: '900' });
  expect(withAsset(draft, 'shared')).toMatchObject({ assetId: 'shared', destId: null, valueBefore: '' });
  expect(withAsset(draft, 'euros')).toMatchObject({ assetId: 'euros', destId: 'shared', valueBefore: '' });
  expect(withAsset(draft, 'savings')).toBe(draft);
});

const golden = [
  asset('jar', 0, { category: 'Cash', currency: 'VND' }),
  asset('ring', 0, { category: 'Gold', currency: 'VND' }),
];

test.each<[string, number, Partial<TxnDraft>, Partial<Asset>]>([
  ['Somewhat less than on file', 20, { expr: '80' }, {}],
  ['Much less', 0, { expr: '79' }, {}],
  ['As much', 0, { expr: '100' }, {}],
  ['Money taken out', 0, { expr: '80' }, { category: 'Savings' }],
  ['A deposit ended early', 5, { expr: '95' }, { category: 'Savings', principal: 94 }],
  ['An account that was only revalued', 0, { expr: '95' }, { category: 'Cash', principal: 0 }],
  ['Money paid back', 0, { expr: '80' }, { category: 'B2BLending' }],
  ['A sale whose value before is typed', 0, { expr: '80', valueBefore: '90' }, {}],
  ['A quantity', 0, { expr: '80', foreign: { text: '3', currency: 'USD' } }, { currency: 'USD' }],
  ['A transfer into money', 20, { expr: '80', type: 'Transfer', destId: 'jar' }, {}],
  ['One whose value is typed', 0, { expr: '80', type: 'Transfer', destId: 'jar', valueBefore: '90' }, {}],
  ['A repayment', 20, { expr: '80', type: 'DebtPayment' }, {}],
  ['A repayment with other money', 0, { expr: '80', type: 'DebtPayment', outside: true }, {}],
  ['A transfer into other gold', 0, { expr: '80', type: 'Transfer', destId: 'ring' }, {}],
])('%s may have left nothing of %d', (_case, rest, more, of) => {
  const held = [...golden, asset('bar', 100, { category: 'Gold', currency: 'VND', ...of })];
  const draft = draftOf({ type: 'Out', assetId: 'bar', ...more });
  const view = txnView(draft, { ...books, assets: held, liveAssets: held }, day);
  const sold = plainlySold(draft, view);
  expect(sold ? restInDoubt(sold, Number(view.amount)) : 0).toBe(rest);
});

test.each<[string, boolean, Partial<TxnDraft>, Partial<Asset>]>([
  ['A part of gold whose value is five weeks old', true, {}, { revalued_on: '2025-02-02' }],
  ['One that was never valued since it was added', true, {}, { created_at: '2024-03-05T04:00:00Z' }],
  ['Gold valued a month ago', false, {}, { revalued_on: '2025-02-09' }],
  ['Coins valued a month ago', true, {}, { category: 'Crypto', revalued_on: '2025-02-09' }],
  ['All of it', false, { expr: '100' }, { revalued_on: '2024-02-02' }],
  ['A sale before the last valuation', false, { date: '2025-01-09' }, { revalued_on: '2025-02-02' }],
  ['A sale still to come', false, { date: '2025-03-10' }, { revalued_on: '2024-02-02' }],
  ['Savings', false, {}, { category: 'Savings', revalued_on: '2024-02-02' }],
  ['A transfer', true, { type: 'Transfer' }, { revalued_on: '2024-02-02' }],
  ['A repayment', false, { type: 'DebtPayment' }, { revalued_on: '2024-02-02' }],
])('%s is sold at an old value: %s', (_case, old, more, of) => {
  const draft = draftOf({ type: 'Out', assetId: 'bar', expr: '40', ...more });
  const bar = asset('bar', 100, { category: 'Gold', ...of });
  expect(isSoldAtOldValue(draft, bar, Number(draft.expr), day)).toBe(old);
});

test.each<[string, string, Partial<TxnDraft>, number | undefined]>([
  ['cashflowSheet.overdraw', 'asset', { type: 'Transfer', expr: '801', destId: 'shared' }, 800],
  ['cashflowSheet.overdrawSale', 'valueBefore', { type: 'Out', expr: '801' }, 800],
  ['errors.db.assetScheduled', 'asset', { type: 'Out', assetId: 'shared', expr: '350' }, undefined],
  ['cashflowSheet.overdrawSale', 'valueBefore', { type: 'Out', assetId: 'shared', expr: '351' }, 350],
  ['cashflowSheet.overdrawSale', 'valueBefore', { type: 'Out', expr: '801', valueBefore: '700' }, 700],
  [
    'cashflowSheet.overdrawSale',
    'valueBefore',
    { type: 'Transfer', expr: '701', destId: 'shared', valueBefore: '700' },
    700,
  ],
  [
    'cashflowSheet.overdrawSale',
    'valueBefore',
    { type: 'Transfer', assetId: 'book', expr: '205', destId: 'shared' },
    200,
  ],
  [
    'cashflowSheet.overdrawSale',
    'valueBefore',
    { type: 'Transfer', assetId: 'coins', expr: '205', destId: 'other coins' },
    200,
  ],
  [
    'cashflowSheet.overdrawSale',
    'valueBefore',
    { type: 'Out', assetId: 'dollars', expr: '900', foreign: { text: '3', currency: 'USD' } },
    250,
  ],
  ['liabilityDetail.overpay', 'interest', { type: 'DebtPayment', expr: '601', liabilityId: 'loan' }, 500],
  [
    'liabilityForm.balanceBelowPending',
    'interest',
    { type: 'DebtPayment', expr: '501', liabilityId: 'loan' },
    500,
  ],
  [
    'errors.db.assetScheduled',
    'foreign',
    { type: 'Out', assetId: 'dollars', foreign: { text: '12', currency: 'USD' } },
    undefined,
  ],
  [
    'errors.db.foreignOverdraw',
    'foreign',
    { type: 'Out', assetId: 'dollars', foreign: { text: '13', currency: 'USD' } },
    undefined,
  ],
  [
    'fx.failed',
    'amount',
    { assetId: 'dollars', expr: '', foreign: { text: '10', currency: 'USD' } },
    undefined,
  ],
  ['cashflowSheet.noDebt', 'debt', { type: 'DebtPayment', liabilityId: 'paid' }, undefined],
  ['cashflowSheet.noAsset', 'asset', { assetId: 'old' }, undefined],
  ['flow.add.tooBig', 'amount', { assetId: 'dollars', expr: '1000000000000000' }, undefined],
])('refuses with %s at the field %s: %j', (text, field, more, limit) => {
  expect(check(more)).toEqual({ ok: false, field, text, limit });
});

test('a foreign asset whose quantity nobody has said gives any', () => {
  const sale = { type: 'Out', assetId: 'euros', foreign: { text: '20', currency: 'EUR' } } as const;
  expect(check(sale)).toMatchObject({ ok: true });
});

test('money out that was begun in an entry waits for its asset and its wallet', () => {
  const begun = newTxnDraft(books, 'Out', null, { expr: '100', walletId: '', date: day, note: '' });
  expect(check(begun)).toMatchObject({ field: 'asset' });
  expect(check({ ...begun, assetId: 'savings' })).toMatchObject({ field: 'wallet' });
  expect(check({ ...begun, assetId: 'savings', walletId: null })).toMatchObject({ ok: true });
});

test('closed books refuse a day, once the rest is right', () => {
  const lock = { isLocked: (date: string) => date <= '2025-02-28' };
  expect(check({ date: '2025-02-28' }, lock)).toMatchObject({ field: 'date', text: 'ledgerLock.addBlocked' });
  expect(check({ date: '2025-02-28', expr: '' }, lock)).toMatchObject({
    text: 'liabilityDetail.invalidAmount',
  });
  expect(check({ date: '2025-03-01' }, lock)).toMatchObject({ ok: true });
  // Once an answer got lost, the books may have the sale in them already.
  const again = draftOf({ type: 'Out', expr: '801', date: '2025-02-28' });
  expect(checkTxn(again, txnView(again, books, day), null)).toMatchObject({ ok: true });
});

test('money goes into an asset made for it, which is made once', () => {
  const newAsset = {
    name: 'Fund',
    category: 'MutualFund',
    shared: false,
    ownerIds: ['ben', 'gone'],
  } as const;
  const draft = draftOf({ assetId: 'dollars', foreign: { text: '5', currency: 'USD' }, newAsset });
  const view = txnView(draft, books, day);
  expect(view).toMatchObject({
    source: null,
    foreignCurrency: null,
    asksMember: false,
    contributorId: 'ben',
  });
  const result = checkTxn(draft, view, open);
  expect(result.ok && intoAsset(result.plan, 'fund')).toMatchObject({
    op: 'insertCashflow',
    row: { asset_id: 'fund', foreign_amount: null, contributor_id: 'ben' },
  });
  expect(check({ newAsset: { ...newAsset, name: ' ' } })).toEqual({
    ok: false,
    field: 'newAsset',
    text: 'cashflowSheet.newAssetNameReq',
  });
  expect(viewOf({ newAsset, type: 'Out' }).source?.id).toBe('savings');

  // Its entry was refused: the sheet goes on with it as soon as the household has it.
  const made = { ...draft, made: { id: 'fund', from: newAsset } };
  expect(withMadeAsset(made, books)).toBe(made);
  const known = { assets: [...books.assets, asset('fund', 0)] };
  expect(withMadeAsset(made, known)).toMatchObject({ assetId: 'fund', newAsset: null, made: null });
});
