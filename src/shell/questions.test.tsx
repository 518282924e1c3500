import type { Session } from '@supabase/supabase-js';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import Currency from '@/app/profile/currency';
import TxnEdit from '@/app/txn/edit';
import { AssetRemoval } from '@/assets/asset-removal';
import { AssetStatusBox } from '@/assets/asset-status-box';
import { CashflowFilterSheet, NO_CASHFLOW_FILTER } from '@/assets/cashflow-filter-sheet';
import { CostBasisSheet } from '@/assets/cost-basis-sheet';
import type { AppValue } from '@/core/app-value';
import { addDays } from '@/core/calendar';
import { asset, debt } from '@/core/jest-rows';
import type { Asset, Family, FamilyMember } from '@/core/records';
import { today } from '@/core/today';
import { ChargeSheet } from '@/debts/charge-sheet';
import { LiabilityRemoval } from '@/debts/liability-removal';
import { LiabilityStatusBox } from '@/debts/liability-status-box';
import { RepaySheet } from '@/debts/repay-sheet';
import EntrySheet from '@/entry/entry-sheet';
import { InviteForm } from '@/household/invite-form';
import { MemberRemoval } from '@/household/member-removal';
import { t } from '@/i18n/text';
import { BudgetSheet } from '@/planning/budgets/budget-sheet';
import { FundSheet } from '@/planning/funds/fund-sheet';
import { SubscriptionActions } from '@/planning/subscriptions/subscription-actions';
import { budget, category, subscription, txn, wallet } from '@/spending/jest-rows';
import type { LedgerState } from '@/spending/ledger-state';
import { HF_COLOR_KEYS } from '@/spending/look-tables';
import type { Fund, Wallet } from '@/spending/records';
import { CategoryActions } from '@/spending-ui/categories/category-actions';
import { TagEditSheet } from '@/spending-ui/tags/tag-edit-sheet';
import { ActiveChips } from '@/spending-ui/transactions/active-chips';
import { NO_FILTER } from '@/spending-ui/transactions/txn-filter';
import { TxnFilterSheet } from '@/spending-ui/transactions/txn-filter-sheet';
import { useTxnRemoval } from '@/spending-ui/txn-removal';
import { ArchivedWalletsSection } from '@/spending-ui/wallets/archived-wallets';
import { WalletEditSheet } from '@/spending-ui/wallets/wallet-edit-sheet';
import { useWalletEnding } from '@/spending-ui/wallets/wallet-ending';
import { NEW_WALLET } from '@/spending-ui/wallets/wallet-form';
import { WalletRebalance } from '@/spending-ui/wallets/wallet-rebalance';
import { WalletSwitches } from '@/spending-ui/wallets/wallet-rows';
import { Button } from '@/ui/button';
import { useWrite } from '@/ui/write';

import { openTestScreen } from './jest-screen';

const mockWritten = jest.fn();
const mockWrite = async (name: string, args?: object) => {
  mockWritten(name, args);
  return { data: null, error: null };
};
jest.mock('@/core/server-functions', () => ({
  ...jest.requireActual('@/core/server-functions'),
  ask: async (name: string) => ({
    data: name === 'hf_former_imports' ? { wallets: { counted: { said: '2025-03-01' } } } : [],
    error: null,
  }),
  order: (name: string, args: object) => mockWrite(name, args),
  send: (name: string, args: object) => mockWrite(name, args),
}));
jest.mock('@/core/table-writes', () => ({
  deleteRow: (table: string) => mockWrite(table),
  updateRow: (table: string, _id: string, changes: object) => mockWrite(table, changes),
}));
const mockSale = {
  ...{ id: 'sale', asset_id: 'gold', type: 'Out', kind: 'Normal', amount: 40, taken_from: 40 },
  ...{ date: '2025-03-09', created_at: '2025-03-09T10:00:00Z', contributor_id: null, link: null },
};
jest.mock('@/assets/cashflow-requests', () => ({
  ...jest.requireActual('@/assets/cashflow-requests'),
  fetchCashflowDetail: async () => ({ data: mockSale, error: null }),
}));
jest.mock('@/spending/wealth-requests', () => ({
  ...jest.requireActual('@/spending/wealth-requests'),
  fetchAssetFlowDirs: async () => ({ data: new Map(), error: null }),
}));
// Nobody else changes a record here while its form is open.
jest.mock('@/spending/latest-record', () => ({
  latestOf: async (held: unknown) => ({ data: held, error: null }),
}));
jest.mock('@/spending/wallet-requests', () => ({
  ...jest.requireActual('@/spending/wallet-requests'),
  fetchWallet: async () => ({ data: { name: 'Cash', kind: 'cash', opening_balance: 0 }, error: null }),
}));
jest.mock('@/reminders/flow-reminders', () => ({ refreshFlowReminders: () => {} }));

