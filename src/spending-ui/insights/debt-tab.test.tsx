/*
 * Renders DebtTab in a test screen and checks the words a person would read, for loans past their
 * term, for a period without repayments and for the interest in a repayment. The day is fixed for
 * the whole suite, because due dates and months left are counted from today.
 */
import type { Session } from '@supabase/supabase-js';
import { fireEvent, screen } from '@testing-library/react-native';

import { debt } from '@/core/jest-rows';
import type { Liability } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { category, txn } from '@/spending/jest-rows';
import { rangeForPreset } from '@/spending/periods';

import { DebtTab } from './debt-tab';

const TODAY = '2028-12-31';

beforeAll(() => fixToday(TODAY));
// Called without a date, this undoes the fixed day once the suite is done.
afterAll(() => fixToday());

it('gives a loan whose term has ended no further month', async () => {
  // 120 months from June 2018 ran out in June 2028, half a year before TODAY.
  const home = debt('home', 14, { original_amount: 800, start_date: '2018-06-15', term_months: 120 });
  // 24 months from 15 January 2028 end on 15 January 2030. Seen from 31 December 2028, the
  // payments from January 2029 to January 2030 remain, which makes 13.
  const car = debt('car', 90, { original_amount: 120, start_date: '2028-01-15', term_months: 24 });
  const range = rangeForPreset('c6', TODAY, 1);
  const screenOf = (...liveLiabilities: Liability[]) =>
    openTestScreen(<DebtTab rows={[]} range={range} />, { app: { liveLiabilities } });
  await screenOf(home, car);
  // getByText fails on a second match, so this also proves that the hero shows the due date of the
  // car and not the ended term.
  expect(screen.getByText('Term ended')).toBeOnTheScreen();
  expect(screen.getByText('15 Jan 2029')).toBeOnTheScreen();
  expect(screen.getByText('13 mo')).toBeOnTheScreen();
  expect(screen.queryByText('1 mo')).toBeNull();

  // As the next payment, and as the time left.
  await screenOf(home);
  expect(screen.getAllByText('Term ended')).toHaveLength(2);
});

it('says that nothing was repaid only where no card could have been paid', async () => {
  const said = 'No repayments or new borrowing logged in Spending for this range.';
  const car = debt('car', 90);
  const screenOf = (...liveLiabilities: Liability[]) =>
    openTestScreen(<DebtTab rows={[]} range={rangeForPreset('c6', TODAY, 1)} />, {
      app: { liveLiabilities },
    });
  await screenOf(car);
  expect(screen.getByText(said)).toBeOnTheScreen();
  // The card owes nothing, yet its being active is enough to hold the note back.
  await screenOf(car, debt('visa', 0, { category: 'CreditCard' }));
  expect(screen.queryByText(said)).toBeNull();
});

it.each([
  ['all', 0, 'You repaid 310 ₫ of debt in this range.'],
  ['less than was paid', 210, 'You paid 310 ₫ on your debts in this range, 210 ₫ of it interest.'],
])('says how much of a repayment took off the debt: %s', async (_, debt_interest, said) => {
  // The session below needs the id that this row has as its owner, or debtMoves would skip the
  // row.
  const rows = [txn('2028-12-08', 310, { category_id: 'repay', debt_interest })];
  await openTestScreen(<DebtTab rows={rows} range={rangeForPreset('cur', TODAY, 1)} />, {
    app: { liveLiabilities: [debt('car', 90)], session: { user: { id: 'me' } } as Session },
    ledger: { categories: [category('repay', { system_key: 'debt_repay' })] },
  });
  // The box starts folded, so its text is not there until the head is pressed. The count of 1 in
  // the name also shows that no second item was made.
  await fireEvent.press(screen.getByRole('button', { name: t('flow.insights.a11y', { count: 1 }) }));
  expect(screen.getByText(said)).toBeOnTheScreen();
});
