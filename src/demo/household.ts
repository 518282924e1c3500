/*
 * Builds a sample household with its history as it would stand on a given day. makeDemo turns the
 * day into one dayBack function and passes it to the builders, so relative dates agree. Assets and
 * debts come first, because the monthly closings are percentages of their totals. What does not
 * depend on the day, such as members, owners, the retirement plan and the allocations, is built
 * once on load and shared by every demo.
 */
import type { Demo } from '@/core/demo-source';
import { HEALTH_SCORING_VERSION, HEALTH_TARGET_MONTHS, overallScoreOf } from '@/core/health';
import { NO_HOUSEHOLD } from '@/core/household';
import type {
  Asset,
  AssetSnapshot,
  Family,
  FamilyMember,
  Goal,
  GoalAllocation,
  Liability,
  RetirementPlan,
  Snapshot,
} from '@/core/records';
import { EMERGENCY_TEMPLATE_ID } from '@/goals/emergency-fund';
import { retirementDateFor } from '@/goals/goal-dates';
import { emergencyTargetOf } from '@/goals/goal-progress';
import { retirementCorpusOf, safeRateForPlan } from '@/goals/retirement';
import { DEFAULT_LIFE_EXPECTANCY, DEFAULT_VOLATILITY } from '@/goals/simulation';
import { computeNetWorth } from '@/overview/net-worth';

import { CHANGE_STAMPS, type DayBack, dayBackFrom, STAMPS } from './calendar';
import { demoCashflowRows, demoDebtPaymentRows } from './entries';
import { DEBTS, HOLDINGS } from './holdings';

const DEMO_FAMILY_ID = 'demo-family';
/**
 * Named like the record field so that the builders can use it as a shorthand property.
 */
const family_id = DEMO_FAMILY_ID;

const MONTHLY_INCOME = 62_000_000;
/**
 * Used for both the family's figures and the emergency goal, which must agree on it.
 */
const MONTHLY_EXPENSE = 38_000_000;

function familyOf(dayBack: DayBack): Family {
  return {
    id: family_id,
    name: 'Nhà Minh & Lan',
    base_currency: 'VND',
    monthly_income: MONTHLY_INCOME,
    monthly_expense: MONTHLY_EXPENSE,
    financials_updated_at: `${dayBack(1, 5)}T00:00:00Z`,
    created_at: STAMPS.created_at,
    created_by: null,
  };
}

const MEMBERS: readonly FamilyMember[] = (
  [
    { id: 'demo-m1', name: 'Minh', type: 'Adult', relationship: null, family_role: 'owner' },
    { id: 'demo-m2', name: 'Lan', type: 'Adult', relationship: 'Vợ/Chồng', family_role: 'full' },
    { id: 'demo-m3', name: 'Bống', type: 'Child', relationship: 'Con', family_role: 'viewer' },
    { id: 'demo-m4', name: 'Bà Hoa', type: 'Adult', relationship: 'Cha/Mẹ', family_role: 'viewer' },
  ] as const
).map((member) => ({
  ...member,
  family_id,
  avatar_url: null,
  user_id: null,
  account_linked_at: null,
  created_at: STAMPS.created_at,
}));

/**
 * Ids come from the position in HOLDINGS: index 0 gives demo-a01, index 9 demo-a10. Entries and
 * goal allocations name these ids, so a new holding belongs at the end; put in between, it would
 * shift all that follow.
 */
const assetIdAt = (index: number) => `demo-a${String(index + 1).padStart(2, '0')}`;

/**
 * Holdings without owners get no key, not an empty list.
 */
const ASSET_OWNERS = Object.fromEntries(
  HOLDINGS.flatMap(({ owners }, index) => (owners.length > 0 ? [[assetIdAt(index), owners]] : [])),
);

function assetsOf(dayBack: DayBack): Asset[] {
  // The rest of the holding is spread last and so wins over the defaults. A sole owner goes into
  // owner_id; with none or several it is null, and ASSET_OWNERS tells these two apart.
  return HOLDINGS.map(({ months, owners, ...holding }, index) => ({
    id: assetIdAt(index),
    family_id,
    currency: 'VND',
    value_adjustment: holding.current_value - holding.principal,
    foreign_amount: null,
    do_not_sell: false,
    notes: null,
    owner_id: owners.length === 1 ? owners[0]! : null,
    start_date: dayBack(months, 12),
    status: 'Active',
    avatar_url: null,
    revalued_at: null,
    revalued_on: null,
    ...CHANGE_STAMPS,
    ...holding,
  }));
}

