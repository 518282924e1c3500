/*
 * Renders the asset screens, the entry form and the head of an asset with made-up app state, then
 * checks what they show and what they hand to the mocked requests. openTestScreen takes an element
 * with app state and params; the tests press or type, wait, and look at the screen or at the
 * recorded calls. Mocks, mockPaidIn and the listeners are shared by the whole run: whoever counts
 * calls of recordTxn clears it first, and whoever adds a row to mockPaidIn takes it off again.
 * Tests that pin a day call fixToday without one at their end.
 */
import type { Session } from '@supabase/supabase-js';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { useState } from 'react';
import { AppState } from 'react-native';

import AssetEdit from '@/app/asset/edit';
import RevalueAsset from '@/app/asset/revalue';
import TxnDetail from '@/app/txn/[id]';
import { asset, debt } from '@/core/jest-rows';
import { takeLeftForm } from '@/core/kept-form';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { pendingAdjust } from '@/core/pending';
import type { Asset, Cashflow, Family, FamilyMember, Snapshot } from '@/core/records';
import { fixToday, today } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { begunEntry } from '@/shell/space-change';
import { peekSpaceWelcome } from '@/shell/space-welcome';
import { wallet } from '@/spending/jest-rows';

import { revalueAsset, saveAsset } from './asset-requests';
import { AssetHead } from './asset-summary';
import { type CashflowDetail, recordTxn } from './cashflow-requests';
import { TxnEntry } from './txn-entry';
import type { TxnType } from './txn-plan';

// Jest lifts these mocks above the imports, so mockDone has no value yet when the factory runs. It
// may be read inside the functions, which run later, but not in the factory itself.
jest.mock('./asset-requests', () => ({
  saveAsset: jest.fn(async () => mockDone),
  revalueAsset: jest.fn(async () => mockDone),
  // This day, 5 January 2025, is the one that the way out of closed books names further down.
  firstEntryDay: async () => ({ data: '2025-01-05', error: null }),
}));
// The rest of the module stays real; just the two reads are replaced.
jest.mock('@/spending/wealth-requests', () => ({
  ...jest.requireActual<object>('@/spending/wealth-requests'),
  fetchAssetFlowDirs: async () => ({ data: new Map(), error: null }),
  // A cash flow with the id 'invested' counts as tied to a wallet. One row of the table on money
  // in relies on this id.
  fetchTiedFlows: async () => ({ data: new Set(['invested']), error: null }),
}));
jest.mock('./cashflow-requests', () => ({
  ...jest.requireActual<object>('./cashflow-requests'),
  fetchCashflowDetail: async () => ({ data: mockSale, error: null }),
  // Hands out the same array at each call, not a copy, so that a row pushed by a test reaches the
  // screen it opens next.
  fetchCashflows: async () => ({ data: { rows: mockPaidIn }, error: null }),
  recordTxn: jest.fn(),
}));
// One wallet is enough for the entry form to show its hint about money that comes from there.
jest.mock('@/spending/wallet-requests', () => ({
  fetchWallets: async () => ({ data: { wallets: [mockWallet] }, error: null }),
}));
jest.mock('@/core/notices', () => ({ lastTappedNotice: async () => null }));
const mockDone = succeeded({ photoLost: false });
const mockWallet = wallet('bank');
/** The car's price, as the bank has it. */
const mockSale = {
  id: 'sale',
  asset_id: 'bank',
  counterpartId: 'car',
  type: 'In',
  kind: 'Transfer',
  amount: 650,
  date: '2025-01-31',
  liability_id: null,
  link: null,
} as CashflowDetail;

/** Half of it from the start, half two years later. */
const mockPaidIn = [
  { date: '2024-01-01', cost_basis_delta: 50, is_opening: false },
  { date: '2022-01-01', cost_basis_delta: 50, is_opening: true },
] as Cashflow[];

// They began to listen when they were loaded.
const listeners = jest.spyOn(AppState, 'addEventListener').mock.calls.map(([, listener]) => listener);

/**
 * Somebody with full rights. Tests spread it and override what they need, as the one on viewers
 * does with all three rights.
 */
const owner = {
  family: { id: 'home', base_currency: 'USD' } as Family,
  myRole: 'owner',
  canManage: true,
  canWrite: true,
} as const;
/**
 * Worth 5. The sums below start from it: 5 − 2 still to come is 3, and 5 + 2 of interest is 7.
 */
