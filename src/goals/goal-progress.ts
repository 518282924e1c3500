import { exact } from '@/core/exact';
import { roundTo } from '@/core/number-format';
import type { Asset, Goal, GoalAllocation, RetirementPlan } from '@/core/records';
import { compareText } from '@/core/sorting';
import { today } from '@/core/today';

import { isRetiredNow, monthAfter, monthsUntil, retirementAgeNow } from './goal-dates';
import {
  DEFAULT_INFLATION,
  MAX_MONTHS,
  monthlyInvestRate,
  realReturnOf,
  retirementCorpusOf,
  safeRateForPlan,
} from './retirement';
import { lifeExpectancyAt } from './simulation';

/** Points of return between the expected case and the ones beside it. */
const SCENARIO_SPREAD = 2;

export type GoalFunding = { assetId: string; assetValue: number; percentage: number };

type GoalPlan = {
  targetAmount: number;
  monthsToTarget: number;
  monthlyContribution: number;
  /** Percent a year; after inflation where the goal counts in today's money. */
  expectedReturn: number;
  funding: readonly GoalFunding[];
  /** Of the currency in which its parts are shown. */
  decimals?: number;
};

type GoalStatus = 'reached' | 'onTrack' | 'behind';
/** Whoever is retired saves no more, and so is not behind. */
export type ShownStatus = GoalStatus | 'retired';

type GoalResult = {
  /** What is set aside. */
  goalValue: number;
  remaining: number;
  /** 0 to 1. */
  progress: number;
  /** At the target date. */
  projectedValue: number;
  /** What reaches the target exactly on its date. */
  requiredMonthly: number;
  /** At the planned saving; null when that never gets there. */
  monthsToReach: number | null;
  status: GoalStatus;
};

type GoalScenarioSet = { pessimistic: GoalResult; base: GoalResult; optimistic: GoalResult };
type TrajectoryPoint = { month: number; date: string; projected: number; low: number; high: number };

/** Both are null for a goal whose target is not known yet. */
type GoalFigures = Omit<GoalResult, 'progress' | 'status'> & {
  progress: number | null;
  status: ShownStatus | null;
};
export type GoalRow = {
  goal: Goal;
  target: number;
  /** What the figures were computed from, for further sums. */
  plan: GoalPlan;
  result: GoalFigures;
};

const notNegative = (amount: number) => Math.max(amount, 0);

/** The goal's sums are in today's money, in which a monthly amount stays the same by rising with prices. */
export function risesWithPrices(goal: Goal): boolean {
  return goal.type === 'Retirement' || goal.target_in_today_money === true;
}

/** The return that the goal's sums run on. */
export function goalReturnOf(goal: Goal): number {
  return risesWithPrices(goal)
    ? realReturnOf(goal.expected_return, goal.inflation ?? DEFAULT_INFLATION)
    : goal.expected_return;
}

export function emergencyTargetOf(monthlyExpense: number, months: number): number {
  return exact(notNegative(monthlyExpense) * notNegative(months));
}

/** An emergency fund starts without its monthly expense, which somebody has to name first. */
export function needsExpense(goal: Goal): boolean {
  return goal.type === 'EmergencyFund' && !((goal.ef_monthly_expense ?? 0) > 0);
}

/** Percent a year that retirement draws from its capital. Once it has begun, it rises with every year that is behind. */
export function withdrawalRateOf(goal: Goal, plan: RetirementPlan, now: string = today()): number {
  const retired = isRetiredNow(goal.target_date, now);
  if (!retired && plan.withdrawal_rate !== null) return plan.withdrawal_rate;
  const retireAge = retired ? retirementAgeNow(plan.retire_age, goal.target_date, now) : plan.retire_age;
  return safeRateForPlan({
    retireAge,
    lifeExpectancy: retired ? lifeExpectancyAt(retireAge, plan.life_expectancy) : plan.life_expectancy,
    nominalReturn: goal.expected_return,
    retirementReturn: plan.retirement_return,
    inflation: goal.inflation ?? DEFAULT_INFLATION,
    volatility: plan.volatility,
  });
}

export function goalTargetOf(goal: Goal, plan: RetirementPlan | null, now: string = today()): number {
  if (goal.type === 'EmergencyFund')
    return emergencyTargetOf(goal.ef_monthly_expense ?? 0, goal.ef_target_months ?? 6);
  if (goal.type !== 'Retirement') return goal.target_amount;
  return plan ? retirementCorpusOf(plan.monthly_spending, withdrawalRateOf(goal, plan, now)) : 0;
}

/** The sum of the parts as they are shown. */
function valueOf({ funding, decimals = 2 }: GoalPlan): number {
  return exact(
    funding.reduce(
      (sum, { assetValue, percentage }) =>
        sum + roundTo((notNegative(assetValue) * Math.min(notNegative(percentage), 100)) / 100, decimals),
      0,
    ),
  );
}

/** What is missing by counting alone does not keep a goal from its target. */
const reaches = (value: number, target: number) => exact(target - value) <= 0;

/** How a sum grows over the months, and what saving 1 a month adds up to. */
function growthOver(months: number, rate: number): { growth: number; annuity: number } {
  const growth = (1 + rate) ** months;
  const annuity = months === 0 || Math.abs(rate) < 1e-12 ? months : (growth - 1) / rate;
  return { growth, annuity };
}