const member = { id: 'm', name: 'Lan', user_id: 'lan', family_role: 'full' } as FamilyMember;
const nothing = () => {};

function EntryRemoval({ from = null, on = '2025-03-09' }: { from?: Asset | null; on?: string }) {
  const { write } = useWrite();
  const remove = useTxnRemoval(write, nothing);
  const ties = { asset: from, debt: null };
  return <Button title="Remove" onPress={() => void remove(txn(on, 5), ties)} />;
}

function WalletArchiving({ of = wallet('cash') }: { of?: Wallet }) {
  const { archive } = useWalletEnding(of, nothing);
  return <Button title="Remove" onPress={() => void archive()} />;
}

const reread = async () => {};
const fund = { id: 'trip', name: 'Trip', wallet_id: 'cash', target_amount: 9, due_on: null } as Fund;
const counts = new Map<string, number>();
const wallets = [
  wallet('cash'),
  wallet('visa', { kind: 'credit_card', liability_id: 'debt', balance: -500 }),
];
const categories = [category('food'), category('home'), category('repay', { system_key: 'debt_repay' })];
const span = { from: '2000-01-01', readFrom: '2000-01-01', to: '9999-12-31' };
const ledger: Partial<LedgerState> = {
  wallets,
  categories,
  archivedWallets: [wallet('old', { archived_at: '2025-03-01' })],
  tags: [{ id: 'tet', name: 'Tết', color: 'mint' }],
  currencyPending: null,
  settings: { payday: 1, includeInWealth: true },
  txnWindow: { ...span, rows: [], truncated: false, error: null },
};

const amex = debt('amex', 500, { category: 'CreditCard' });

const foodActions = () => (
  <CategoryActions
    pressed={categories[0]!}
    counts={counts}
    onClose={nothing}
    onChanged={reread}
    onWorking={nothing}
  />
);

const tagSheet = () => (
  <TagEditSheet
    tag={ledger.tags![0]!}
    suggestion=""
    counts={counts}
    onClose={nothing}
    onChanged={reread}
    onOutdated={nothing}
  />
);

const cardBalance = () => (
  <WalletRebalance wallet={wallets[1]!} txnCount={0} onDone={nothing} onBack={nothing} />
);

/** Made today with what it held, and 30 of older purchases were recorded since. */
const purse = (name = 'purse') => {
  const made = { created_at: new Date().toISOString(), opening_balance: 100, balance: 70 };
  return <WalletRebalance wallet={wallet(name, made)} txnCount={1} onDone={nothing} onBack={nothing} />;
};

const actions = (cancelled_on: string | null = null) => (
  <SubscriptionActions
    subscription={subscription('Music', 9, '2025-04-01', { cancelled_on })}
    today="2025-03-09"
    onLog={nothing}
    onEdit={nothing}
    onChanged={reread}
    onDeleting={nothing}
    onDeleted={nothing}
  />
);

const [cancel, keep, remove] = [t('common.cancel'), t('common.keep'), t('common.delete')];