const fund = asset('fund', 5);
/**
 * A string has to match the whole name of the button, so a name that goes on after the known words
 * is given as a pattern. It fails where no button or more than one matches.
 */
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('a new name of an asset leaves its owners alone', async () => {
  const members = [{ id: 'lan', name: 'Lan' } as FamilyMember];
  // The asset has an owner on purpose: without one, a save that left the owners out would look the
  // same as one that wrote them back.
  await openTestScreen(<AssetEdit />, {
    app: { ...owner, members, assets: [fund], assetOwners: { fund: ['lan'] } },
    params: { id: 'fund' },
  });
  await fireEvent.changeText(screen.getByDisplayValue('fund'), 'New');
  await press(t('assetForm.saveEdits'));
  await waitFor(() => expect(saveAsset).toHaveBeenCalled());
  // Undefined, not ['lan'], is how the form says that the owners were not touched.
  expect(jest.mocked(saveAsset).mock.calls[0]?.[1]).toMatchObject({
    changes: { name: 'New' },
    ownerIds: undefined,
  });
});

// The books are closed up to 31 January 2025 and the first entry is of 5 January 2025, so deletion
// is blocked in both rows. They differ in the reason given and in whether a way out is offered.
test.each([
  ['2025-06-20', true, 'Active', 'assetForm.deleteBlockedMsg'],
  ['2026-01-04', false, 'Closed', 'assetForm.deleteBlockedClosedMsg'],
] as const)(
  'an asset in closed books is kept, on %s with a way out: %s (%s)',
  async (day, wayOut, status, why) => {
    // Pinned before the screen opens, so that the first rendering already goes by this day.
    fixToday(day);
    await openTestScreen(<AssetEdit />, {
      app: { ...owner, assets: [{ ...fund, status }], snapshots: [{ as_of: '2025-01-31' } as Snapshot] },
      params: { id: 'fund' },
    });
    await press(t('assetForm.deleteAsset'));
    // Looks for a part of a text, since the message may stand among other sentences. It answers
    // with a boolean so that the same check serves for both presence and absence.
    const told = (text: string) => screen.queryByText(text, { exact: false }) !== null;
    await waitFor(() => expect(told(t(why, { date: '31 Jan 2025' }))).toBe(true));
    expect(told(t('ledgerLock.deleteWayOut', { date: '5 Jan 2025' }))).toBe(wayOut);
    fixToday();
  },
);

// The fund has 5 on record, of which 2 are yet to come. Today it is worth 3, which the sale
// suggests. A new value of 4 is for today as well, so 4 + 2 = 6 is saved.
test('a sale begins with what the asset is worth today, and a new value keeps what is still to come', async () => {
  const salary = { asset_id: 'fund', type: 'In', amount: 2, cost_basis_delta: 2 } as const;
  const app = { ...owner, assets: [fund], pending: pendingAdjust([salary]) };
  await openTestScreen(<TxnEntry presetType="Out" detailed onDetailed={() => {}} onClose={() => {}} />, {
    app,
  });
  expect(screen.getByLabelText(t('cashflowSheet.valueBeforeLabel'))).toHaveProp('placeholder', '3');

  // The same app state again, so that both screens have to take the pending 2 into account in
  // their own direction: one subtracts it, the other adds it.
  await openTestScreen(<RevalueAsset />, { app, params: { assetId: 'fund' } });
  await fireEvent.changeText(screen.getByPlaceholderText('0'), '4');
  await press(t('revalue.save'));
  await waitFor(() => expect(revalueAsset).toHaveBeenCalledWith('fund', 4 + 2, true));
});

// Goes through the whole round: type, send the app to the background, drop the screen, take the
// path of the left form, open that path again and save.
test('a new value comes back with its asset after the phone ended the app', async () => {
  const session = { user: { id: 'lan' } } as Session;
  // The fund stands second in the list, so a form that fell back on the first asset would save to
  // the house and fail the test.
  const app = { ...owner, session, assets: [asset('house', 9), fund] };
  const path = '/asset/revalue';
  await openTestScreen(<RevalueAsset />, { app, path, params: { assetId: 'fund' } });
  await fireEvent.changeText(screen.getByPlaceholderText('0'), '4');
  // Plays the phone's part by telling each listener caught at load that the app went to the
  // background. It has to come before the unmount, while the form still holds what was typed.
  await act(async () => listeners.forEach((tell) => tell('background')));
  await screen.unmount();
  // The form is asked for by the id of the user who left it, which is why the session above is
  // needed.
  expect(await takeLeftForm('lan')).toBe(path);
  // No assetId is given this time: both the asset and the 4 have to come from what was kept.
  await openTestScreen(<RevalueAsset />, { app, path, params: { returned: '1' } });
  await press(t('revalue.save'));
  await waitFor(() => expect(revalueAsset).toHaveBeenCalledWith('fund', 4, true));
});