function liabilitiesOf(dayBack: DayBack): Liability[] {
  // A rate of 0 or null gives no interest type, unless the debt's own fields, spread last, name
  // one.
  return DEBTS.map(({ months, ...debt }, index) => ({
    id: `demo-l${index + 1}`,
    family_id,
    interest_type: debt.interest_rate ? 'Reducing' : null,
    is_secured: false,
    reason: null,
    notes: null,
    owner_id: null,
    start_date: dayBack(months, 5),
    status: 'Active',
    avatar_url: null,
    revalued_at: null,
    revalued_on: null,
    ...CHANGE_STAMPS,
    ...debt,
  }));
}

/** The closings of the last six months, latest first: percent of value still missing then, and the scores. */
const CLOSINGS = [
  { missing: 0, stability: 80, liquidity: 98, resilience: 81, diversification: 33, savings: 95 },
  { missing: 1, stability: 79, liquidity: 97, resilience: 80, diversification: 34, savings: 93 },
  { missing: 2.4, stability: 77, liquidity: 95, resilience: 78, diversification: 35, savings: 91 },
  { missing: 3.1, stability: 76, liquidity: 95, resilience: 78, diversification: 35, savings: 91 },
  { missing: 4.6, stability: 74, liquidity: 93, resilience: 76, diversification: 36, savings: 89 },
  { missing: 5.4, stability: 72, liquidity: 91, resilience: 74, diversification: 37, savings: 87 },
] as const;

/**
 * Rounds to whole units: 94.6% of 6,108,000,000 is 5,778,168,000.
 */
const percentOf = (amount: number, percent: number) => Math.round((amount * percent) / 100);

function closingsOf(assets: readonly Asset[], liabilities: readonly Liability[], dayBack: DayBack) {
  const { totalAssets, totalLiabilities } = computeNetWorth(assets, liabilities);
  const snapshots: Snapshot[] = [];
  const assetSnapshots: AssetSnapshot[] = [];
  // Walks CLOSINGS backwards to give snapshots oldest first, while month keeps the original
  // position for ids and dates. The spread makes a new array, so reverse leaves CLOSINGS alone.
  for (const [month, { missing, ...scores }] of [...CLOSINGS.entries()].reverse()) {
    const id = `demo-sn${month}`;
    const assetsThen = percentOf(totalAssets, 100 - missing);
    // Debts were larger in the past, by 1.8% of today's for each month back: at month 5 they stand
    // at 109%.
    const debtsThen = percentOf(totalLiabilities, 100 + 1.8 * month);
    // Day 31 becomes the month's last day where it is shorter. Month 0 closes the month before the
    // current one, so no closing lies in the future.
    snapshots.push({
      id,
      family_id,
      as_of: dayBack(month + 1, 31),
      total_assets: assetsThen,
      total_liabilities: debtsThen,
      net_worth: assetsThen - debtsThen,
      health_overall: overallScoreOf(scores).overall,
      health_stability: scores.stability,
      health_liquidity: scores.liquidity,
      health_resilience: scores.resilience,
      health_diversification: scores.diversification,
      health_savings: scores.savings,
      health_is_complete: true,
      health_scoring_version: HEALTH_SCORING_VERSION,
      ...STAMPS,
    });
    // Values shrink by the same percentage as the total, so that the parts can add up to it.
    // Principal shrinks by a third of that: with 5.4 missing it stands at 98.2%, the value at
    // 94.6%.
    for (const asset of assets) {
      assetSnapshots.push({
        snapshot_id: id,
        asset_id: asset.id,
        value: percentOf(asset.current_value, 100 - missing),
        principal: percentOf(asset.principal, 100 - missing / 3),
      });
    }
  }
  return { snapshots, assetSnapshots };
}

const [CURRENT_AGE, RETIRE_AGE] = [38, 60];
/**
 * Shared by the plan's withdrawal rate and the goals, which keeps both on the same assumptions.
 */
const [EXPECTED_RETURN, INFLATION] = [8, 4];

/**
 * Its goal_id is also the id of the retirement goal and the key under which makeDemo files the
 * plan.
 */
