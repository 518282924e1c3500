/*
 * Works the repayment and charge sheets as a person would, and tests beside them the rules that
 * work out or miss interest in a payment. Requests from the sheets end in mockSend, whose promise
 * stays open until the test calls mockAnswer, so each test decides when a save ends and how. These
 * mocks and mockWallets outlive a single test: calls are cleared before the press that counts, and
 * a test answers its last request before it ends. The interest rules are called directly, with a
 * debt and movements built for the case.
 */
import type { Session } from '@supabase/supabase-js';
import { act, screen, userEvent } from '@testing-library/react-native';
import { AppState } from 'react-native';

import { asset, debt } from '@/core/jest-rows';
import { takeLeftForm } from '@/core/kept-form';
import { failed, type Outcome } from '@/core/outcome';
import type { DebtPayment, Family } from '@/core/records';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

import { ChargeSheet } from './charge-sheet';
import { lacksInterest } from './missing-interest';
import { fortnightInterest, halfInterest, instalmentInterest, MonthInterest } from './month-interest';
import { RepaySheet } from './repay-sheet';

/**
 * Does nothing until a request is made; each call of mockSend then replaces it with the resolver
 * of its own promise, so an answer reaches only the newest request.
 */
let mockAnswer = (_answer: Outcome<void>) => {};
const mockSend = jest.fn((_movement: object) => new Promise((answer) => void (mockAnswer = answer)));
// Jest lifts this call above the imports and lets the factory use outer variables only if their
// names begin with "mock". The arrow functions read mockSend when a request is made; naming it
// directly would read it while the modules load, before it has a value.
jest.mock('./debt-requests', () => ({
  payDebt: (payment: object) => mockSend(payment),
  chargeDebt: (charge: object) => mockSend(charge),
}));
let mockWallets: readonly object[] = [];
jest.mock('@/spending/own-wallets', () => ({ useOwnWallets: () => mockWallets }));
jest.mock('@/core/notices', () => ({ lastTappedNotice: async () => null }));

// They began to listen when they were loaded.
const listeners = jest.spyOn(AppState, 'addEventListener').mock.calls.map(([, listener]) => listener);

const household = (currency: string) => ({ family: { id: 'f1', base_currency: currency } as Family });

it.each([
  ['repayment', RepaySheet, 'liabilityDetail.payAmountPh'],
  ['charge', ChargeSheet, 'liabilityDetail.amountPh'],
] as const)('takes no %s that was typed in a former currency', async (_kind, MovementSheet, placeholder) => {
  const { change } = await openTestScreen(
    <MovementSheet liability={debt('loan', 1000)} visible onClose={() => {}} />,
    { app: household('VND') },
  );
  const amount = () => screen.getByPlaceholderText(t(placeholder));
  await userEvent.type(amount(), '400000');
  // The same currency in a new family object: the typed amount has to survive, so the sheet must
  // go by the currency and not by the object's identity. Only the switch to USD empties it, since
  // 400,000 typed as dong would otherwise stand as dollars.
  await change(household('VND'));
  expect(amount()).toHaveDisplayValue('400,000');
  await change(household('USD'));
  expect(amount()).toHaveDisplayValue('');
  expect(screen.getByText(t('errors.db.baseCurrencyChanged'))).toBeOnTheScreen();
});

it.each([
  ['repayment', RepaySheet, 'liabilityDetail.payAmountPh', 'liabilityDetail.confirmPay'],
  ['charge', ChargeSheet, 'liabilityDetail.amountPh', 'liabilityDetail.confirmCharge'],
] as const)('holds a %s still while it is being saved', async (_kind, MovementSheet, placeholder, save) => {
  await openTestScreen(<MovementSheet liability={debt('loan', 1000)} visible onClose={() => {}} />, {
    app: household('USD'),
  });
  const amount = () => screen.getByPlaceholderText(t(placeholder));
  await userEvent.type(amount(), '40');
  await userEvent.press(screen.getByText(t(save)));
  // The request is still unanswered, so this key must have no effect. Otherwise the form could
  // show an amount other than the one being saved.
  await userEvent.type(amount(), '5');
  expect(amount()).toHaveDisplayValue('40');
  // A failure frees the form again with its text kept: the next 5 makes 405.
  await act(async () => mockAnswer(failed({ message: 'Network request failed' })));
  await userEvent.type(amount(), '5');
  expect(amount()).toHaveDisplayValue('405');
});

it.each([RepaySheet, ChargeSheet])(
  'tells that what is owed may contain a late entry',
  async (MovementSheet) => {
    // A day this far ahead lies after the form's own date on whatever day the test runs.
    const loan = debt('loan', 1000, { revalued_on: '2999-01-01' });
    await openTestScreen(<MovementSheet liability={loan} visible onClose={() => {}} />, {
      app: household('USD'),
    });
    expect(screen.getByText(t('txn.toldSince', { name: 'loan' }))).toBeOnTheScreen();
  },
);

