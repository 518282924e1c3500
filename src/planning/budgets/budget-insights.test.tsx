import { fireEvent, screen } from '@testing-library/react-native';

import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { budgetProgress } from '@/spending/budgets';
import { budget, txn } from '@/spending/jest-rows';

import { BudgetInsights } from './budget-insights';

const TODAY = '2028-03-30';

async function openInsights(spent: readonly number[], start: string, end: string, payday = 1) {
  const period = { start, end };
  const rows = spent.map((amount) => txn(TODAY, amount));
  const progress = budgetProgress(rows, [budget('all', 100)], period, 'me', TODAY);
  await openTestScreen(
    <BudgetInsights progress={progress} period={period} today={TODAY} incomplete={false} />,
    { ledger: { settings: { payday, includeInWealth: false } } },
  );
  await fireEvent.press(screen.getByRole('button'));
}

it.each([
  ['2028-03-01', '2028-03-31', 1, 'flow.budget.insNearMonth'],
  ['2028-03-01', '2028-03-31', 25, 'flow.budget.insNearPast'],
  ['2028-03-05', '2028-04-04', 5, 'flow.budget.insNear'],
  ['2028-03-20', '2028-04-04', 1, 'flow.budget.insNearPast'],
] as const)(
  'from %s to %s, with payday %d, only who set a payday is told of it, and where the period ends with it',
  async (start, end, payday, told) => {
    await openInsights([85], start, end, payday);
    const facts = { name: t('flow.budget.total'), pct: 85, days: payday === 5 ? 6 : 2 };
    expect(screen.getByText(t(told, facts))).toBeOnTheScreen();
  },
);

it.each([
  ['warns of a limit that several payments reach', [60, 40], ['insNearT']],
  ['warns of no rent whose budget is as high', [100], ['insOkT']],
] as const)('%s', async (_, spent, said) => {
  await openInsights(spent, '2028-03-01', '2028-03-31');
  const titles = ['insNearT', 'insOkT'] as const;
  expect(titles.filter((title) => screen.queryByText(t(`flow.budget.${title}`)))).toEqual(said);
});