const PLAN = {
  goal_id: 'demo-g3',
  family_id,
  current_age: CURRENT_AGE,
  retire_age: RETIRE_AGE,
  life_expectancy: DEFAULT_LIFE_EXPECTANCY,
  monthly_spending: 25_000_000,
  volatility: DEFAULT_VOLATILITY,
  retirement_return: null,
  withdrawal_rate: safeRateForPlan({
    retireAge: RETIRE_AGE,
    lifeExpectancy: DEFAULT_LIFE_EXPECTANCY,
    nominalReturn: EXPECTED_RETURN,
    retirementReturn: null,
    inflation: INFLATION,
    volatility: DEFAULT_VOLATILITY,
  }),
  created_at: CHANGE_STAMPS.created_at,
  updated_at: CHANGE_STAMPS.updated_at,
} satisfies RetirementPlan;

function goalsOf(dayBack: DayBack, now: string): Goal[] {
  const year = Number(now.slice(0, 4));
  // Spread first into each goal, so a goal's own template and emergency fields win over the nulls
  // here.
  const common = {
    family_id,
    expected_return: EXPECTED_RETURN,
    inflation: INFLATION,
    target_in_today_money: true,
    start_date: dayBack(10, 1),
    ef_monthly_expense: null,
    ef_target_months: null,
    illustration_id: null,
    note: null,
    owner_id: null,
    template: null,
    archived_at: null,
    ...CHANGE_STAMPS,
  };
  // The emergency and retirement targets are computed, so they follow the expense and plan figures
  // above. Retirement lies 60 - 38 = 22 years ahead, in 2047 for a demo made in 2025.
  return [
    {
      ...common,
      id: 'demo-g1',
      name: 'Quỹ dự phòng',
      type: 'EmergencyFund',
      target_amount: emergencyTargetOf(MONTHLY_EXPENSE, HEALTH_TARGET_MONTHS),
      target_date: `${year + 1}-06-30`,
      monthly_contribution: 4_000_000,
      ef_monthly_expense: MONTHLY_EXPENSE,
      ef_target_months: HEALTH_TARGET_MONTHS,
      template: EMERGENCY_TEMPLATE_ID,
    },
    {
      ...common,
      id: 'demo-g2',
      name: 'Đổi ô tô mới',
      type: 'SaveUp',
      target_amount: 800_000_000,
      target_date: `${year + 3}-12-31`,
      monthly_contribution: 8_000_000,
    },
    {
      ...common,
      id: PLAN.goal_id,
      name: 'Nghỉ hưu',
      type: 'Retirement',
      target_amount: retirementCorpusOf(PLAN.monthly_spending, PLAN.withdrawal_rate),
      target_date: retirementDateFor(CURRENT_AGE, RETIRE_AGE, now),
      monthly_contribution: 14_000_000,
    },
  ];
}

/**
 * demo-a02 serves two goals with 40 and 60 percent, so its shares come to exactly 100.
 */
const GOAL_ALLOCATIONS: readonly GoalAllocation[] = (
  [
    ['demo-g1', 'demo-a03', 100],
    ['demo-g2', 'demo-a02', 40],
    ['demo-g3', 'demo-a02', 60],
    ['demo-g3', 'demo-a04', 100],
    ['demo-g3', 'demo-a05', 100],
    ['demo-g3', 'demo-a06', 100],
    ['demo-g3', 'demo-a07', 100],
  ] as const
).map(([goal_id, asset_id, percentage]) => ({
  goal_id,
  asset_id,
  percentage,
  created_at: STAMPS.created_at,
}));

/** The sample household as it stands on a day. Its texts are Vietnamese in every language. */
export function makeDemo(now: string): Demo {
  const dayBack = dayBackFrom(now);
  const assets = assetsOf(dayBack);
  const liabilities = liabilitiesOf(dayBack);
  const { snapshots, assetSnapshots } = closingsOf(assets, liabilities, dayBack);
  // NO_HOUSEHOLD is spread first, so that what is built here replaces its values.
  return {
    household: {
      ...NO_HOUSEHOLD,
      family: familyOf(dayBack),
      members: MEMBERS,
      assets,
      liabilities,
      snapshots,
      assetOwners: ASSET_OWNERS,
      goals: goalsOf(dayBack, now),
      retirementPlans: { [PLAN.goal_id]: PLAN },
      goalAllocations: GOAL_ALLOCATIONS,
    },
    cashflows: demoCashflowRows(dayBack, now),
    debtPayments: demoDebtPaymentRows(dayBack, now),
    assetSnapshots,
  };
}