test('interest and dividends paid into an account are led to its value, where they count as a gain', async () => {
  const close = jest.fn();
  const Deposit = ({ into }: { into: string }) => {
    // TxnEntry does not hold this state itself. Its parent does, so a wrapper is needed for the
    // step from the amount to the details.
    const [detailed, setDetailed] = useState(false);
    const opened = { detailed, onDetailed: setDetailed, onClose: close };
    return <TxnEntry presetType="In" presetAssetId={into} {...opened} />;
  };
  // Opens a fresh form for the asset, enters 2 and goes on to the details, where the hints are
  // looked for.
  const enter = async (book: Asset) => {
    await openTestScreen(<Deposit into={book.id} />, { app: { ...owner, assets: [book] } });
    await press('2');
    await press(t('common.next'));
  };
  // The same 2 into three kinds of asset: gold brings no hint of interest, a fund speaks of
  // reinvested earnings, and cash offers the way to its value.
  await enter({ ...fund, category: 'Gold' });
  expect(screen.queryByText(t('cashflowSheet.forInterest'))).toBeNull();
  await enter({ ...fund, category: 'MutualFund' });
  expect(screen.getByText(t('cashflowSheet.forReinvested'))).toBeVisible();
  const book = asset('book', 5, { category: 'Cash' });
  await enter(book);
  await press(t('cashflowSheet.forInterest'));
  // The entry has to be closed as well, or it would stay open beside the screen it led to.
  expect(close).toHaveBeenCalled();
  // Route params are strings, hence '2' and not 2. The same object opens the second screen below,
  // so both ends of the way are tested with one shape.
  const params = { assetId: 'book', earned: '2' };
  expect(router.push).toHaveBeenCalledWith({ pathname: '/asset/revalue', params });

  const app = { ...owner, assets: [book] };
  await openTestScreen(<RevalueAsset />, { app, params });
  // The 5 on record and the 2 earned are filled in as 7, ready to save.
  expect(screen.getByDisplayValue('7')).toBeVisible();
  await press(t('revalue.save'));
  // The last call is looked at because earlier tests used the same mock. The third argument is
  // false here and true below, though the value is 7 both times: what tells them apart is that the
  // 2 came along as earned.
  await waitFor(() => expect(revalueAsset).toHaveBeenLastCalledWith('book', 7, false));
  // What somebody has saved does not.
  await openTestScreen(<RevalueAsset />, { app, params: { assetId: 'book' } });
  // Typing the 7 by hand gives no word on where the 2 came from, so the form shows its alert on
  // the difference.
  await fireEvent.changeText(screen.getByPlaceholderText('0'), '7');
  expect(screen.getByRole('alert')).toHaveTextContent(t('revalue.difference'));
  await press(t('revalue.save'));
  await waitFor(() => expect(revalueAsset).toHaveBeenLastCalledWith('book', 7, true));
});

