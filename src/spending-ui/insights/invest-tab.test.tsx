/*
 * Renders the tab with a handful of entries and checks which insights and notes come out of the
 * whole path from rows through figures to text. Each test sets up wallets and categories by hand,
 * because a category's system_key and not its id marks it as investing, repaying or borrowing.
 * Insights are looked for by the label of their box, which carries their number, and the box is
 * pressed before its contents are read. Tests whose outcome depends on which months are over set
 * the present day first and call fixToday again without a date at the end.
 */
import type { Session } from '@supabase/supabase-js';
import { fireEvent, screen } from '@testing-library/react-native';

import type { Snapshot } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { category, txn, wallet } from '@/spending/jest-rows';

import { InvestTab } from './invest-tab';

it('asks for the asset of an investment while its books are open', async () => {
  // Two investments a day apart, one of them on the day of the snapshot. Only one may be counted,
  // so a count of 2 would mean that the lock is not looked at.
  const rows = ['2025-02-28', '2025-03-01'].map((date) => txn(date, 100, { category_id: 'invest' }));
  const range = { preset: 'custom', start: '2025-02-01', end: '2025-03-31' } as const;
  await openTestScreen(<InvestTab rows={rows} range={range} links={{ data: undefined, error: null }} />, {
    app: {
      canWrite: true,
      session: { user: { id: 'me' } } as Session,
      snapshots: [{ as_of: '2025-02-28' } as Snapshot],
    },
    ledger: {
      wallets: [wallet('cash')],
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  // One insight is all there is: without an income neither the rate nor the overspending can be
  // said, and the box has to be opened for the text.
  await fireEvent.press(screen.getByRole('button', { name: t('flow.insights.a11y', { count: 1 }) }));
  expect(screen.getByText(t('flow.invest.insUnlinked', { count: 1 }))).toBeOnTheScreen();
});

// The columns are income, spending, investment, the titles expected and a repayment. With 100, 60
// and 20, over is -20 and the rate is told; with an investment of 50 it is 10, so older savings
// paid for a part and nothing is said. The repayment of 10 silences the hint that nothing was
// invested.
it.each([
  ['what was invested of the income', 100, 60, 20, ['insRateT']],
  ['that nothing was invested', 100, 60, 0, ['insNoneT']],
  ['that more was spent than earned', 100, 110, 20, ['insOverT']],
  ['nothing of older savings that were invested', 100, 60, 300, []],
  ['nothing of them where the income paid for a part', 100, 60, 50, []],
  ['nothing of investing to who pays off debt', 100, 60, 0, [], 10],
])('says %s', async (_, income, spend, invest, said, repaid = 0) => {
  // An amount of 0 adds no row at all. An investment of 0 would still be a record, and the hint
  // that nothing was invested asks for an empty list of records.
  const rows = [
    txn('2025-03-05', income, { kind: 'income' }),
    txn('2025-03-06', spend),
    ...(invest > 0 ? [txn('2025-03-07', invest, { category_id: 'invest' })] : []),
    ...(repaid > 0 ? [txn('2025-03-08', repaid, { category_id: 'repay' })] : []),
  ];
  const range = { preset: 'custom', start: '2025-03-01', end: '2025-03-31' } as const;
  const categories = [
    category('invest', { system_key: 'invest' }),
    category('repay', { system_key: 'debt_repay' }),
  ];
  await openTestScreen(<InvestTab rows={rows} range={range} links={{ data: undefined, error: null }} />, {
    ledger: { wallets: [wallet('cash')], categories },
  });
  // Several cases expect no insight, and then there is no box to press; getByRole would throw
  // there.
  const box = screen.queryByRole('button', { name: t('flow.insights.a11y', { count: 1 }) });
  if (box) await fireEvent.press(box);
  const titles = ['insRateT', 'insNoneT', 'insOverT'] as const;
  // Compares the whole list, so a title that shows up without being expected fails the case too.
  expect(titles.filter((title) => screen.queryByText(t(`flow.invest.${title}`)))).toEqual(said);
});

it('names what came in from a car that was sold beside the loan that it paid off, and nothing that was put back', async () => {
  const rows = [
    txn('2025-03-05', 30, { kind: 'income' }),
    txn('2025-03-06', 900, { kind: 'income', category_id: 'withdraw' }),
    txn('2025-03-06', 500, { category_id: 'repay' }),
    txn('2025-03-07', 60, { kind: 'income', category_id: 'borrow' }),
    txn('2025-03-20', 400, { kind: 'income', category_id: 'withdraw' }),
    txn('2025-03-20', 400, { category_id: 'invest' }),
  ];
  const range = { preset: 'custom', start: '2025-03-01', end: '2025-03-31' } as const;
  const categories = [
    category('withdraw', { system_key: 'withdraw', kind: 'income' }),
    category('borrow', { system_key: 'borrow', kind: 'income' }),
    category('repay', { system_key: 'debt_repay' }),
    category('invest', { system_key: 'invest' }),
  ];
  await openTestScreen(<InvestTab rows={rows} range={range} links={{ data: undefined, error: null }} />, {
    ledger: { wallets: [wallet('cash')], categories },
  });
  // The 400 withdrawn and invested again on 20 March must stay out of the amount: with it, the sum
  // would be 1300 and the pattern would not match.
  expect(screen.getByText(/900.*other money in/)).toBeOnTheScreen();
});

// After the name come the day the wallet was created, the paydays, and how many early notes and
// warnings are expected. In the first case February has 30 in and 28 out, which leaves 2, so only
// the note shows. In the last it has 15 in and 28 out, which proves overspending.
it.each([
  ['not while the salary of the running month is still to come', '2025-02-01', ['2025-02-28'], 1, 0],
  ['not before a whole month is known', '2025-02-20', ['2025-03-01'], 0, 0],
  ['when the months that are over show it', '2025-02-01', ['2025-02-28', '2025-03-01'], 0, 1],
])('warns of overspending: %s', async (_, began, paidOn, notes, warnings) => {
  fixToday('2025-03-08');
  // The income adds up to 30 however many paydays share it, against 38 spent, so the period as a
  // whole is short in each case and only the months decide.
  const rows = [
    ...paidOn.map((date) => txn(date, 30 / paidOn.length, { kind: 'income' })),
    txn('2025-02-25', 28),
    txn('2025-03-01', 10),
  ];
  const range = { preset: 'custom', start: '2025-02-01', end: '2025-03-31' } as const;
  await openTestScreen(<InvestTab rows={rows} range={range} links={{ data: undefined, error: null }} />, {
    ledger: {
      wallets: [wallet('cash', { created_at: `${began}T12:00:00Z` })],
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  expect(screen.queryAllByText(t('flow.invest.earlyNote'))).toHaveLength(notes);
  const insights = screen.queryAllByRole('button', { name: t('flow.insights.a11y', { count: 1 }) });
  expect(insights).toHaveLength(warnings);
  fixToday();
});

// February brings 30 and spends 18. Investing 10 leaves 2, and the 8 of March turn that into -6,
// so the note shows. Investing 13 leaves -1 before March has begun, and 300 far less, so the
// running month is not to blame.
it.each([
  ['says that the month has only begun when savings leave before its salary', 10, 8, 1],
  ['says nothing of it when more went out before, too', 13, 8, 0],
  ['says nothing of it when older savings were invested before', 300, 13, 0],
])('%s', async (_, invested, rent, notes) => {
  fixToday('2025-03-08');
  const rows = [
    txn('2025-02-28', 30, { kind: 'income' }),
    txn('2025-02-05', 18),
    txn('2025-02-06', invested, { category_id: 'invest' }),
    txn('2025-03-01', rent),
  ];
  const range = { preset: 'custom', start: '2025-02-01', end: '2025-03-31' } as const;
  await openTestScreen(<InvestTab rows={rows} range={range} links={{ data: undefined, error: null }} />, {
    ledger: {
      wallets: [wallet('cash', { created_at: '2025-02-01T12:00:00Z' })],
      categories: [category('invest', { system_key: 'invest' })],
    },
  });
  expect(screen.queryAllByText(t('flow.invest.earlyNote'))).toHaveLength(notes);
  fixToday();
});

// The income of 10 alone would not cover the 28 spent, but with the 25 received it is 35. The 5
// that go on to the fund's wallet must not lower the 25 that are named.
it('names what a partner transferred for the household, and does not call its spending too much', async () => {
  fixToday('2025-03-08');
  const rows = [
    txn('2025-02-20', 10, { kind: 'income' }),
    txn('2025-02-25', 25, { kind: 'transfer', wallet_id: 'partner', to_wallet_id: 'cash' }),
    txn('2025-02-25', 5, { kind: 'transfer', to_wallet_id: 'trip' }),
    txn('2025-02-26', 28),
  ];
  const range = { preset: 'custom', start: '2025-02-01', end: '2025-03-31' } as const;
  await openTestScreen(<InvestTab rows={rows} range={range} links={{ data: undefined, error: null }} />, {
    ledger: {
      wallets: [wallet('cash', { created_at: '2025-02-01T12:00:00Z' })],
      categories: [category('invest', { system_key: 'invest' })],
      // Its wallet is not in view.
      funds: [
        {
          id: 'fund',
          wallet_id: 'trip',
          name: 'Trip',
          target_amount: 50,
          due_on: null,
          icon: null,
          color: null,
        },
      ],
    },
  });
  expect(screen.getByText(t('flow.invest.besidesIncome', { amount: '25 ₫' }))).toBeOnTheScreen();
  // No box at all: the transfer keeps the warning away, while the rate and the hint about not
  // investing look at the income without it and find 10 against 28.
  expect(screen.queryByRole('button', { name: t('flow.insights.a11y', { count: 1 }) })).toBeNull();
  fixToday();
});