function monthsToReach(target: number, from: number, rate: number, contribution: number): number | null {
  let value = from;
  for (let month = 0; month <= MAX_MONTHS; month++) {
    if (reaches(value, target)) return month;
    value = value * (1 + rate) + contribution;
  }
  return null;
}

export function computeGoal(plan: GoalPlan): GoalResult {
  const target = notNegative(plan.targetAmount);
  const contribution = notNegative(plan.monthlyContribution);
  const rate = monthlyInvestRate(plan.expectedReturn);
  const { growth, annuity } = growthOver(Math.max(0, Math.round(plan.monthsToTarget)), rate);
  const goalValue = valueOf(plan);
  const projectedValue = goalValue * growth + contribution * annuity;
  return {
    goalValue,
    remaining: Math.max(0, exact(target - goalValue)),
    progress: reaches(goalValue, target) ? 1 : goalValue / target,
    projectedValue,
    requiredMonthly: annuity > 0 ? Math.max(0, target - goalValue * growth) / annuity : 0,
    monthsToReach: monthsToReach(target, goalValue, rate, contribution),
    status: reaches(goalValue, target) ? 'reached' : reaches(projectedValue, target) ? 'onTrack' : 'behind',
  };
}

export function goalScenarios(plan: GoalPlan): GoalScenarioSet {
  const shifted = (points: number) => computeGoal({ ...plan, expectedReturn: plan.expectedReturn + points });
  return {
    pessimistic: shifted(-SCENARIO_SPREAD),
    base: shifted(0),
    optimistic: shifted(SCENARIO_SPREAD),
  };
}

/** The goal's value from this month to the target's, evenly spread over whole months. */
export function goalTrajectory(
  plan: GoalPlan,
  { points = 13, today: now = today() }: { points?: number; today?: string } = {},
): TrajectoryPoint[] {
  const count = Math.max(2, points);
  const months = Math.max(1, Math.round(plan.monthsToTarget));
  const start = valueOf(plan);
  const contribution = notNegative(plan.monthlyContribution);
  const valueAfter = (month: number, spread: number) => {
    const { growth, annuity } = growthOver(month, monthlyInvestRate(plan.expectedReturn + spread));
    return start * growth + contribution * annuity;
  };
  return Array.from({ length: count }, (_, index) => {
    const month = Math.round((months * index) / (count - 1));
    return {
      month,
      date: monthAfter(month, now),
      projected: valueAfter(month, 0),
      low: valueAfter(month, -SCENARIO_SPREAD),
      high: valueAfter(month, SCENARIO_SPREAD),
    };
  });
}

type GoalRecords = {
  goals: readonly Goal[];
  allocations: readonly GoalAllocation[];
  /** As they stand today. */
  assets: readonly Pick<Asset, 'id' | 'current_value'>[];
  retirementPlans: Readonly<Record<string, RetirementPlan>>;
  /** Of the household's currency. */
  decimals?: number;
};

/** Every goal with its figures: the emergency fund first, then by name. */
export function goalRowsOf(records: GoalRecords, now: string = today()): GoalRow[] {
  const { decimals = 2 } = records;
  const values = new Map(records.assets.map((asset) => [asset.id, asset.current_value]));
  const rows = records.goals.map((goal): GoalRow => {
    const plan = records.retirementPlans[goal.id] ?? null;
    const target = roundTo(goalTargetOf(goal, plan, now), decimals);
    const funding = records.allocations
      .filter((row) => row.goal_id === goal.id)
      .map(({ asset_id, percentage }) => ({
        assetId: asset_id,
        assetValue: values.get(asset_id) ?? 0,
        percentage,
      }));
    const sums: GoalPlan = {
      targetAmount: target,
      monthsToTarget: monthsUntil(goal.target_date, now),
      monthlyContribution: goal.monthly_contribution,
      expectedReturn: goalReturnOf(goal),
      funding,
      decimals,
    };
    const result = computeGoal(sums);
    const retired = goal.type === 'Retirement' && isRetiredNow(goal.target_date, now);
    const status = retired && result.status === 'behind' ? 'retired' : result.status;
    // A retirement goal lacks its plan when that could not be read.
    const planned = goal.type === 'Retirement' ? plan !== null : !needsExpense(goal);
    return {
      goal,
      target,
      plan: sums,
      result: planned ? { ...result, status } : { ...result, progress: null, status: null },
    };
  });
  const later = (goal: Goal) => Number(goal.type !== 'EmergencyFund');
  return rows.sort((a, b) => later(a.goal) - later(b.goal) || compareText(a.goal.name, b.goal.name));
}

/** The percentage of an asset that no goal uses, not counting the goal named. */
export function availablePercentOf(
  assetId: string,
  allocations: readonly GoalAllocation[],
  goalId?: string,
): number {
  const used = allocations
    .filter((row) => row.asset_id === assetId && row.goal_id !== goalId)
    .reduce((sum, row) => sum + row.percentage, 0);
  return Math.max(0, 100 - used);
}

/** A member's goal draws on what that member owns, alone or with others; a household's on everything. */
export function assetFitsGoalOwner(
  assetOwnerIds: readonly string[],
  goalOwnerId: string | null,
  emergencyFund: boolean,
): boolean {
  return emergencyFund || goalOwnerId === null || assetOwnerIds.includes(goalOwnerId);
}
