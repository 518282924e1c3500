import { screen } from '@testing-library/react-native';

import { speakNow } from '@/i18n/jest-texts';
import { openTestScreen } from '@/shell/jest-screen';
import { budgetProgress } from '@/spending/budgets';
import { budget, txn } from '@/spending/jest-rows';
import { rangeForPreset } from '@/spending/periods';

import { BudgetList } from './budget-list';

const TODAY = '2028-03-30';

async function openBudget(spent: number) {
  const period = rangeForPreset('cur', TODAY, 1);
  const progress = budgetProgress([txn(TODAY, spent)], [budget('all', 18_000_000)], period, 'me', TODAY);
  await openTestScreen(<BudgetList progress={progress} period={period} />);
}

it.each([
  [12_400_000, 'Limit 18M · spent 12M · 5.6M left'],
  [17_550_000, 'Limit 18,000,000 ₫ · spent 17,550,000 ₫ · 450,000 ₫ left'],
  [18_000_000, 'Limit 18M · spent 18M · 0 left'],
  [18_300_000, 'Limit 18,000,000 ₫ · spent 18,300,000 ₫ · 300,000 ₫ over'],
])('of a budget of 18 million, %d spent read "%s"', async (spent, line) => {
  await openBudget(spent);
  expect(screen.getByText(line.replaceAll(' ', '\u00a0').replaceAll('·\u00a0', '· '))).toBeOnTheScreen();
});

it('parts no word from its figure in Chinese, where a line may end after any character', async () => {
  speakNow('zh-CN');
  await openBudget(12_400_000);
  expect(screen.getByText('预\u2060算 18M · 已\u2060支\u2060出 12M · 剩\u2060余 5.6M')).toBeOnTheScreen();
});