it('speaks of wallets only to who keeps some', async () => {
  // The length doubles as the expected number of hints: none without wallets, one with a single
  // wallet. The cash warning is there both times.
  for (const wallets of [[], [{ id: 'bank' }]]) {
    mockWallets = wallets;
    await openTestScreen(<RepaySheet liability={debt('loan', 1000)} visible onClose={() => {}} />, {
      app: household('USD'),
    });
    expect(screen.getByText(t('liabilityDetail.payCashWarn'))).toBeOnTheScreen();
    expect(screen.queryAllByText(t('liabilityDetail.payWalletHint'))).toHaveLength(wallets.length);
  }
  // The variable belongs to the module, so the wallet would otherwise stay for the tests that
  // follow.
  mockWallets = [];
});

it('offers the interest of a month, which pays nothing off', async () => {
  // A month's interest is 1200 × 5 % / 12 = 5.
  const loan = debt('loan', 1200, { interest_rate: 5 });
  await openTestScreen(<RepaySheet liability={loan} visible onClose={() => {}} />, {
    app: { ...household('USD'), liveLiabilities: [loan] },
  });
  await userEvent.type(screen.getByPlaceholderText(t('liabilityDetail.payAmountPh')), '40');
  await userEvent.press(screen.getByText(t('liabilityDetail.monthInterest', { rate: '5%', amount: '$5' })));
  mockSend.mockClear();
  await userEvent.press(screen.getByText(t('liabilityDetail.confirmPay')));
  // The amount stays at 40 with the interest inside it, so 35 goes towards the debt.
  expect(mockSend).toHaveBeenCalledWith(expect.objectContaining({ amount: 40, interest: 5 }));
  await act(async () => mockAnswer(failed({ code: 'P0001', message: 'asset_overdraw' })));
});

it('offers it also for the instalment that is put right, of what was owed before', async () => {
  // The balance already lacks the 40 that this instalment repaid. Interest has to be taken on 1160
  // + 40 = 1200, which gives 5; on 1160 it would be 4.83.
  const loan = debt('loan', 1160, { interest_rate: 5, paid_on: '2025-03-09' });
  const repaid = { debtId: 'loan', date: '2025-03-09' };
  const recorded = { ...repaid, principal: 40 };
  await openTestScreen(
    <MonthInterest {...repaid} amount={40} recorded={recorded} interest="" onFill={() => {}} />,
    { app: { ...household('USD'), liveLiabilities: [loan] } },
  );
  expect(
    screen.getByText(t('liabilityDetail.monthInterest', { rate: '5%', amount: '$5' })),
  ).toBeOnTheScreen();
});

// Flat interest is taken on the original amount: 2400 × 5 % / 12 = 10. At 9600 the month's
// interest is exactly the 40 paid. At 9840 it would be 41, which still counts as interest alone
// and is held to the 40 paid; at 12,000 it is 50, too much for this payment, so the answer is
// null.
it.each([
  ['an instalment', {}, 5],
  ['the first one after the last month’s', { paid_on: '2025-02-07' }, 5],
  ['a loan whose interest stays as on the first day', { interest_type: 'Flat', original_amount: 2400 }, 10],
  ['the first one after one that was recorded late', { paid_on: '2025-02-24' }, 5],
  ['more than the instalment of the same month', { paid_on: '2025-03-05' }, null],
  ['more than the instalment at the end of the last month', { paid_on: '2025-02-28' }, null],
  ['nothing but the interest', { current_balance: 9600 }, 40],
  ['nothing but that of a short month', { current_balance: 9840 }, 40],
  ['less than the interest', { current_balance: 12_000 }, null],
  ['a loan without a rate', { interest_rate: null }, null],
  ['a card', { category: 'CreditCard' }, null],
] as const)('knows the interest in %s', (_name, more, interest) => {
  // What paid_on decides is whether a month's interest is due again by 9 March. After a payment on
  // 7 or 24 February it is; after one on 28 February or 5 March the new payment counts as extra
  // and gets null.
  const loan = debt('loan', 1200, { interest_rate: 5, ...more });
  expect(instalmentInterest(loan, { amount: 40, date: '2025-03-09' }, 2)).toBe(interest);
});

it.each([
  ['one two weeks after the last', {}, 23.01],
  ['one paid a day late', { paid_on: '2025-02-22' }, 23.01],
  ['a first one', { paid_on: null }, null],
  ['one that covers a whole month', { current_balance: 9600 }, null],
  ['one that covers not even these', { current_balance: 24_000 }, null],
])('knows the interest of two weeks in a payment: %s', (_name, more, interest) => {
  // Fourteen days cost 12,000 × 5 % × 14 / 365 = 23.01. With paid_on a day earlier the gap is
  // fifteen days, but fourteen are still charged. At 9600 the 40 covers a whole month, which is
  // instalmentInterest's case, and at 24,000 two weeks cost 46.03, more than was paid; both give
  // null.
  const loan = debt('loan', 12_000, { interest_rate: 5, paid_on: '2025-02-23', ...more });
  expect(fortnightInterest(loan, { amount: 40, date: '2025-03-09' }, 2)).toBe(interest);
});

