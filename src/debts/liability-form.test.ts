/*
 * Follows a debt between form and record: what a new one stores, how a stored one opens, and which
 * columns an edit sends. Two smaller decisions are checked as well, when to ask about the amount
 * first borrowed and which unit a term starts with. The cases for an edit share one opened form
 * and spread their changes over copies of it, so they do not depend on their order.
 */
import { debt } from '@/core/jest-rows';
import { numberFormatOf } from '@/core/number-format';

import {
  changesOf,
  detailsOf,
  type LiabilityForm,
  liabilityFormOf,
  mayCorrectOriginal,
  newLiabilityForm,
  withType,
} from './liability-form';

/**
 * Vietnamese numbers have a decimal comma, hence texts such as '8,123' below.
 */
const { numUpTo } = numberFormatOf('vi');
/**
 * Leaves out `original` on purpose of the first test: the blank field takes over the balance, so
 * 300 million is expected as the original amount. The spaces around the name are to be trimmed,
 * and 2,5 years make 30 months.
 */
const typed: Partial<LiabilityForm> = {
  name: ' Vay mua xe ',
  category: 'CarLoan',
  balance: '300000000',
  rate: '8,5',
  method: 'Flat',
  term: '2,5',
  ownerId: 'lan',
  startDate: '2024-01-31',
};

test('a new debt as it is stored', () => {
  const form = { ...newLiabilityForm(), ...typed };
  expect(detailsOf(form)).toEqual({
    name: 'Vay mua xe',
    category: 'CarLoan',
    lender: null,
    original_amount: 300e6,
    interest_rate: 8.5,
    interest_type: 'Flat',
    is_secured: null,
    term_months: 30,
    reason: null,
    notes: null,
    start_date: '2024-01-31',
    owner_id: 'lan',
  });
  // The fields that a card hides still hold what was typed.
  expect(detailsOf({ ...form, category: 'CreditCard' })).toMatchObject({
    original_amount: null,
    interest_type: 'Reducing',
    term_months: null,
  });
});

describe('an edited debt', () => {
  // The rate has more decimals than the form shows. `changesOf` compares two forms and not the
  // form with the record, so the shortened '8,123' does not count as an edit.
  const stored = debt('home', 10e6, {
    category: 'Mortgage',
    original_amount: 50e6,
    interest_rate: 8.12345,
    term_months: 18,
    start_date: '2024-01-31',
  });
  const start = liabilityFormOf(stored, 0, numUpTo);

  test('opens with what is stored', () => {
    expect(start).toMatchObject({ rate: '8,123', term: '18', termUnit: 'month', ownerId: null });
    expect(liabilityFormOf({ ...stored, term_months: 24 }, 0, numUpTo)).toMatchObject({
      term: '2',
      termUnit: 'year',
    });
  });

  // 3 million are to be borrowed later, and 5 to be repaid.
  test.each<[Partial<LiabilityForm>, object]>([
    [{}, {}],
    [{ notes: 'x', balance: '10000000' }, { notes: 'x' }],
    [{ balance: '6000000' }, { current_balance: 4e6 }],
    [{ balance: '2000000' }, { current_balance: 0 }],
    [{ balance: '1500000' }, { current_balance: -5e5 }],
    [
      { original: '', balance: '9000000' },
      { original_amount: 12e6, current_balance: 7e6 },
    ],
    [{ term: '1,5', termUnit: 'year' }, {}],
    [{ rate: '' }, { interest_rate: null }],
    [{ category: 'CreditCard' }, { category: 'CreditCard', term_months: null }],
    [{ image: { kind: 'preset', id: 'type:cash' } }, { avatar_url: 'type:cash' }],
    [{ image: { kind: 'upload', base64: 'AA==' } }, {}],
  ])('with %j sends only what differs', (edits, changes) => {
    // The scheduled movements add 3 - 5 = -2 million to the balance and 3 million to the original
    // amount. A typed balance of 6 million is thus sent as 4, and 1.5 million as -0.5. A cleared
    // original falls back to the typed balance: 9 + 3 = 12 million. A term of 1,5 years equals the
    // stored 18 months and sends nothing.
    expect(changesOf(start, { ...start, ...edits }, { balance: -2e6, original: 3e6 })).toEqual(changes);
  });

  const card = { category: 'CreditCard' } as const;
  test.each<[boolean, string, Partial<LiabilityForm>, Partial<LiabilityForm>]>([
    [true, 'had a zero too many', {}, { balance: '1000000' }],
    [true, 'is more than was borrowed', {}, { balance: '12000000' }],
    [false, 'is less after an instalment', {}, { balance: '9000000' }],
    [false, 'stays', {}, { notes: 'x' }],
    [false, 'is paid off', {}, { balance: '0' }],
    [false, 'is corrected together with what was borrowed', {}, { balance: '1000000', original: '12000000' }],
    [false, 'was less than what was borrowed', { original: '50000000' }, { balance: '1000000' }],
    [false, 'is that of a card, which has a limit', card, { balance: '1000000' }],
    [false, 'is from now on that of a card', {}, { balance: '1000000', ...card }],
  ])('asks about what was borrowed: %s, where the balance %s', (asks, _case, stands, edits) => {
    // The stored debt has 50 million borrowed and 10 owed, but the question arises only where both
    // texts are equal, so the original is set to the balance first; `stands` may undo that. A
    // fifth of 10 million is 2 million: 1 million asks, 9 does not, and 12 asks for being above
    // 10.
    const opened = { ...start, original: start.balance, ...stands };
    expect(mayCorrectOriginal(opened, { ...opened, ...edits })).toBe(asks);
  });
});

test.each([
  ['Installment', '', 'month'],
  ['CarLoan', '', 'month'],
  ['PersonalLoan', '', 'month'],
  ['Education', '', 'year'],
  ['Installment', '2', 'year'],
] as const)('the term of a new %s where "%s" is typed counts in %ss', (category, term, termUnit) => {
  // The new form starts in years. An empty term lets the category set the unit, while a typed "2"
  // keeps its years even for an instalment contract.
  expect(withType(category, { ...newLiabilityForm(), term })).toEqual({ category, termUnit });
});
