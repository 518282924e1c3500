/*
 * Pins down the sums behind goals with worked figures: months and ages, projections, targets by
 * goal type, the ordered list, and how far an emergency fund reaches. Cases vary a shared `plan`
 * or rows made by the helpers, and toMatchObject checks just the fields a case names. `now` is
 * passed to the date sums and to goalRowsOf; the goalTargetOf calls leave it out and run on the
 * day of the test.
 */
import { goal, retirementPlan } from '@/core/jest-rows';
import type { Goal } from '@/core/records';
import { t } from '@/i18n/text';

import { computeEmergencyFund } from './emergency-fund';
import {
  isRetiredNow,
  monthsElapsed,
  monthsUntil,
  retirementAgeNow,
  retirementDateFor,
  retirementSimAges,
  timeProgressOf,
} from './goal-dates';
import {
  assetFitsGoalOwner,
  availablePercentOf,
  computeGoal,
  goalReturnOf,
  goalRowsOf,
  goalScenarios,
  goalTargetOf,
  goalTrajectory,
} from './goal-progress';
import { goalNameOf } from './goal-name';
import { goalIconOf, goalImageOf } from './templates';

/**
 * The last day of a month, so that counting days instead of calendar months would show.
 */
const now = '2025-11-30';

/**
 * Of the 350e6 in savings 40 % belongs to the goal, so it starts at 140e6.
 */
const plan = {
  targetAmount: 800e6,
  monthsToTarget: 36,
  monthlyContribution: 8e6,
  expectedReturn: 8,
  funding: [{ assetId: 'savings', assetValue: 350e6, percentage: 40 }],
};

it('counts calendar months, whatever the day', () => {
  // One day back into October is already -1, and a text that is no date counts as 0.
  expect(['2025-11-01', '2025-10-31', '2027-01-15', 'soon'].map((date) => monthsUntil(date, now))).toEqual([
    0, -1, 14, 0,
  ]);
  // A start that lies ahead has 0 months behind it, not a negative number.
  expect([null, '2025-01-31', '2026-01-01'].map((date) => monthsElapsed(date, now))).toEqual([null, 10, 0]);
  // Six months have passed and twelve remain, so 6 / 18.
  expect(timeProgressOf('2025-05-01', '2026-11-01', now)).toBeCloseTo(1 / 3, 12);
  expect(timeProgressOf(null, '2026-11-01', now)).toBeNull();
  // Start and target in the same month leave a total of 0, which counts as all time passed instead
  // of dividing 0 by 0.
  expect(timeProgressOf('2025-11-01', '2025-11-01', now)).toBe(1);
  expect(timeProgressOf('2025-12-01', '2026-11-01', now)).toBe(0);
});

it('lets a retirement plan age with its date', () => {
  // 22 years are 264 months, counted from November 2025.
  const date = retirementDateFor(38, 60, now);
  expect(date).toBe('2047-11-01');
  expect(retirementDateFor(60, 60, '2025-12-31')).toBe('2025-12-01');
  expect(retirementAgeNow(60, date, now)).toBe(38);
  expect(retirementAgeNow(60, date, '2027-11-01')).toBe(40);
  // Math.round takes halves upwards: 6 months past is -0.5 and rounds to 0, so the age stays 60;
  // 18 months past is -1.5 and rounds to -1, so it is 61.
  expect(['2025-05-01', '2024-05-01'].map((past) => retirementAgeNow(60, past, now))).toEqual([60, 61]);
  expect(retirementSimAges(60, '2024-05-01', now)).toEqual({ currentAge: 61, retireAge: 61 });
  // Retirement begins with the month of the date, not the one after it.
  expect([isRetiredNow('2025-11-01', now), isRetiredNow('2025-12-01', now)]).toEqual([true, false]);
});

