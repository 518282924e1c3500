import { asset, goal, retirementPlan } from '@/core/jest-rows';
import { fixToday } from '@/core/today';
import type { Translate } from '@/i18n/text';

import { goalRowsOf } from '../goal-progress';
import { simulateRetirement } from '../simulation';
import {
  finishText,
  isOverdue,
  mayBeSpent,
  monthsOverdue,
  savingsLastUntil,
  simInputOf,
} from './goal-outlook';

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

const plan = retirementPlan('rest', { current_age: 60, retirement_return: 4, withdrawal_rate: 4 });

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

/** Half of what the trip needs is set aside, unless it has no funding. */
const dueOn = (target_date: string, target_amount = 100, funded = true) =>
  goalRowsOf({
    goals: [goal('trip', { type: 'SaveUp', target_date, target_amount })],
    allocations: funded ? [{ goal_id: 'trip', asset_id: 'fund', percentage: 50, created_at: '' }] : [],
    assets: [asset('fund', 100)],
    retirementPlans: {},
  })[0]!;

it('takes a goal for late only when its day has passed without it', () => {
  expect(
    [dueOn('2025-11-29'), dueOn('2025-11-30'), dueOn('2025-10-01', 50)].map((row) => isOverdue(row)),
  ).toEqual([true, false, false]);
  const lateBy = (date: string, now: string) => monthsOverdue(dueOn(date), now);
  expect([
    lateBy('2025-10-31', '2025-11-01'),
    lateBy('2025-10-31', '2025-12-31'),
    lateBy('2024-12-05', '2025-11-30'),
  ]).toEqual([0, 2, 11]);
});

it('thinks of money spent already once the day is near, but not for a goal just made', () => {
  const rows = [
    dueOn('2026-03-01'),
    dueOn('2026-02-28'),
    dueOn('2026-02-28', 50),
    dueOn('2026-02-28', 100, false),
    dueOn('2025-11-29', 100, false),
    retirementOn('2026-02-01'),
  ];
  expect(rows.map((row) => mayBeSpent(row))).toEqual([false, true, false, false, true, false]);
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

/** Of 100 markets, how many somebody who retires at this age survives with exactly what the app asks for. */
function survivedWithTarget(age: number, expected_return: number, volatility: number): number {
  const retirement = retirementPlan('rest', {
    current_age: 60,
    retire_age: age,
    monthly_spending: 10_000_000,
    volatility,
  });
  const rowWith = (savings: number) =>
    goalRowsOf({
      goals: [goal('rest', { type: 'Retirement', target_date: '2025-11-01', expected_return, inflation: 4 })],
      allocations: [{ goal_id: 'rest', asset_id: 'fund', percentage: 100, created_at: '' }],
      assets: [asset('fund', savings)],
      retirementPlans: { rest: retirement },
    })[0]!;
  const saved = rowWith(rowWith(0).target);
  expect(saved.result).toMatchObject({ status: 'reached', remaining: 0 });
  const tested = simulateRetirement(simInputOf(saved, retirement));
  return tested.ok ? Math.round(tested.successRate * 100) : Number.NaN;
}

// The target is said to hold in 90 of 100 markets. The plan is to 85, and for ten years more from then on. Whoever
// has fewer than five years to go is asked for what five take.
it.each([
  // Returns of 0, 4 and 8 % beside prices that rise by 4 %, each in calm and in wild markets.
  [25, [83, 83, 88, 86, 89, 90]],
  [45, [86, 89, 88, 90, 91, 89]],
  [60, [84, 87, 87, 89, 89, 92]],
  [72, [87, 88, 90, 91, 90, 90]],
  [77, [97, 90, 99, 89, 99, 91]],
  [82, [100, 100, 100, 100, 100, 100]],
  [85, [91, 90, 90, 90, 90, 88]],
])('asks for what lasts in about 90 of 100 markets from the age of %p', (age, survived) => {
  const returns = [0, 4, 8];
  expect(returns.flatMap((yearly) => [6, 20].map((swing) => survivedWithTarget(age, yearly, swing)))).toEqual(
    survived,
  );
});
