import { asset, goal } from '@/core/jest-rows';
import type { RetirementPlan } from '@/core/records';
import { fixToday } from '@/core/today';
import type { Translate } from '@/i18n/text';

import { goalRowsOf } from '../goal-progress';
import { finishText, isOverdue, savingsLastUntil, simInputOf } from './goal-outlook';

beforeEach(() => fixToday('2025-11-30'));
afterAll(() => fixToday());

it('names the end of the saving in months, then in years', () => {
  const t: Translate = (key, values) => [key, ...Object.values(values ?? {})].join(' ');
  expect([null, 0, 23, 24, 30].map((months) => finishText(t, months))).toEqual([
    'goals.never',
    'goals.now',
    'goals.inMonths 23',
    'goals.inYears 2',
    'goals.inYearsMonths 2 6',
  ]);
});

const plan: RetirementPlan = {
  goal_id: 'rest',
  family_id: 'home',
  current_age: 60,
  retire_age: 60,
  life_expectancy: 85,
  monthly_spending: 10,
  volatility: 12,
  retirement_return: 4,
  withdrawal_rate: 4,
  created_at: '',
  updated_at: '',
};

/** Half of 2400 is set aside, and prices rise as fast as the money earns. */
function retirementOn(target_date: string) {
  const [row] = goalRowsOf({
    goals: [goal('rest', { type: 'Retirement', target_date, expected_return: 8, inflation: 4 })],
    allocations: [{ goal_id: 'rest', asset_id: 'fund', percentage: 50, created_at: '' }],
    assets: [asset('fund', 2400)],
    retirementPlans: { rest: plan },
  });
  return row!;
}

it('tells a retired person how long the savings last', () => {
  const retired = retirementOn('2020-11-01');
  expect([retired.result.status, retirementOn('2025-12-01').result.status]).toEqual(['retired', 'behind']);
  expect(isOverdue(retired)).toBe(false);
  expect(savingsLastUntil(retired, plan)).toBeCloseTo(65 + 120 / 12, 6);
  // 800 months from 65 on are more than anybody lives.
  expect(savingsLastUntil(retired, { ...plan, monthly_spending: 1.5 })).toBeNull();
  expect(savingsLastUntil(retired, { ...plan, monthly_spending: 0 })).toBeUndefined();
  expect(savingsLastUntil(retirementOn('2040-11-01'), plan)).toBeUndefined();
});

it('takes a goal for late only when its day has passed without it', () => {
  const dueOn = (target_date: string, target_amount = 100) =>
    goalRowsOf({
      goals: [goal('trip', { type: 'SaveUp', target_date, target_amount })],
      allocations: [{ goal_id: 'trip', asset_id: 'fund', percentage: 50, created_at: '' }],
      assets: [asset('fund', 100)],
      retirementPlans: {},
    })[0]!;
  expect(
    [dueOn('2025-11-29'), dueOn('2025-11-30'), dueOn('2025-10-01', 50)].map((row) => isOverdue(row)),
  ).toEqual([true, false, false]);
});

it('tests the plan with what is set aside, from the age of today', () => {
  expect(simInputOf(retirementOn('2040-11-01'), plan)).toMatchObject({
    currentAge: 45,
    retireAge: 60,
    lifeExpectancy: 85,
    savingMonths: 180,
    currentSavings: 1200,
    retirementReturn: 4,
    seedKey: 'rest',
  });
  // Past the age that was planned for, the plan goes on for ten years.
  expect(simInputOf(retirementOn('1998-11-01'), plan)).toMatchObject({
    currentAge: 87,
    retireAge: 87,
    lifeExpectancy: 97,
  });
});