/** What is pressed first, the way back and the way on. */
const questions: [string, () => ReactElement, press: string | RegExp, no: string, yes: string][] = [
  ['an entry', () => <EntryRemoval />, 'Remove', cancel, t('flow.edit.delete')],
  ['an asset', () => <AssetRemoval asset={asset('fund', 5)} />, t('assetForm.deleteAsset'), keep, remove],
  [
    'a debt',
    () => <LiabilityRemoval liability={debt('loan', 5)} />,
    t('liabilityForm.deleteDebt'),
    cancel,
    remove,
  ],
  [
    'an account',
    () => <MemberRemoval member={member} onDeleted={nothing} />,
    t('members.unlinkAccount'),
    keep,
    t('members.unlinkConfirm'),
  ],
  [
    'a member',
    () => <MemberRemoval member={{ ...member, user_id: null }} onDeleted={nothing} />,
    t('members.deleteMember'),
    keep,
    remove,
  ],
  [
    'a sold asset',
    () => <AssetStatusBox asset={asset('car', 0, { revalued_at: '2025-03-01T10:00:00Z' })} />,
    t('assetDetail.closeBtn'),
    cancel,
    t('assetDetail.closeBtn'),
  ],
  [
    'a debt paid off',
    () => <LiabilityStatusBox liability={debt('loan', 0)} />,
    t('liabilityDetail.closeBtn'),
    cancel,
    t('liabilityDetail.closeBtn'),
  ],
  ['a wallet', () => <WalletArchiving />, 'Remove', cancel, t('flow.wallet.archive')],
  [
    'the privacy of a wallet',
    () => <WalletSwitches form={NEW_WALLET} onChange={(form) => void mockWrite('wallet', form)} />,
    t('flow.wallet.share'),
    cancel,
    t('flow.wallet.shareOn'),
  ],
  ['a former balance', cardBalance, t('flow.rebalance.submit'), cancel, t('flow.rebalance.confirmBtn')],
  ['a category', foodActions, new RegExp(`^${t('flow.cats.actDelete')}`), cancel, t('flow.cats.deleteBtn')],
  ['a tag', tagSheet, t('flow.tags.delete'), cancel, t('flow.tags.delete')],
  [
    'a fund',
    () => <FundSheet of={fund} onClose={nothing} />,
    t('flow.edit.delete'),
    cancel,
    t('flow.edit.delete'),
  ],
  ['a subscription', () => actions(), t('flow.subs.deleteBtn'), cancel, t('flow.edit.delete')],
  ['the currency', () => <Currency />, t('currency.applyBtn'), cancel, t('currency.confirmBtn')],
];

const app: Partial<AppValue> = {
  session: { user: { id: 'me' } } as Session,
  family: { id: 'home', base_currency: 'VND' } as Family,
  isOwner: true,
  myRole: 'owner',
  canManage: true,
  canWrite: true,
};

/** A question stands last, and what it is about may be called the same. */
async function tap(name: string | RegExp, place = -1) {
  const controls = await waitFor(() => screen.getAllByRole(/^(button|switch|radio)$/, { name }));
  await fireEvent.press(controls.at(place)!);
  await act(() => new Promise(setImmediate)); // What follows from it has begun.
}

test.each(questions)('%s goes only after a yes', async (_what, draw, press, no, yes) => {
  mockWritten.mockClear();
  await openTestScreen(draw(), { app, ledger });
  for (const field of [t('currency.rateLabel'), t('flow.rebalance.actualDebt')]) {
    const asked = screen.queryAllByLabelText(field).at(-1);
    if (asked) await fireEvent.changeText(asked, '25000');
  }
  await tap(press, 0);
  await tap(no);
  expect(mockWritten).not.toHaveBeenCalled();
  await tap(press, 0);
  await tap(yes);
  await waitFor(() => expect(mockWritten).toHaveBeenCalledTimes(1));
});

test('a sale of everything is corrected only once somebody has said whether anything is left', async () => {
  mockWritten.mockClear();
  const gold = asset('gold', 0, { category: 'Gold' });
  await openTestScreen(<TxnEdit />, {
    app: { ...app, assets: [gold], canEditEntry: () => true },
    params: { id: 'sale' },
  });
  const amount = t('cashflowSheet.amount', { cur: t('currencyNames.VND') });
  await fireEvent.changeText(await screen.findByLabelText(amount), '30');
  const save = t('assetForm.saveEdits');
  await tap(save);
  const question = screen.container.queryAll(({ props }) => props.accessibilityViewIsModal).at(-1)!;
  await fireEvent(question, 'accessibilityEscape');
  await act(() => new Promise(setImmediate));
  expect(mockWritten).not.toHaveBeenCalled();
  for (const answer of [t('txn.soldAllNo'), t('txn.soldAllYes')]) {
    await tap(save);
    await tap(answer);
  }
  expect(mockWritten.mock.calls).toEqual([
    ['cashflows', { amount: 30 }],
    ['cashflows', { amount: 30, value_before: 30 }],
  ]);
});

test('the question before an entry goes promises no change of a value that somebody has said since', async () => {
  const said = { revalued_at: '2025-03-10T10:00:00Z', revalued_on: '2025-03-10' };
  await openTestScreen(<EntryRemoval from={asset('fund', 5, said)} />, { app });
  await tap('Remove');
  expect(screen.getByText(t('txn.extraAssetKnown').trim(), { exact: false })).toBeTruthy();
});

