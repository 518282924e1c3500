import { supabase } from './backend';
import { failed, type Outcome, succeeded } from './outcome';
import type { Goal, GoalAllocation, GoalInput, RetirementPlan } from './records';
import { expected, order, send } from './server-functions';

/** Percent a year; what a goal is expected to earn when nothing is given. */
export const DEFAULT_EXPECTED_RETURN = 8;

export type AllocationInput = { assetId: string; percentage: number };

function goalArguments(familyId: string, input: GoalInput) {
  return {
    p_family_id: familyId,
    p_name: input.name,
    p_type: input.type,
    p_target_amount: input.targetAmount,
    p_target_date: input.targetDate,
    p_goal_id: input.goalId ?? null,
    p_owner_id: input.ownerId ?? null,
    p_template: input.template ?? null,
    p_illustration_id: input.illustrationId ?? null,
    p_monthly_contribution: input.monthlyContribution ?? 0,
    p_expected_return: input.expectedReturn ?? DEFAULT_EXPECTED_RETURN,
    p_ef_monthly_expense: input.efMonthlyExpense ?? null,
    p_ef_target_months: input.efTargetMonths ?? null,
    p_rt_current_age: input.rtCurrentAge ?? null,
    p_rt_retire_age: input.rtRetireAge ?? null,
    p_rt_life_expectancy: input.rtLifeExpectancy ?? null,
    p_rt_monthly_spending: input.rtMonthlySpending ?? null,
    p_rt_volatility: input.rtVolatility ?? null,
    p_rt_retirement_return: input.rtRetirementReturn ?? null,
    p_rt_withdrawal_rate: input.rtWithdrawalRate ?? null,
    p_start_date: input.startDate ?? null,
    p_inflation: input.inflation ?? null,
    p_target_in_today_money: input.targetInTodayMoney ?? true,
    p_note: input.note ?? null,
  };
}

// The server takes a goal, and the assets behind it, as a whole. So whoever edits a part of it reads the rest right
// before: others may just have changed it.

/** Null when the goal is gone. */
export async function fetchGoal(
  id: string,
): Promise<Outcome<{ goal: Goal; plan: RetirementPlan | null } | null>> {
  const [goal, plan] = await Promise.all([
    supabase.from('goals').select('*').eq('id', id).maybeSingle(),
    supabase.from('retirement_plans').select('*').eq('goal_id', id).maybeSingle(),
  ]);
  const error = goal.error ?? plan.error;
  if (error) return failed(error);
  return succeeded(goal.data && { goal: goal.data, plan: plan.data });
}

export async function fetchAllocations(goalId: string): Promise<Outcome<GoalAllocation[]>> {
  const { data, error } = await supabase.from('goal_allocations').select('*').eq('goal_id', goalId);
  return error ? failed(error) : succeeded<GoalAllocation[]>(data);
}

/** The saved goal, null when the server gave none, and for a retirement goal its plan if it could be read back. */
export async function sendGoal(
  familyId: string,
  input: GoalInput,
): Promise<Outcome<{ goal: Goal | null; plan: RetirementPlan | null }>> {
  const saved = await send('save_goal', goalArguments(familyId, input));
  if (saved.error) return saved;
  const goal = saved.data?.id ? saved.data : null;
  if (goal?.type !== 'Retirement') return succeeded({ goal, plan: null });
  const plan = await supabase.from('retirement_plans').select('*').eq('goal_id', goal.id).maybeSingle();
  return succeeded({ goal, plan: plan.data });
}

/** Replaces the goal's allocations by these. */
export async function sendAllocations(
  goalId: string,
  items: readonly AllocationInput[],
): Promise<Outcome<GoalAllocation[]>> {
  const { error } = await order('set_goal_allocations', {
    p_goal_id: goalId,
    p_asset_ids: items.map((item) => item.assetId),
    p_percentages: items.map((item) => item.percentage),
  });
  const created_at = new Date().toISOString();
  return error
    ? failed(error)
    : succeeded(
        items.map(({ assetId, percentage }) => ({
          goal_id: goalId,
          asset_id: assetId,
          percentage,
          created_at,
        })),
      );
}

export async function sendGoalArchived(goalId: string, archived: boolean): Promise<Outcome<Goal>> {
  const answer = await send('set_goal_archived', { p_goal: goalId, p_archived: archived });
  return expected(answer, (goal) => (goal?.id ? goal : null));
}

export function sendFamily(name: string, myName: string, baseCurrency: string): Promise<Outcome> {
  return order('create_family', {
    family_name: name,
    my_display_name: myName,
    p_base_currency: baseCurrency,
  });
}
