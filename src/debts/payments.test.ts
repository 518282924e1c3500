/*
 * Checks the debt rules of ./payments with plain values and without rendering: which payments and
 * charges are accepted, what an edit or a deletion does to the balance, and who may remove a
 * movement. Most of the numbers sit right at a limit, a cent or a fraction of a cent to either
 * side, because amounts are binary floating-point numbers. Where a form breaks two rules at once,
 * the expected error fixes the order of the checks.
 */
import { debt } from '@/core/jest-rows';
import { isNegativeBalance } from '@/core/repayments';
import { t } from '@/i18n/text';

import {
  balanceAfterDelete,
  balanceAfterEdit,
  canCloseLiability,
  movementRights,
  paidPercentOf,
  type PaymentForm,
  removalQuestion,
  validateCharge,
  validatePayment,
} from './payments';

/**
 * With no overrides this is an accepted payment of 1000 out of 'bank'. The live balance follows
 * the stored one unless a case gives its own, so a case that sets only storedBalance has nothing
 * scheduled.
 */
const pay = (more: Partial<PaymentForm>) =>
  validatePayment({
    amountDigits: '1000',
    interestDigits: '',
    source: 'asset',
    assetId: 'bank',
    storedBalance: 5000,
    liveBalance: more.storedBalance ?? 5000,
    assetValue: 5000,
    ...more,
  });

// 'from no asset' has no amount either, and 'above the debt' (1000 − 199 = 801 against 800) also
// exceeds its asset of 1, so reordering the checks in validatePayment breaks these rows. An asset
// may fall short by 0.004 but not by 0.006, measured against the full 1000, interest included.
test.each<[string, Partial<PaymentForm>, object | string]>([
  ['without interest', {}, { amount: 1000, interest: 0, assetId: 'bank' }],
  ['that clears the debt', { interestDigits: '200', storedBalance: 800 }, { interest: 200 }],
  ['of interest alone', { interestDigits: '1000', storedBalance: 0 }, { interest: 1000 }],
  ['in cash, an asset chosen', { source: 'cash', assetValue: 1 }, { assetId: null }],
  ['within half a cent of the asset', { assetValue: 999.996 }, { amount: 1000 }],
  ['from an asset of unknown value', { assetValue: null }, { amount: 1000 }],
  ['from no asset', { assetId: null, amountDigits: '' }, 'noPayAsset'],
  ['of nothing', { amountDigits: '0' }, 'invalidAmount'],
  ['with more interest than money', { interestDigits: '1000.01' }, 'interestTooBig'],
  ['above the debt', { interestDigits: '199', storedBalance: 800, assetValue: 1 }, 'overpay'],
  ['above what scheduled ones leave', { storedBalance: 999, liveBalance: 1000 }, 'overpayScheduled'],
  ['above the asset, interest included', { interestDigits: '900', assetValue: 999.994 }, 'overdraw'],
])('a payment %s', (_case, more, result) => {
  // A partial match, so a successful case names just the fields it is about.
  expect(pay(more)).toMatchObject(
    typeof result === 'string' ? { ok: false, error: result } : { ok: true, value: result },
  );
});

// Percentages are cut, not rounded: 1,595,000,000 of 1,600,000,000 is 99.69 %, yet 99 is shown, so
// 100 does not appear while something is owed. A debt that grew past its original amount gives 0
// instead of a negative figure.
test.each([
  [1_600_000_000, 5_000_000, 99],
  [300, 200, 33],
  [300, 0, 100],
  [300, 320, 0],
  [0, 50, null],
  [null, 50, null],
])('of a loan of %p with %p left, %p percent are paid off', (original_amount, current_balance, percent) => {
  expect(paidPercentOf({ original_amount, current_balance })).toBe(percent);
});

test('any debt can be paid off to the cent and no further', () => {
  let refused = 0;
  // Grows by about a third each round to cover all magnitudes quickly. Rounding up is what gets it
  // moving: 1, 2, 3, 5, 7, 10.
  for (let cents = 1; cents < 10_000_000_000_000; cents = Math.ceil(cents * 1.37)) {
    // Interest forces validatePayment to subtract, which is where binary error creeps in: 0.08 −
    // 0.07 is not exactly 0.01.
    for (const interest of [7, 33, 101]) {
      // Built from whole cents so that the test adds no error of its own. Without the padding, 107
      // cents would read 1.7 instead of 1.07.
      const text = (amount: number) => `${Math.floor(amount / 100)}.${String(amount % 100).padStart(2, '0')}`;
      const payment = (paid: number) =>
        pay({
          amountDigits: text(paid + interest),
          interestDigits: text(interest),
          storedBalance: Number(text(cents)),
          source: 'cash',
        });
      if (!payment(cents).ok) refused++;
      expect(payment(cents + 1)).toEqual({ ok: false, error: 'overpay' });
    }
  }
  expect(refused).toBe(0);
});

