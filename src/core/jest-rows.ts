import type { Asset, Goal, Liability, RetirementPlan } from './records';

const stamps = { created_at: '', created_by: null, updated_at: '', updated_by: null };

/** An asset for tests, which name only what they are about. */
export function asset(id: string, current_value: number, more: Partial<Asset> = {}): Asset {
  return {
    id,
    family_id: 'home',
    name: id,
    brand: null,
    category: 'Cash',
    currency: 'USD',
    current_value,
    principal: current_value,
    value_adjustment: 0,
    foreign_amount: null,
    do_not_sell: false,
    liquidity: 'High',
    risk_level: null,
    notes: null,
    owner_id: null,
    start_date: null,
    status: 'Active',
    avatar_url: null,
    revalued_at: null,
    revalued_on: null,
    ...stamps,
    ...more,
  };
}

/** A debt for tests, which name only what they are about. */
export function debt(id: string, current_balance: number, more: Partial<Liability> = {}): Liability {
  return {
    id,
    family_id: 'home',
    name: id,
    category: 'PersonalLoan',
    lender: null,
    current_balance,
    original_amount: null,
    interest_rate: null,
    interest_type: null,
    is_secured: null,
    term_months: null,
    reason: null,
    notes: null,
    owner_id: null,
    start_date: null,
    status: 'Active',
    avatar_url: null,
    revalued_at: null,
    revalued_on: null,
    ...stamps,
    ...more,
  };
}

/** A goal to save up for, for tests, which name only what they are about. */
export function goal(id: string, more: Partial<Goal> = {}): Goal {
  return {
    id,
    family_id: 'home',
    name: id,
    type: 'SaveUp',
    target_amount: 0,
    target_date: '2050-01-01',
    monthly_contribution: 0,
    expected_return: 0,
    inflation: null,
    target_in_today_money: null,
    start_date: null,
    ef_monthly_expense: null,
    ef_target_months: null,
    illustration_id: null,
    note: null,
    template: null,
    owner_id: null,
    archived_at: null,
    ...stamps,
    ...more,
  };
}

/** The plan of a goal for retirement, for tests, which name only what they are about. */
export function retirementPlan(goal_id: string, more: Partial<RetirementPlan> = {}): RetirementPlan {
  return {
    goal_id,
    family_id: 'home',
    current_age: 40,
    retire_age: 60,
    life_expectancy: 85,
    monthly_spending: 10,
    volatility: 12,
    retirement_return: null,
    withdrawal_rate: null,
    created_at: '',
    updated_at: '',
    ...more,
  };
}