it.each([
  ['the first one', {}, 25],
  ['the other one of the same day', { paid_on: '2025-03-09' }, 25],
  ['what is repaid between two instalments', { paid_on: '2025-02-28' }, null],
  ['a whole instalment', { current_balance: 10_000 }, null],
  ['less than half', { current_balance: 24_000 }, null],
  ['part of another loan', { category: 'Education' }, null],
] as const)('knows the interest in a shared instalment: %s', (_name, more, interest) => {
  // A month costs 12,000 × 5 % / 12 = 50, and each of two payers carries 25. A payment on the same
  // day as the last is therefore the other half, not an extra one. At 24,000 half a month's
  // interest is 50, which 40 does not cover.
  const home = { category: 'Mortgage', interest_rate: 5, paid_on: '2025-02-09', ...more } as const;
  expect(halfInterest(debt('home', 12_000, home), { amount: 40, date: '2025-03-09' }, 2)).toBe(interest);
});

it.each([
  ['a card, whose bill is right', 'CreditCard', 40, true],
  ['a card on which nothing is scheduled', 'CreditCard', 30, false],
  ['a loan', 'PersonalLoan', 40, false],
] as const)('takes more than is known to be owed only for %s', async (_name, category, owedToday, taken) => {
  // The stored balance is 40 in all three cases while the live one varies. Only the card with 40
  // in both is asked about; the other two are refused without a question.
  const visa = debt('Visa', 40, { category });
  await openTestScreen(<RepaySheet liability={visa} visible onClose={() => {}} />, {
    app: { ...household('USD'), liveLiabilities: [{ ...visa, current_balance: owedToday }] },
  });
  await userEvent.type(screen.getByPlaceholderText(t('liabilityDetail.payAmountPh')), '50');
  mockSend.mockClear();
  await userEvent.press(screen.getByText(t('liabilityDetail.confirmPay')));
  // The first press sends nothing in any of the cases: the sheet either asks or refuses.
  expect(mockSend).not.toHaveBeenCalled();
  if (!taken) return expect(screen.queryByText(t('flow.debtLink.overpaidYes'))).toBeNull();
  await userEvent.press(screen.getByText(t('flow.debtLink.overpaidYes')));
  const bill = [expect.objectContaining({ amount: 50, wasOwed: true })];
  expect(mockSend.mock.calls).toEqual([bill]);
  await act(async () => mockAnswer(failed({ message: 'Network request failed' })));
  await userEvent.press(screen.getByText(t('liabilityDetail.confirmPay')));
  expect(mockSend.mock.calls).toEqual([bill, bill]); // Nothing is asked again.
  await act(async () => mockAnswer(failed({ message: 'Network request failed' })));
});

/** A payment of 14 on the 5th of each month from August on, the newest first. */
function instalments(change: (month: number) => Partial<DebtPayment> = () => ({})): DebtPayment[] {
  return [12, 11, 10, 9, 8].map((month) => {
    const date = `2026-${String(month).padStart(2, '0')}-05`;
    const stamps = { created_at: `${date}T08:00:00Z`, created_by: null, updated_by: null };
    const money = { direction: 'Payment', amount: 14, interest: 0, borrowed: false } as const;
    const ties = { asset_id: null, cashflow_id: null, contributor_id: null, note: null };
    // The changes are spread last, so they win over the defaults and can differ by month: `month <
    // 10 ? 9 : 0` gives August and September interest and leaves October to December without.
    return {
      id: date,
      liability_id: 'loan',
      date,
      happened: false,
      ...money,
      ...ties,
      ...stamps,
      ...change(month),
    };
  });
}

/** A balance that somebody gave on a day. */
const told = (day: string) => ({ revalued_at: `${day}T08:00:00Z`, revalued_on: day });

/**
 * Each instalment is followed by a second movement of 9 on the same day. Depending on `more` it is
 * a payment that is all interest, or a charge that raises the debt; either way the interest is on
 * record, and nothing is missing.
 */
const interestApart = (more: Partial<DebtPayment>) =>
  instalments().flatMap((payment) => [payment, { ...payment, amount: 9, ...more }]);