test('only money that was borrowed and not spent goes into an asset', () => {
  const charge = (type: 'interest' | 'card' | 'borrow', assetId: string | null, amountDigits = '50') =>
    validateCharge({ type, assetId, amountDigits });
  expect([charge('interest', 'bank'), charge('card', 'bank'), charge('borrow', 'bank')]).toEqual([
    { ok: true, value: { amount: 50, assetId: null, borrowed: false } },
    { ok: true, value: { amount: 50, assetId: null, borrowed: true } },
    { ok: true, value: { amount: 50, assetId: 'bank', borrowed: true } },
  ]);
  // The second charge lacks both asset and amount: here the amount is checked first, the other way
  // round from validatePayment.
  expect([charge('borrow', null), charge('borrow', null, '')]).toEqual([
    { ok: false, error: 'noBorrowAsset' },
    { ok: false, error: 'invalidAmount' },
  ]);
});

test('changing or deleting a movement undoes what it did to the balance', () => {
  const made = { date: '2025-03-09', created_at: '2025-03-09T08:00:00+00:00' };
  const payment = { ...made, direction: 'Payment', amount: 1000, interest: 100 } as const;
  const charge = { ...made, direction: 'Charge', amount: 1000, interest: 100 } as const;
  const loan = debt('loan', 100);
  // A charge counts in full, so 100 − 1000 = −900. The payment took off only its principal, 900,
  // which comes back: 100 + 900 = 1000.
  expect([balanceAfterDelete(loan, charge), balanceAfterDelete(loan, payment)]).toEqual([-900, 1000]);
  expect(balanceAfterEdit(loan, payment, { ...payment, amount: 1100.1, interest: null })).toBe(-100.1);
  // 0.1 + 0.2 − 0.3 is not 0 in binary.
  const paid = { ...made, direction: 'Payment', amount: 0.1, interest: null } as const;
  expect(balanceAfterEdit(debt('loan', 0.2), paid, { ...paid, amount: 0.3 })).toBe(0);
  // What somebody has said since stays, unless the movement goes to a later day.
  const said = debt('loan', 1000, { revalued_at: '2025-03-10T08:00:00+00:00', revalued_on: '2025-03-10' });
  // The balance was said a day after the payment, so the payment is already in it and counts as 0
  // in the first two results. Moved to the 11th, it falls after that day and takes off its 900:
  // 1000 − 900 = 100.
  expect([
    balanceAfterDelete(said, payment),
    balanceAfterEdit(said, payment, { ...payment, amount: 300 }),
    balanceAfterEdit(said, payment, { ...payment, date: '2025-03-11' }),
  ]).toEqual([1000, 1000, 100]);
  // What lay ahead then is not in it, also once it comes early.
  expect(balanceAfterEdit(said, { ...payment, date: '2999-01-01' }, payment)).toBe(1000);
  expect([-900, -0.01, 0].map(isNegativeBalance)).toEqual([true, true, false]);
  expect([canCloseLiability(0.004, 0.003), canCloseLiability(0.006, 0), canCloseLiability(0, 5)]).toEqual([
    true,
    false,
    false,
  ]);
});

test('what was paid off a debt stays while that is closed', () => {
  const payment = {
    created_by: 'me',
    created_at: '',
    date: '2025-03-09',
    liability_id: 'loan',
    origin: null,
  };
  // Editing is allowed and nothing is locked, so the debt's status alone decides about removal.
  const rights = (status: 'Active' | 'Closed') =>
    movementRights(payment, {
      ...{ assets: [], members: [], canManage: true, canWrite: true },
      liabilities: [debt('loan', 0, { status })],
      canEditEntry: () => true,
      isLocked: () => false,
    });
  expect([rights('Active').remove, rights('Closed').remove]).toEqual([true, false]);
});

test('the question before a deletion promises no change of a figure that somebody has said since', () => {
  const payment = { date: '2025-03-09', created_at: '2025-03-09T08:00:00+00:00' };
  const before = { revalued_at: '2025-03-08T08:00:00+00:00', revalued_on: '2025-03-08' };
  const since = { revalued_at: '2025-03-09T09:00:00+00:00', revalued_on: '2025-03-09' };
  const [extraDebt, extraDebtKnown] = [t('txn.extraDebt'), t('txn.extraDebtKnown')];
  const assetStays = (debtNote: string) =>
    t('txn.deleteBase', { extra: debtNote + t('txn.extraAssetKnown') });
  // An asset that was never given and one last valued before the payment lead to the same short
  // question; only an asset valued since brings in the longer text.
  expect([
    removalQuestion(t, payment, before, undefined),
    removalQuestion(t, payment, since, before),
    removalQuestion(t, payment, before, since),
    removalQuestion(t, payment, since, since),
  ]).toEqual([
    t('liabilityDetail.deletePayMsg'),
    t('liabilityDetail.deletePayKnownMsg'),
    assetStays(extraDebt),
    assetStays(extraDebtKnown),
  ]);
});