// Computed month by month, apart from this code.
it('projects a goal', () => {
  const result = computeGoal(plan);
  expect(result).toMatchObject({ goalValue: 140e6, remaining: 660e6, progress: 0.175, status: 'behind' });
  // 140e6 grown over 36 months plus 8e6 a month stays below 800e6, hence 'behind'; at that saving
  // the target takes 61 months.
  expect(result.projectedValue).toBeCloseTo(499282632.56, 1);
  expect(result.requiredMonthly).toBeCloseTo(15449885.24, 1);
  expect(result.monthsToReach).toBe(61);
  const { pessimistic, base, optimistic } = goalScenarios(plan);
  // The scenarios run at 6, 8 and 10 % a year, and a higher return needs fewer months.
  expect([pessimistic, base, optimistic].map((scenario) => scenario.monthsToReach)).toEqual([65, 61, 58]);
  // Saving what is required gets there on the day.
  const enough = { ...plan, monthlyContribution: Math.ceil(result.requiredMonthly) };
  // The contribution was rounded up because rounding it down would end just short of the target in
  // month 36.
  expect(computeGoal(enough)).toMatchObject({ status: 'onTrack', monthsToReach: 36 });
});

// Each case replaces fields of `plan`. No target counts as reached, which avoids 0 / 0. A passed
// date allows 0 months, so nothing grows or is added. Without a return 36 × 8e6 makes 288e6. A
// total loss wipes out the sum every month and leaves the latest 8e6. Shares are held to 0 to 100
// and negative values to 0, which leaves 100 + 0 + 0.
it.each<[string, Partial<typeof plan>, object]>([
  ['no target', { targetAmount: 0, funding: [] }, { progress: 1, status: 'reached', monthsToReach: 0 }],
  [
    'a date that has passed',
    { monthsToTarget: -4 },
    { projectedValue: 140e6, requiredMonthly: 0, status: 'behind' },
  ],
  ['no return', { expectedReturn: 0, funding: [] }, { projectedValue: 288e6, monthsToReach: 100 }],
  ['a total loss', { expectedReturn: -150 }, { projectedValue: 8e6, monthsToReach: null }],
  [
    'shares and values out of range',
    {
      funding: [
        { assetId: 'a', assetValue: 100, percentage: 150 },
        { assetId: 'b', assetValue: 100, percentage: -5 },
        { assetId: 'c', assetValue: -100, percentage: 50 },
      ],
    },
    { goalValue: 100 },
  ],
])('projects a goal with %s', (_case, change, expected) => {
  expect(computeGoal({ ...plan, ...change })).toMatchObject(expected);
});

it('draws the way to a goal over whole months', () => {
  const near = goalTrajectory({ ...plan, monthsToTarget: 5, expectedReturn: 0 }, { today: now });
  // Thirteen points over five months must repeat some: point 6 lies at 2.5 and rounds to 3, as do
  // points 7 and 8.
  expect(near.map(({ month }) => month)).toEqual([0, 0, 1, 1, 2, 2, 3, 3, 3, 4, 4, 5, 5]);
  expect(near.map(({ projected }) => projected)).toEqual(near.map(({ month }) => 140e6 + month * 8e6));
  expect(near.at(-1)).toMatchObject({ date: '2026-04-01' });
  // One point is raised to two, so there is an end to compare; it must equal the scenarios'
  // projected values to the last digit.
  const [, end] = goalTrajectory(plan, { points: 1, today: now });
  const { pessimistic, base, optimistic } = goalScenarios(plan);
  expect([end!.low, end!.projected, end!.high]).toEqual(
    [pessimistic, base, optimistic].map((scenario) => scenario.projectedValue),
  );
});

