import { addDays } from '@/core/calendar';
import { calendarDayOf } from '@/core/dates';
import type { Asset, Goal, GoalAllocation } from '@/core/records';

type GoalShare = { goal: Goal; percentage: number; amount: number };

/** The goals that count on an asset, the largest share first. */
export function goalSharesOf(
  { id, current_value }: Pick<Asset, 'id' | 'current_value'>,
  goals: readonly Goal[],
  allocations: readonly GoalAllocation[],
): GoalShare[] {
  return allocations
    .filter((row) => row.asset_id === id)
    .flatMap(({ goal_id, percentage }) => {
      const goal = goals.find((candidate) => candidate.id === goal_id);
      return goal ? { goal, percentage, amount: (current_value * percentage) / 100 } : [];
    })
    .sort((a, b) => b.percentage - a.percentage);
}

/** For so many days an asset is a new one. */
const NEW_FOR = 90;

/**
 * Whether the first value of an asset seems to have had a zero too many or too few: a new one is hardly ever worth a tenth soon,
 * or ten times as much. What was bought long ago may well have gained that.
 */
export function seemsMistyped(
  { current_value: value, principal, created_at, start_date }: Asset,
  today: string,
): boolean {
  if (value <= 0 || principal <= 0) return false;
  const zeros = Math.abs(Math.log10(value / principal));
  const since = value < principal ? calendarDayOf(created_at) : start_date;
  const isNew = since !== null && since > addDays(today, -NEW_FOR);
  return isNew && Math.round(zeros) > 0 && Math.abs(zeros - Math.round(zeros)) < 0.02;
}