// Of 50, an amount of 2 is 4 % and 9 is 18 %. The small one passes for earnings where the category
// can have them, the larger one does not. From a home with a mortgage in the books, the larger one
// brings up the loan. The last column is the number of hints expected, 0 or 1.
test.each([
  ['Savings', '2', 'cashflowSheet.forEarnings', 1],
  ['Savings', '9', 'cashflowSheet.forEarnings', 0],
  ['Stock', '2', 'cashflowSheet.forEarnings', 1],
  ['Gold', '2', 'cashflowSheet.forEarnings', 0],
  ['RealEstate', '2', 'cashflowSheet.earningsMoved', 1],
  ['RealEstate', '9', 'cashflowSheet.forHomeLoan', 1],
  ['Savings', '9', 'cashflowSheet.forHomeLoan', 0],
] as const)('of money out of %s, %s of 50 brings up %s: %s', async (category, amount, hint, hints) => {
  const Payout = () => {
    const [detailed, setDetailed] = useState(false);
    // The hint on moved earnings belongs to a transfer, the others to plain money out, so the
    // row's hint decides the type.
    const presetType = hint === 'cashflowSheet.earningsMoved' ? 'Transfer' : 'Out';
    const entry = { presetType, presetAssetId: 'book', detailed } as const;
    return <TxnEntry {...entry} onDetailed={setDetailed} onClose={() => {}} />;
  };
  // The mortgage is there in all rows, so that savings show no hint on the loan although there is
  // one.
  const liabilities = [debt('loan', 30, { category: 'Mortgage' })];
  const app = { ...owner, assets: [asset('book', 50, { category })], liabilities };
  await openTestScreen(<Payout />, { app });
  await press(amount);
  await press(t('common.next'));
  // The query for all matches gives an empty list where nothing is found, so one line serves for
  // rows with and without a hint.
  expect(screen.queryAllByText(t(hint))).toHaveLength(hints);
});

// The table above expects the hint for 2 out of savings. Here the same person took out 2 before,
// and the hint stays away for savings but not for real estate.
test.each([
  ['Savings', 0],
  ['RealEstate', 1],
] as const)('who took as much out of %s before reads what it may be: %s', async (category, hints) => {
  // Same asset, amount and kind as the entry to come, and created_by is the user of the session
  // below.
  const before = { asset_id: 'book', type: 'Out', kind: 'Normal', amount: 2, created_by: 'lan' };
  mockPaidIn.push(before as Cashflow);
  const Payout = () => {
    const [detailed, setDetailed] = useState(false);
    const entry = { presetType: 'Out', presetAssetId: 'book', detailed } as const;
    return <TxnEntry {...entry} onDetailed={setDetailed} onClose={() => {}} />;
  };
  const session = { user: { id: 'lan' } } as Session;
  await openTestScreen(<Payout />, {
    app: { ...owner, assets: [asset('book', 50, { category })], session },
  });
  await press('2');
  await press(t('common.next'));
  expect(screen.queryAllByText(t('cashflowSheet.forEarnings'))).toHaveLength(hints);
  // Takes off the row pushed above, which is still the last one. Later tests, the one on the
  // yearly gain among them, count on the original two rows.
  mockPaidIn.pop();
});

test('who keeps wallets learns that money from there is recorded there', async () => {
  // A plain session, with no earlier entries of this user in mockPaidIn, so that nothing but the
  // wallet can bring up the hint.
  const app = { ...owner, assets: [fund], session: { user: { id: 'me' } } as Session };
  const Deposit = () => <TxnEntry presetType="In" detailed onDetailed={() => {}} onClose={() => {}} />;
  await openTestScreen(<Deposit />, { app });
  // Waits for the text, because the wallets are read only after the screen has opened.
  expect(await screen.findByText(t('cashflowSheet.fromWalletHint'))).toBeVisible();
});

// The first row is the base case: 5 saved before and 6 entered now are about the same, so no note
// appears. Each further row changes one trait of the saved entry, and that alone has to bring the
// note back.
test.each([
  ['about as much', {}, 0],
  ['much less', { amount: 2 }, 1],
  ['as much by a transfer', { kind: 'Transfer' }, 1],
  ['as much by somebody else', { created_by: 'minh' }, 1],
  ['as much from a wallet', { id: 'invested' }, 1],
  ['as much in another asset', { asset_id: 'gold' }, 1],
] as const)('money in brings up what it may be mistaken for, after %s', async (_what, before, notes) => {
  // The spread comes last so that the row's trait replaces the default. With { amount: 2 }, for
  // instance, the earlier entry is 2 in place of 5.
  const saved = { asset_id: fund.id, type: 'In', kind: 'Normal', amount: 5, created_by: 'lan', ...before };
  mockPaidIn.push(saved as Cashflow);
  const Deposit = () => {
    const [detailed, setDetailed] = useState(false);
    return <TxnEntry presetType="In" detailed={detailed} onDetailed={setDetailed} onClose={() => {}} />;
  };
  const app = { ...owner, assets: [fund], session: { user: { id: 'lan' } } as Session };
  await openTestScreen(<Deposit />, { app });
  await press('6');
  await press(t('common.next'));
  expect(screen.queryAllByText(t('cashflowSheet.forInterest'))).toHaveLength(notes);
  mockPaidIn.pop();
});

