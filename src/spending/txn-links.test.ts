import { debt } from '@/core/jest-rows';
import { interestValid } from '@/core/repayments';

import {
  cardDebtFromOpening,
  cardOpeningFromDebt,
  cardSummary,
  isWealthCardEntry,
  payableCardWallets,
  walletPaymentHint,
} from './cards';
import { category, txn, wallet } from './jest-rows';
import {
  debtOverpays,
  debtRouteOf,
  debtRpcArgs,
  INVEST_NONE,
  type InvestChoice,
  investLinkFor,
  investRpcArgs,
  newAssetIncomplete,
} from './txn-links';

const gold: InvestChoice = { mode: 'new', name: ' Gold ', category: 'Gold', shared: true, ownerIds: ['ann'] };

test.each<[string, boolean, InvestChoice, string | null, object]>([
  ['an entry that is no investment', false, gold, 'old', {}],
  ['nothing chosen, nothing tied', true, INVEST_NONE, null, {}],
  ['nothing chosen any more', true, INVEST_NONE, 'old', { p_link_asset: false }],
  [
    'an asset chosen',
    true,
    { mode: 'existing', assetId: 'a1' },
    'old',
    { p_link_asset: true, p_asset_id: 'a1' },
  ],
  [
    'and how much foreign money it was',
    true,
    { mode: 'existing', assetId: 'a1', foreign: '1.200,5' },
    null,
    { p_link_asset: true, p_asset_id: 'a1', p_foreign_amount: 1200.5 },
  ],
  [
    'and that nobody says that any more',
    true,
    { mode: 'existing', assetId: 'a1', foreign: '' },
    'a1',
    { p_link_asset: true, p_asset_id: 'a1', p_foreign_amount: 0 },
  ],
  [
    'a new asset of the household',
    true,
    gold,
    null,
    { p_link_asset: true, p_new_asset: { name: 'Gold', category: 'Gold', liquidity: 'High', owner_ids: [] } },
  ],
])('%s', (_case, isInvest, choice, linkedAssetId, args) => {
  const link = investLinkFor({ isInvest, choice, linkedAssetId, liquidityOf: () => 'High' });
  expect(investRpcArgs(link)).toEqual(args);
});

test('a new asset needs a name and somebody who owns it', () => {
  const choices = [
    gold,
    { ...gold, name: ' ' },
    { ...gold, shared: false },
    { ...gold, shared: false, ownerIds: [] },
  ];
  expect(choices.map(newAssetIncomplete)).toEqual([false, true, false, true]);
});

test.each([
  ['transfer', null, 'from', 'to', { kind: 'blocked', reason: 'card_to_card' }],
  ['transfer', null, null, 'to', { kind: 'card', dir: 'Payment', liabilityId: 'to' }],
  ['transfer', null, 'from', null, { kind: 'card', dir: 'Charge', liabilityId: 'from' }],
  ['expense', 'debt_repay', 'from', null, { kind: 'card', dir: 'Charge', liabilityId: 'from' }],
  ['income', null, 'from', null, { kind: 'card', dir: 'Payment', liabilityId: 'from' }],
  ['expense', 'debt_repay', null, null, { kind: 'loan', dir: 'Payment' }],
  ['income', 'borrow', null, null, { kind: 'loan', dir: 'Charge' }],
  ['income', 'debt_repay', null, null, { kind: 'none' }],
] as const)(
  'an %s in %s, wallets linked to %s and %s',
  (kind, systemKey, walletLiability, toWalletLiability, route) => {
    expect(debtRouteOf({ kind, systemKey, walletLiability, toWalletLiability })).toEqual(route);
  },
);

test('the tie to a loan is sent with its interest, or taken back', () => {
  const [payment, charge] = [
    { kind: 'loan', dir: 'Payment' } as const,
    { kind: 'loan', dir: 'Charge' } as const,
  ];
  const tied = { p_debt_link: true, p_debt_liability: 'loan' };
  const argsOf = (
    route: Parameters<typeof debtRpcArgs>[0]['route'],
    chosen: string | null,
    wasLinked: boolean,
  ) => debtRpcArgs({ route, chosen, interest: 12, wasLinked });
  expect(argsOf(payment, 'loan', false)).toEqual({ ...tied, p_debt_interest: 12 });
  expect(argsOf(charge, 'loan', false)).toEqual({ ...tied, p_debt_interest: 0 });
  expect(argsOf(payment, null, true)).toEqual({ p_debt_link: false });
  expect([argsOf(payment, null, false), argsOf({ kind: 'none' }, 'loan', true)]).toEqual([{}, {}]);
  expect([interestValid(1000, 1000), interestValid(1000, 1500), interestValid(10, -1)]).toEqual([
    true,
    false,
    false,
  ]);
});

test('a loan is paid off to the cent and no further', () => {
  const paid = (amount: number, more = {}) =>
    debtOverpays({ amount, interest: 0, storedBalance: 100, liveBalance: 120, ...more });
  expect([paid(100), paid(105, { interest: 5 }), paid(150, { oldPrincipal: 50 })]).toEqual([
    null,
    null,
    null,
  ]);
  expect([paid(100.01), paid(120.01)]).toEqual(['overpayScheduled', 'overpay']);
});

test.each([
  [-1500, 1000, { debt: 1500, limit: 1000, available: 0, usedPct: 100 }],
  [-250, 1000, { debt: 250, limit: 1000, available: 750, usedPct: 25 }],
  [-0.1, 0.3, { debt: 0.1, limit: 0.3, available: 0.2, usedPct: 33 }],
  [80, 1000, { debt: 0, limit: 1000, available: 1000, usedPct: 0 }],
  [-5, null, { debt: 5, limit: null, available: null, usedPct: null }],
  [Number.NaN, 0, { debt: 0, limit: null, available: null, usedPct: null }],
])('a card at %d with a limit of %p', (balance, limit, summary) => {
  expect(cardSummary(balance, limit)).toEqual(summary);
});

test('card wallets keep a debt as a negative balance', () => {
  expect([
    cardOpeningFromDebt(30),
    cardOpeningFromDebt(0),
    cardDebtFromOpening(-30),
    cardDebtFromOpening(5),
  ]).toEqual([-30, 0, 30, 0]);
  const card = { kind: 'credit_card', liability_id: 'debt' } as const;
  const wallets = [
    wallet('mine', card),
    wallet('this one', card),
    wallet('theirs', { ...card, owner_id: 'bo' }),
    wallet('closed', { ...card, archived_at: '2025-01-01T00:00:00Z' }),
    wallet('unlinked', { kind: 'credit_card' }),
    wallet('no card'),
  ];
  expect(payableCardWallets(wallets, 'me', 'this one')).toEqual([wallets[0], wallets[4]]);
  const charges = [category('charge', { system_key: 'card_charge' })];
  const entry = txn('2025-03-01', 5, { category_id: 'charge', debt_payment_id: 'payment' });
  expect([
    isWealthCardEntry(entry, charges),
    isWealthCardEntry({ ...entry, debt_payment_id: null }, charges),
  ]).toEqual([true, false]);
});

test.each([
  ['a loan', {}, [], 'liabilityDetail.payWalletHint'],
  ['one’s own card', { category: 'CreditCard' }, ['debt'], 'flow.debtLink.cardViaTransfer'],
  ['a partner’s card', { category: 'CreditCard' }, ['mine', null], 'liabilityDetail.payOthersCardHint'],
] as const)('how %s is paid from a wallet', (_debt, more, shown, hint) => {
  const own = shown.map((liability_id) => ({ liability_id }));
  expect(walletPaymentHint(debt('debt', 100, more), own)).toBe(hint);
});