test('the question before a scheduled entry goes promises no change of the balance', async () => {
  await openTestScreen(<EntryRemoval on="2099-01-01" />, { app });
  await tap('Remove');
  expect(screen.getByText(t('flow.edit.deleteMsgScheduled', { amount: '5 ₫' }))).toBeTruthy();
});

test.each([
  [false, 'flow.wallet.archiveBalance'],
  [true, 'flow.wallet.archiveHolds'],
] as const)('a wallet with money, left out of the total: %s, says so before it goes', async (apart, told) => {
  const trip = wallet('trip', { balance: 500, exclude_from_total: apart });
  await openTestScreen(<WalletArchiving of={trip} />, { app });
  await tap('Remove');
  const asked = [t('flow.wallet.archiveConfirm', { name: 'trip' }), t(told, { amount: '500 ₫' })];
  expect(screen.getByText(asked.join('\n\n'))).toBeTruthy();
});

const entryFilter = () => (
  <TxnFilterSheet
    rows={[]}
    inView={new Set()}
    filter={NO_FILTER}
    onChange={(filter) => void mockWrite('filter', filter)}
    onClose={nothing}
  />
);

const lunch = { amount: 45, date: '2025-03-05', categoryId: 'food', note: '', walletId: 'cash' };

/** A name is pressed, a pair is a field and what is typed there. */
type Step = string | RegExp | readonly [field: string, typed: string];
const begins = (text: string) => new RegExp(`^${RegExp.escape(text)}`);

const countsHundred: Step[] = [
  [t('flow.rebalance.actual'), '100'],
  t('flow.rebalance.submit'),
  t('flow.rebalance.confirmBtn'),
];