test('money dated ahead, which the cash-flow tab does not list yet, is said to count from its day', async () => {
  // The last day of a month, so that one step ahead also has to cross into April.
  fixToday('2025-03-31');
  const Deposit = () => <TxnEntry presetType="In" detailed onDetailed={() => {}} onClose={() => {}} />;
  await openTestScreen(<Deposit />, { app: { ...owner, assets: [fund] } });
  // A function, not a found element, because the text has to be looked up again after the press.
  const told = () => screen.queryByText(t('cashflowSheet.scheduled', { date: '1 Apr 2025' }));
  // An entry starts out dated today, for which there is nothing to announce.
  expect(told()).toBeNull();
  await press(t('common.nextDay'));
  expect(told()).toBeVisible();
  fixToday();
});

test('whoever means a coffee is led from the books of the household to their own, but not from an asset', async () => {
  const close = jest.fn();
  // Without an asset the form belongs to the household as a whole; with one it was opened from
  // that asset.
  const add = (asset?: string) => (
    <TxnEntry presetAssetId={asset} detailed={false} onDetailed={() => {}} onClose={close} />
  );
  const app = { ...owner, assets: [fund] };
  await openTestScreen(add('fund'), { app });
  expect(screen.queryByText(t('txn.toSpending'))).toBeNull();
  await openTestScreen(add(), { app });
  // Keys are pressed one after the other, each awaited, so that 4 and 5 add up to 45.
  for (const key of ['4', '5']) await press(key);
  await press(t('txn.toSpending'));
  expect(close).toHaveBeenCalled();
  // The way over leaves two things behind: the space to go to and the amount already entered, so
  // that it need not be typed again.
  expect(peekSpaceWelcome()?.space).toBe('flow');
  expect(begunEntry()).toBe(45);
});

test('money that the value of an asset may contain already is told of', async () => {
  // A valuation dated far ahead is later than an entry of today whenever the test runs, so the
  // value may already have the money in it.
  const assets = [{ ...fund, revalued_on: '2999-01-01' }];
  await openTestScreen(<TxnEntry presetType="In" detailed onDetailed={() => {}} onClose={() => {}} />, {
    app: { ...owner, assets },
  });
  expect(screen.getByText(t('txn.toldSince', { name: 'fund' }))).toBeVisible();
});

test('the price of a new asset may have the money in it that is moved there', async () => {
  // The flat began today, which makes its 100 a fresh price. The note depends on the destination,
  // so it must be absent until the flat is picked.
  const assets = [fund, asset('flat', 100, { start_date: today() })];
  await openTestScreen(<TxnEntry presetType="Transfer" detailed onDetailed={() => {}} onClose={() => {}} />, {
    app: { ...owner, assets },
  });
  expect(screen.queryByText(t('cashflowSheet.destIncludes'))).toBeNull();
  await press(RegExp(`^${t('cashflowSheet.transferTo')}`));
  await press(/^flat/);
  expect(screen.getByText(t('cashflowSheet.destIncludes'))).toBeVisible();
});

/** From the amount on to the details. */
function Sale({ of, type = 'Out' }: { of?: string; type?: TxnType }) {
  // Starts at the amount, so tests have to press on to reach the details.
  const [detailed, setDetailed] = useState(false);
  return (
    <TxnEntry
      presetType={type}
      presetAssetId={of}
      detailed={detailed}
      onDetailed={setDetailed}
      onClose={() => {}}
    />
  );
}

// The fund holds 5. Selling 8 is refused with that limit, and after the 8 is deleted and 5 typed,
// the whole value may go: exactly 5 is not too much.
test('an amount that was too much for the asset is no longer called so once it is corrected', async () => {
  await openTestScreen(<Sale />, { app: { ...owner, assets: [fund] } });
  // The reason is read from the accessibility hint of the value field, anew each time, since a
  // correction has to make it undefined.
  const reason = () =>
    screen.getByLabelText(t('cashflowSheet.valueBeforeLabel')).props.accessibilityHint as unknown;
  for (const key of ['8', t('flow.add.next'), t('cashflowSheet.save')]) await press(key);
  expect(reason()).toBe(t('cashflowSheet.overdrawSale', { value: '$5' }));
  await press(RegExp(`^${t('cashflowSheet.editAmount')}`));
  for (const key of [t('flow.add.keypadDelete'), '5', t('flow.add.next')]) await press(key);
  expect(reason()).toBeUndefined();
});

