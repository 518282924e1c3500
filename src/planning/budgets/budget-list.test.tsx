import { screen } from '@testing-library/react-native';

import { openTestScreen } from '@/shell/jest-screen';
import { budgetProgress } from '@/spending/budgets';
import { budget, txn } from '@/spending/jest-rows';
import { rangeForPreset } from '@/spending/periods';

import { BudgetList } from './budget-list';

const TODAY = '2028-03-30';

it.each([
  [12_400_000, 'Limit 18M · spent 12M · 5.6M left'],
  [17_550_000, 'Limit 18,000,000 ₫ · spent 17,550,000 ₫ · 450,000 ₫ left'],
  [18_000_000, 'Limit 18M · spent 18M · 0 left'],
  [18_300_000, 'Limit 18,000,000 ₫ · spent 18,300,000 ₫ · 300,000 ₫ over'],
])('of a budget of 18 million, %d spent read "%s"', async (spent, line) => {
  const period = rangeForPreset('cur', TODAY, 1);
  const progress = budgetProgress([txn(TODAY, spent)], [budget('all', 18_000_000)], period, 'me', TODAY);
  await openTestScreen(<BudgetList progress={progress} period={period} />);
  expect(screen.getByText(line.replaceAll(' ', '\u00a0').replaceAll('·\u00a0', '· '))).toBeOnTheScreen();
});