test.each<[string, () => ReactElement, Step[], object]>([
  [
    'a closed asset',
    () => <AssetStatusBox asset={asset('car', 0, { status: 'Closed' })} />,
    [t('assetDetail.reopenBtn')],
    { p_closed: false },
  ],
  [
    'a closed debt',
    () => <LiabilityStatusBox liability={debt('loan', 0, { status: 'Closed' })} />,
    [t('liabilityDetail.reopenBtn')],
    { p_closed: false },
  ],
  ['a cancelled subscription', () => actions('2025-03-01'), [t('flow.subs.resume')], { p_cancelled: false }],
  [
    'an archived wallet',
    () => <ArchivedWalletsSection />,
    [t('flow.wallet.archivedSection', { count: 1 }), begins('old'), t('flow.wallet.reopen')],
    { p_archived: false },
  ],
  ['a category to hide', foodActions, [begins(t('flow.cats.actHide'))], { p_hidden: true }],
  [
    'a category to move',
    foodActions,
    [begins(t('flow.cats.actMove')), begins('home')],
    { p_parent_id: 'home' },
  ],
  [
    'a category below another',
    foodActions,
    [begins(t('flow.cats.actAddChild')), [t('flow.cats.name'), 'Tea'], t('flow.add.save')],
    { p_parent_id: 'food' },
  ],
  [
    'the colour of a tag',
    tagSheet,
    [t('flow.look.colorA11y', { n: 3 }), t('flow.add.save')],
    { p_color: HF_COLOR_KEYS[2] },
  ],
  [
    'a wallet outside of the totals',
    () => <WalletEditSheet wallet={wallets[0]!} onClose={nothing} />,
    [t('flow.wallet.excludeTotal'), t('flow.wallet.saveChanges')],
    { p_exclude_from_total: true },
  ],
  [
    'a wallet for a card that is among the debts',
    () => <WalletEditSheet wallet="new" onClose={nothing} />,
    [[t('flow.wallet.name'), 'Amex'], t('flow.wallet.kinds.credit_card'), t('flow.wallet.save')],
    { p_mode: 'existing', p_liability: 'amex' },
  ],
  [
    'what a card owes',
    cardBalance,
    [[t('flow.rebalance.actualDebt'), '800'], t('flow.rebalance.submit'), t('flow.rebalance.confirmBtn')],
    { p_actual: -800 },
  ],
  ['what a wallet began with', purse, countsHundred, { p_actual: 100, p_opening: true }],
  [
    'what came into a wallet that was counted before',
    () => purse('counted'),
    countsHundred,
    { p_actual: 100, p_opening: undefined },
  ],
  [
    'a budget of one wallet',
    () => <BudgetSheet visible budget={budget('all', 900)} budgets={[]} onClose={nothing} />,
    [begins(t('flow.budget.wallet')), begins('cash'), t('flow.add.save')],
    { p_wallet_id: 'cash' },
  ],
  [
    'a fund with a date, outside of the totals',
    () => <FundSheet of={fund} onClose={nothing} />,
    [t('flow.fund.hasDue'), t('flow.wallet.excludeTotal'), t('flow.add.save')],
    { p_due_on: expect.any(String), p_exclude_from_total: true },
  ],
  [
    'an entry of yesterday that is nobody else’s business',
    () => <EntrySheet visible prefill={lunch} onClose={nothing} />,
    [
      t('common.pickDate'),
      begins(t('flow.add.yesterday')),
      t('flow.add.more'),
      t('flow.add.inWealth'),
      t('flow.add.save'),
    ],
    { p_occurred_on: addDays(today(), -1), p_in_wealth: false },
  ],
  [
    'what a card is paid',
    () => <EntrySheet visible prefill={{ ...lunch, categoryId: 'repay' }} onClose={nothing} />,
    [begins(t('flow.debtLink.cardViaTransferBtn', { name: 'visa' })), t('flow.add.save')],
    { p_kind: 'transfer', p_to_wallet_id: 'visa' },
  ],
  [
    'what somebody has paid back',
    () => <RepaySheet liability={debt('loan', 500)} visible onClose={nothing} />,
    [
      [t('liabilityDetail.payAmount', { cur: t('currencyNames.VND') }), '40'],
      [t('liabilityDetail.interestPortion'), '5'],
      begins(t('liabilityDetail.whoPaid')),
      begins('Lan'),
      t('liabilityDetail.confirmPay'),
    ],
    { p_amount: 40, p_interest: 5, p_asset: 'bank', p_contributor: 'm' },
  ],
  [
    'more borrowed money',
    () => <ChargeSheet liability={debt('loan', 5)} visible onClose={nothing} />,
    [
      t('liabilityDetail.typeBorrow'),
      [t('liabilityDetail.amount', { cur: t('currencyNames.VND') }), '40'],
      t('liabilityDetail.confirmCharge'),
    ],
    { p_amount: 40, p_asset: 'bank', p_date: today(), p_borrowed: true },
  ],
  [
    'what an asset has cost, with what is still to come',
    () => <CostBasisSheet asset={asset('bank', 900, { principal: 3 })} visible onClose={nothing} />,
    [[t('assetDetail.principal'), '4'], t('common.save')],
    { p_principal: 901 },
  ],
  ['a kind to look for', entryFilter, [t('flow.add.income')], { kind: 'income' }],
  ['a tag to look for', entryFilter, [begins(t('flow.tags.label')), 'Tết'], { tag: 'Tết' }],
  [
    'a filter taken off',
    () => (
      <ActiveChips
        filter={{ ...NO_FILTER, kind: 'income', tag: 'Tết' }}
        onChange={(filter) => void mockWrite('filter', filter)}
      />
    ),
    [t('flow.add.income')],
    { kind: null, tag: 'Tết' },
  ],
  [
    'whose cash flows to look for',
    () => (
      <CashflowFilterSheet
        filter={NO_CASHFLOW_FILTER}
        onChange={(filter) => void mockWrite('filter', filter)}
        onClose={nothing}
      />
    ),
    ['Lan'],
    { ...NO_CASHFLOW_FILTER, memberId: 'm' },
  ],
  [
    'an invitation to look',
    () => <InviteForm onCreated={nothing} />,
    [[t('invite.emailLabel'), 'minh@example.com'], begins(t('members.roleViewer')), t('invite.cta')],
    { p_family_role: 'viewer' },
  ],
])('%s is sent as it was chosen', async (_what, draw, steps, sent) => {
  mockWritten.mockClear();
  await openTestScreen(draw(), {
    app: { ...app, assets: [asset('bank', 900)], liabilities: [amex], members: [member] },
    ledger,
  });
  for (const step of steps)
    if (typeof step === 'string' || step instanceof RegExp) await tap(step);
    else await fireEvent.changeText(await screen.findByLabelText(step[0]), step[1]);
  await waitFor(() =>
    expect(mockWritten).toHaveBeenCalledWith(expect.any(String), expect.objectContaining(sent)),
  );
});