// Three instalments without interest are the least that counts. Interest up to September leaves
// three and gives true; up to October it leaves two and gives false. A balance said on 20 December
// has all five behind it, while one said on 20 September has three after it.
it.each([
  ['whole instalments', {}, instalments(), true],
  ['those of a home loan whose rate nobody entered', { interest_rate: null }, instalments(), true],
  ['those of a loan without a term', { term_months: null }, instalments(), true],
  ['fewer than three', {}, instalments().slice(0, 2), false],
  [
    'three since the last with interest',
    {},
    instalments((month) => ({ interest: month < 10 ? 9 : 0 })),
    true,
  ],
  ['two since then', {}, instalments((month) => ({ interest: month < 11 ? 9 : 0 })), false],
  ['those before the balance was said', told('2026-12-20'), instalments(), false],
  ['those since then', told('2026-09-20'), instalments(), true],
  ['interest as a payment of its own', {}, interestApart({ direction: 'Payment', interest: 9 }), false],
  ['interest that the debt grew by', {}, interestApart({ direction: 'Charge' }), false],
  ['the principal alone', {}, instalments(() => ({ amount: 5 })), false],
  [
    'a student loan that grows meanwhile',
    { category: 'Education' },
    instalments(() => ({ amount: 5 })),
    true,
  ],
  ['a loan at 0 %', { interest_rate: 0 }, instalments(), false],
  ['a loan from parents', { category: 'FamilyLoan', interest_rate: null }, instalments(), false],
  ['a card', { category: 'CreditCard' }, instalments(), false],
] as const)('knows whether interest is missing in %s', (_name, more, movements, missing) => {
  // At 9 % a month's interest on 1130 is about 8.48. An instalment of 14 is enough to contain it,
  // so an interest of 0 looks like an omission; one of 5 is not, and is taken for principal alone,
  // except on a student loan.
  const home = {
    category: 'Mortgage',
    interest_rate: 9,
    term_months: 240,
    start_date: '2026-07-05',
  } as const;
  expect(lacksInterest(debt('loan', 1130, { ...home, ...more }), movements, '2026-12-31')).toBe(missing);
});

it('asks whether gold that pays off a loan was all there is, and repeats a lost payment as it was', async () => {
  // Only the asset's worth varies between the two states. Paying 45 out of gold worth 50 leaves 5,
  // the rest that the sheet asks about and then sends as `less`.
  const holding = (worth: number) => ({
    ...household('USD'),
    liveAssets: [asset('gold', worth, { category: 'Gold' })],
  });
  const { change } = await openTestScreen(
    <RepaySheet liability={debt('loan', 1000)} visible onClose={() => {}} />,
    { app: holding(50) },
  );
  await userEvent.type(screen.getByPlaceholderText(t('liabilityDetail.payAmountPh')), '45');
  for (const choice of [t('liabilityDetail.fromAsset'), t('pickers.pickAsset'), 'gold'])
    await userEvent.press(screen.getByText(choice));
  const save = () => userEvent.press(screen.getByText(t('liabilityDetail.confirmPay')));
  mockSend.mockClear();
  await save();
  expect(screen.getByText(t('txn.soldAllMsg', { rest: '$5' }))).toBeVisible();
  await userEvent.press(screen.getByText(t('txn.soldAllYes')));
  await act(async () => mockAnswer(failed({ message: 'Network request failed' })));
  // The lost request may have been carried out, so the asset can come back at 0. The retry has to
  // repeat the payment as first confirmed, with `less` at 5; checked afresh against 0, it would be
  // refused as an overdraft.
  await change(holding(0));
  await save();
  expect(mockSend.mock.calls.map(([payment]) => payment)).toEqual([
    expect.objectContaining({ amount: 45, less: 5 }),
    expect.objectContaining({ amount: 45, less: 5 }),
  ]);
  await act(async () => mockAnswer(failed({ code: 'P0001', message: 'asset_overdraw' })));
});

it.each([
  ['repayment', RepaySheet, 'liabilityDetail.payAmountPh'],
  ['charge', ChargeSheet, 'liabilityDetail.amountPh'],
] as const)('goes on with a %s after the phone ended the app', async (_kind, MovementSheet, placeholder) => {
  // The session is needed because the unfinished form is kept for a user, here 'lan', and is asked
  // for below by the same id.
  const open = (visible: boolean) =>
    openTestScreen(<MovementSheet liability={debt('loan', 1000)} visible={visible} onClose={() => {}} />, {
      app: { ...household('VND'), session: { user: { id: 'lan' } } as Session },
    });
  await open(true);
  await userEvent.type(screen.getByPlaceholderText(t(placeholder)), '40');
  // The text has to be put away at this signal, since a phone may end an app in the background
  // without any further notice.
  await act(async () => listeners.forEach((tell) => tell('background')));
  await screen.unmount();
  expect(await takeLeftForm('lan')).not.toBeNull();
  // Rendered with `visible` false, so the 40 can come only from the form that was left behind.
  await open(false);
  expect(screen.getByPlaceholderText(t(placeholder))).toHaveDisplayValue('40');
});