it('takes the target from the fields that hold for the type', () => {
  const fund = goal('fund', { type: 'EmergencyFund', ef_monthly_expense: 38e6 });
  // Without a stored number of months six hold: 6 × 38e6.
  expect(goalTargetOf(fund, null)).toBe(228e6);
  const retirement = goal('retirement', { type: 'Retirement', expected_return: 8 });
  const itsPlan = retirementPlan('retirement', { monthly_spending: 25e6, withdrawal_rate: 4 });
  expect(goalTargetOf(retirement, null)).toBe(0);
  // 25e6 a month is 300e6 a year, and 4 % of 7.5e9 pays that.
  expect(goalTargetOf(retirement, itsPlan)).toBe(7.5e9);
  // Without a stored rate the safe one holds, about 4.0548 %.
  expect(goalTargetOf(retirement, { ...itsPlan, withdrawal_rate: null })).toBeCloseTo(
    300e6 / 0.040547692308,
    -3,
  );
  const car = goal('car', { target_amount: 800e6, expected_return: 8 });
  expect(goalTargetOf(car, null)).toBe(800e6);
  expect(goalReturnOf(car)).toBe(8);
  // In today's money the return is divided by inflation, not reduced by it: 1.08 / 1.04 - 1 is
  // about 3.846 %.
  expect(goalReturnOf({ ...car, target_in_today_money: true })).toBeCloseTo(3.846153846, 8);
  expect(goalReturnOf({ ...retirement, inflation: 8 })).toBeCloseTo(0, 9);
});

it('lists the emergency fund first and counts only assets that exist', () => {
  const goals = [
    goal('b', { name: 'Đám cưới' }),
    goal('c', { name: 'Zoo', type: 'EmergencyFund' }),
    goal('a', { name: 'Du lịch' }),
  ];
  const allocations = ['gone', 'gold'].map((asset_id) => ({
    goal_id: 'a',
    asset_id,
    percentage: 60,
    created_at: '',
  }));
  const rows = goalRowsOf(
    { goals, allocations, assets: [{ id: 'gold', current_value: 100 }], retirementPlans: {} },
    now,
  );
  // The fund leads although "Zoo" would sort last by name. Goal a counts 60 % of gold's 100, while
  // its share in the asset that is gone adds 0.
  expect(rows.map((row) => [row.goal.id, row.result.goalValue])).toEqual([
    ['c', 0],
    ['a', 60],
    ['b', 0],
  ]);
  expect(availablePercentOf('gold', allocations)).toBe(40);
  // Leaving out goal a gives its own 60 % back, as needed when that goal is edited.
  expect(availablePercentOf('gold', allocations, 'a')).toBe(100);
  // Doubled rows use 120 %, and what is left stops at 0.
  expect(availablePercentOf('gold', [...allocations, ...allocations])).toBe(0);
});

it('counts in whole yen what is shown in whole yen, so that saved and missing make the target', () => {
  const allocations = ['gold', 'fund'].map((asset_id) => ({
    goal_id: 'a',
    asset_id,
    percentage: 50,
    created_at: '',
  }));
  const assets = [
    { id: 'gold', current_value: 101 },
    { id: 'fund', current_value: 250.5 },
  ];
  const goals = [goal('a', { target_amount: 1000 })];
  const resultOf = (decimals: number) =>
    goalRowsOf({ goals, allocations, assets, retirementPlans: {}, decimals }, now)[0]?.result;
  // Each part is rounded before the sum: 50.5 becomes 51 and 125.25 becomes 125, so 1000 - 176
  // leaves 824.
  expect(resultOf(0)).toMatchObject({ goalValue: 51 + 125, remaining: 824 });
  expect(resultOf(2)).toMatchObject({ goalValue: 50.5 + 125.25, remaining: 824.25 });
});