// Four saves of the same 45, with the holding changed in between. What counts is the second
// argument of recordTxn: the rest that is given up along with the sale, or 0.
test('a sale is asked about anew once it was refused, but repeated as it was if its answer got lost', async () => {
  const holding = (worth: number) => ({ ...owner, assets: [asset('bar', worth, { category: 'Gold' })] });
  const { change } = await openTestScreen(<Sale of="bar" />, { app: holding(50) });
  for (const key of ['4', '5', t('flow.add.next')]) await press(key);
  // Saves once with a prepared answer and returns the rest that was sent. Given `less`, it expects
  // the question about that rest and says yes. The mock is cleared first, so that the first
  // recorded call is the one of this save.
  const sent = async (answer: Outcome, less?: string) => {
    jest.mocked(recordTxn).mockClear().mockResolvedValueOnce(answer);
    await press(t('cashflowSheet.save'));
    if (less) {
      expect(await screen.findByText(t('txn.soldAllMsg', { rest: less }))).toBeVisible();
      await press(t('txn.soldAllYes'));
    }
    await waitFor(() => expect(recordTxn).toHaveBeenCalled());
    // The save button has to be back under its name before the next round presses it.
    await screen.findByRole('button', { name: t('cashflowSheet.save') });
    return jest.mocked(recordTxn).mock.calls[0]?.[1];
  };
  // An error with a code is an answer of the database: nothing was recorded. The one below has no
  // code, so it remains open whether the sale got through.
  const refused = failed({ code: 'P0001', message: 'asset_overdraw' });
  const lost = failed({ message: 'Network request failed' });
  // 50 − 45 leaves 5, and after the refusal 48 − 45 leaves 3. The question names the new rest, so
  // the first answer was not reused.
  expect(await sent(refused, '$5')).toBe(5);
  await change(holding(48));
  expect(await sent(refused, '$3')).toBe(3);
  await change(holding(100));
  // With 100 in the asset, 55 would remain. That is no small rest, so nothing is asked and 0 is
  // sent.
  expect(await sent(lost)).toBe(0);
  // The holding looks as if the lost sale had been recorded. Judged afresh, 45 out of 55 would be
  // another sale; the repeat has to go out as it was, with 0 and without a question.
  await change(holding(100 - 45));
  expect(await sent(lost)).toBe(0);
});

test('who sells a part of gold that was long not valued is asked what it is worth', async () => {
  const bar = asset('bar', 50, { category: 'Gold', revalued_on: '2020-01-01' });
  await openTestScreen(<Sale of="bar" />, { app: { ...owner, assets: [bar] } });
  // Cleared because later lines check that nothing was sent and then that it was sent once. The
  // prepared answer waits for the second save, as the first one ends in the question.
  jest.mocked(recordTxn).mockClear().mockResolvedValueOnce(succeeded());
  for (const key of ['2', '0', t('flow.add.next'), t('cashflowSheet.save')]) await press(key);
  expect(screen.getByText(t('cashflowSheet.oldValueTitle', { name: 'bar', value: '$50' }))).toBeVisible();
  await press(t('cashflowSheet.oldValueType'));
  expect(await screen.findByText(t('cashflowSheet.oldValueAsked'))).toBeVisible();
  expect(recordTxn).not.toHaveBeenCalled();

  // Nothing was typed, so the old value still stands and the question comes again. Keeping it this
  // time sends the sale.
  await press(t('cashflowSheet.save'));
  await press(t('cashflowSheet.oldValueKeep'));
  await waitFor(() => expect(recordTxn).toHaveBeenCalledTimes(1));
});

