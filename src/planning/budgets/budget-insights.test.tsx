import { fireEvent, screen } from '@testing-library/react-native';

import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { budgetProgress } from '@/spending/budgets';
import { budget, txn } from '@/spending/jest-rows';

import { BudgetInsights } from './budget-insights';

const TODAY = '2028-03-30';

it.each([
  ['2028-03-01', '2028-03-31', 'flow.budget.insNear'],
  ['2028-03-20', '2028-04-04', 'flow.budget.insNearPast'],
] as const)(
  'from %s to %s payday is only told of where the period ends with it',
  async (start, end, told) => {
    const period = { start, end };
    const progress = budgetProgress([txn(TODAY, 85)], [budget('all', 100)], period, 'me', TODAY);
    await openTestScreen(
      <BudgetInsights progress={progress} period={period} today={TODAY} incomplete={false} />,
    );
    await fireEvent.press(screen.getByRole('button'));
    const facts = { name: t('flow.budget.total'), pct: 85, days: 2 };
    expect(screen.getByText(t(told, facts))).toBeOnTheScreen();
  },
);