it('asks for the monthly expense of an emergency fund before it judges it', () => {
  const fund = goal('fund', { type: 'EmergencyFund', name: 'Quỹ dự phòng' });
  const figuresOf = (more: Partial<Goal>) =>
    goalRowsOf({ goals: [{ ...fund, ...more }], allocations: [], assets: [], retirementPlans: {} }, now)[0]
      ?.result;
  // With no expense the target is 0, which would otherwise pass for reached.
  expect(figuresOf({})).toMatchObject({ goalValue: 0, progress: null, status: null });
  // An expense with 0 months is a real target of 0, and so is reached.
  expect(figuresOf({ ef_monthly_expense: 5, ef_target_months: 0 })).toMatchObject({ status: 'reached' });
  // Just the stored default name follows the language; a name somebody chose is shown as it is.
  expect([fund, { ...fund, name: 'Rainy days' }].map((each) => goalNameOf(t, each))).toEqual([
    'Emergency fund',
    'Rainy days',
  ]);
});

it('keeps a member’s goal to what that member owns', () => {
  expect(assetFitsGoalOwner([], 'ann', false)).toBe(false);
  expect(assetFitsGoalOwner(['bob', 'ann'], 'ann', false)).toBe(true);
  expect(assetFitsGoalOwner(['bob'], null, false)).toBe(true);
  // For an emergency fund the owner plays no part, so even an asset without owners fits.
  expect(assetFitsGoalOwner([], 'ann', true)).toBe(true);
});

it.each([
  [6, 19e6, 'none', 0.5],
  [6, 114e6, 'partial', 3],
  [6, 228e6, 'reached', 6],
  [0, 0, 'reached', 0],
])(
  'judges an emergency fund for %p months that holds %p: %s',
  (targetMonths, fundValue, verdict, coveredMonths) => {
    // The other liquid 76e6 covers two more months at 38e6, hence `coveredMonths + 2` below.
    const fund = { monthlyExpense: 38e6, targetMonths, fundValue, otherLiquid: 76e6 };
    expect(computeEmergencyFund(fund)).toMatchObject({
      verdict,
      coveredMonths,
      mobilisableMonths: coveredMonths + 2,
      gap: targetMonths * 38e6 - fundValue,
      progressPct: targetMonths === 0 ? 100 : (coveredMonths / targetMonths) * 100,
    });
    expect(computeEmergencyFund({ ...fund, monthlyExpense: 0 })).toEqual({ ok: false, reason: 'noExpense' });
  },
);

it('does not round an emergency fund up to what is still missing', () => {
  // The target is 3571.29 and the cover 2.958 months. Rounded to the nearest tenth that would read
  // 3, as if nothing were missing, so 2.9 is expected.
  const fund = { monthlyExpense: 1190.43, targetMonths: 3, fundValue: 3522.26, otherLiquid: 2380 };
  expect(computeEmergencyFund(fund)).toMatchObject({
    gap: 49.03,
    coveredMonths: 2.9,
    mobilisableMonths: 4.9,
  });
});

it('takes cents that add up for the whole amount', () => {
  const funding = [100.1, 200.2].map((assetValue) => ({ assetId: '', assetValue, percentage: 100 }));
  const paid = { ...plan, targetAmount: 300.3, monthlyContribution: 0, funding };
  expect(computeGoal(paid)).toMatchObject({ status: 'reached', remaining: 0, progress: 1, monthsToReach: 0 });
  // In floating point 3 × 1.1 is slightly more than 3.3; that trace must not count as a gap.
  const fund = { monthlyExpense: 1.1, targetMonths: 3, fundValue: 3.3 };
  expect(computeEmergencyFund(fund)).toMatchObject({
    verdict: 'reached',
    gap: 0,
    coveredMonths: 3,
    progressPct: 100,
  });
});

it('draws every goal, also one whose picture is gone', () => {
  expect(['emergency', 'travel', 'unknown', null].map(goalIconOf)).toEqual([
    'ShieldCheck',
    'Airplane',
    'Target',
    'Target',
  ]);
  // An id without a picture falls back to the target's, while a known one keeps its own.
  expect(goalImageOf('goal:99')).toBe(goalImageOf('goal:target'));
  expect(goalImageOf('goal:14')).not.toBe(goalImageOf(null));
});