test('gold whose price goes into an account is asked about, too, and takes its cost along by what is answered', async () => {
  const bar = asset('bar', 50, { category: 'Gold', revalued_on: '2020-01-01' });
  const app = { ...owner, assets: [bar, asset('bank', 900)] };
  await openTestScreen(<Sale of="bar" type="Transfer" />, { app });
  jest.mocked(recordTxn).mockClear().mockResolvedValueOnce(succeeded());
  for (const key of ['2', '0', t('flow.add.next'), RegExp(`^${t('cashflowSheet.transferTo')}`), /^bank/])
    await press(key);
  // A transfer does not show the field for the value at first. It appears once somebody chooses to
  // type one.
  expect(screen.queryByLabelText(t('cashflowSheet.valueBeforeLabel'))).toBeNull();
  await press(t('cashflowSheet.save'));
  await press(t('cashflowSheet.oldValueType'));
  await fireEvent.changeText(await screen.findByLabelText(t('cashflowSheet.valueBeforeLabel')), '100');
  await press(t('cashflowSheet.save'));
  await waitFor(() => expect(recordTxn).toHaveBeenCalledTimes(1));
  // The typed 100 is sent, not the 50 on record. It makes a difference for the share: 20 is a
  // fifth of 100, but two fifths of 50.
  expect(jest.mocked(recordTxn).mock.calls[0]?.[0]).toMatchObject({
    op: 'rpcCreateTransfer',
    args: { p_from: 'bar', p_to: 'bank', p_amount: 20, p_value_before: 100 },
  });
});

// The entry is the transfer from the car to the bank. The user may edit it, yet it cannot be
// deleted while the car is closed; with the car active again the button returns.
test('a transfer that a closed asset keeps names it', async () => {
  const assets = [asset('bank', 900), asset('car', 0, { status: 'Closed' })];
  const app = { ...owner, assets, canEditEntry: () => true };
  const { change } = await openTestScreen(<TxnDetail />, { app, params: { id: 'sale' } });
  await screen.findByText(t('txn.assetClosedNote', { name: 'car' }));
  const remove = () => screen.queryByRole('button', { name: t('common.delete') });
  expect(remove()).toBeNull();
  await change({ ...app, assets: [asset('bank', 900), asset('car', 0)] });
  expect(remove()).toBeTruthy();
});

// The sale is dated 31 January 2025, the very day up to which the books are closed, so that day
// counts as closed, too.
test('people who may only look are not told how to correct an entry in closed books', async () => {
  const snapshots = [{ as_of: '2025-01-31' } as Snapshot];
  const app = { ...owner, members: [], snapshots, canEditEntry: () => true };
  const { change } = await openTestScreen(<TxnDetail />, { app, params: { id: 'sale' } });
  const advice = () => screen.queryByText(t('ledgerLock.deleteNote'), { exact: false });
  await waitFor(() => expect(advice()).toBeVisible());
  await change({ ...app, myRole: 'viewer', canManage: false, canWrite: false, canEditEntry: () => false });
  expect(advice()).toBeNull();
  expect(screen.getByText(t('roles.viewerBody'))).toBeVisible();
});

// Worth 0 after a cost of 150. While active, the badge adds −100 % after the dot; once closed it
// shows the 150 with no percentage behind it. The minus in the pattern is the typographic sign,
// not a hyphen.
test.each([
  ['Active', / · −100/],
  ['Closed', /150(?!.* · )/],
] as const)('the rest of what an asset had cost is lost: %s', async (status, loss) => {
  await openTestScreen(<AssetHead asset={asset('car', 0, { principal: 150, status })} />, { app: owner });
  expect(screen.getByText(loss)).toBeVisible();
});

test('a yearly gain counts from when the money came, and where there is none nothing is said of it', async () => {
  fixToday('2026-01-01');
  // Held for years but without a gain, so a yearly figure would read 0.0 %. The pattern allows for
  // either decimal sign.
  const home = asset('home', 100, { start_date: '2010-01-01' });
  await openTestScreen(<AssetHead asset={home} />, { app: owner });
  expect(screen.queryByText(/0[.,]0%/)).toBeNull();
  // Of the 100, 50 came 730 days after the start. 50 × 730 / 100 = 365 days, so the money counts
  // from 1 January 2023. From there to the pinned day are 1096 days, about 3.0 years, and 30 / 3.0
  // is 10.0 %.
  const topped = asset('fund', 130, { principal: 100, start_date: '2022-01-01' });
  await openTestScreen(<AssetHead asset={topped} />, { app: owner });
  // 30 % in the three years that a unit of it was held on average, in place of the four since the first.
  await waitFor(() => expect(screen.getByText(/10[.,]0%.*3[.,]0/)).toBeVisible());
  fixToday();
});
