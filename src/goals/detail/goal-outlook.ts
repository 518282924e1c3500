import { wholeMonthsBetween } from '@/core/months';
import type { RetirementPlan } from '@/core/records';
import { today } from '@/core/today';
import type { Translate } from '@/i18n/text';

import { retirementAgeNow, retirementSimAges } from '../goal-dates';
import { type GoalRow, risesWithPrices } from '../goal-progress';
import { DEFAULT_INFLATION, drawdownLastsUntil } from '../retirement';
import { lifeExpectancyAt, MAX_AGE, type RetirementSimInput } from '../simulation';

/** Past the date of a retirement goal nobody is late: its owner is retired. */
export function isRetiredAlready({ goal, plan }: GoalRow): boolean {
  return goal.type === 'Retirement' && plan.monthsToTarget <= 0;
}

/** The day has passed without the goal. */
export function isOverdue(row: GoalRow, now: string = today()): boolean {
  return row.result.status === 'behind' && row.goal.target_date < now;
}

/** For how many whole months; 0 in the first one. */
export function monthsOverdue(row: GoalRow, now: string = today()): number {
  return isOverdue(row, now) ? wholeMonthsBetween(row.goal.target_date, now) : 0;
}

/** Flights and halls are paid for some months ahead. */
const MONTHS_PAID_AHEAD = 3;

/** What is missing may have gone where it was saved for. */
export function mayBeSpent(row: GoalRow): boolean {
  const { goal, plan, result } = row;
  if (goal.type !== 'SaveUp' || result.status !== 'behind') return false;
  return isOverdue(row) || (plan.funding.length > 0 && plan.monthsToTarget <= MONTHS_PAID_AHEAD);
}

/** A monthly amount follows prices from its second year on. */
export function monthlyRises({ goal, plan }: GoalRow): boolean {
  return risesWithPrices(goal) && plan.monthsToTarget > 12;
}

/** Longer times are told in years. */
export const SHOWN_IN_MONTHS = 24;

/** When the goal is reached at the planned saving. */
export function finishText(t: Translate, months: number | null): string {
  if (months === null) return t('goals.never');
  if (months === 0) return t('goals.now');
  if (months < SHOWN_IN_MONTHS) return t('goals.inMonths', { n: months });
  const y = Math.floor(months / 12);
  const m = months % 12;
  return m === 0 ? t('goals.inYears', { y }) : t('goals.inYearsMonths', { y, m });
}

/** The age until which a retired person's savings last; null when for ever, undefined when that is no question yet. */
export function savingsLastUntil(row: GoalRow, retirement: RetirementPlan): number | null | undefined {
  const { goal, result } = row;
  if (!isRetiredAlready(row) || retirement.monthly_spending <= 0) return undefined;
  const age = drawdownLastsUntil({
    currentAge: retirementAgeNow(retirement.retire_age, goal.target_date),
    savings: result.goalValue,
    monthlySpending: retirement.monthly_spending,
    nominalReturn: goal.expected_return,
    retirementReturn: retirement.retirement_return,
    inflation: goal.inflation ?? DEFAULT_INFLATION,
  });
  return age !== null && age < MAX_AGE ? age : null;
}

/** The plan as it is tested against simulated markets. */
export function simInputOf({ goal, plan, result }: GoalRow, retirement: RetirementPlan): RetirementSimInput {
  const ages = retirementSimAges(retirement.retire_age, goal.target_date);
  return {
    ...ages,
    lifeExpectancy: lifeExpectancyAt(ages.currentAge, retirement.life_expectancy),
    savingMonths: Math.max(0, plan.monthsToTarget),
    monthlySpending: retirement.monthly_spending,
    currentSavings: result.goalValue,
    monthlyContribution: goal.monthly_contribution,
    nominalReturn: goal.expected_return,
    retirementReturn: retirement.retirement_return,
    inflation: goal.inflation ?? DEFAULT_INFLATION,
    volatility: retirement.volatility,
    seedKey: goal.id,
  };
}
