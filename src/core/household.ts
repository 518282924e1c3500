import { EMPTY_PENDING, type PendingAdjustments } from './pending';
import type {
  Asset,
  Family,
  FamilyMember,
  Goal,
  GoalAllocation,
  Liability,
  RetirementPlan,
  Snapshot,
} from './records';
import { keep, keepRows } from './unchanged';

/** Member ids by asset id; an asset without any is shared by the household. */
export type AssetOwners = Readonly<Record<string, readonly string[]>>;
/** By goal id. */
type RetirementPlans = Readonly<Record<string, RetirementPlan>>;

/** Everything the app holds of a household. */
export type Household = {
  family: Family | null;
  members: readonly FamilyMember[];
  assets: readonly Asset[];
  liabilities: readonly Liability[];
  snapshots: readonly Snapshot[];
  pending: PendingAdjustments;
  assetOwners: AssetOwners;
  goals: readonly Goal[];
  archivedGoals: readonly Goal[];
  retirementPlans: RetirementPlans;
  goalAllocations: readonly GoalAllocation[];
};

/** The part that can fail to load on its own. */
export type GoalLists = Pick<Household, 'goals' | 'archivedGoals' | 'retirementPlans' | 'goalAllocations'>;

export const NO_HOUSEHOLD: Household = {
  family: null,
  members: [],
  assets: [],
  liabilities: [],
  snapshots: [],
  pending: EMPTY_PENDING,
  assetOwners: {},
  goals: [],
  archivedGoals: [],
  retirementPlans: {},
  goalAllocations: [],
};

/** What was read, in the objects held before wherever nothing changed, so that nothing is drawn anew for it. */
export function keepUnchanged(held: Household, read: Household): Household {
  return {
    family: keep(held.family, read.family),
    members: keepRows(held.members, read.members),
    assets: keepRows(held.assets, read.assets),
    liabilities: keepRows(held.liabilities, read.liabilities),
    snapshots: keepRows(held.snapshots, read.snapshots),
    pending: keep(held.pending, read.pending),
    assetOwners: keep(held.assetOwners, read.assetOwners),
    goals: keepRows(held.goals, read.goals),
    archivedGoals: keepRows(held.archivedGoals, read.archivedGoals),
    retirementPlans: keep(held.retirementPlans, read.retirementPlans),
    goalAllocations: keep(held.goalAllocations, read.goalAllocations),
  };
}

const without = (goals: readonly Goal[], id: string) => goals.filter((goal) => goal.id !== id);

function withoutPlan(plans: RetirementPlans, goalId: string): RetirementPlans {
  const { [goalId]: _dropped, ...rest } = plans;
  return rest;
}

const otherAllocations = (household: Household, goalId: string) =>
  household.goalAllocations.filter((row) => row.goal_id !== goalId);

// What a finished goal write changes in the lists held.

/** `plan` is what was read back for a retirement goal; without one the plan held stays. */
export function withSavedGoal(household: Household, goal: Goal, plan: RetirementPlan | null): Household {
  const plans = household.retirementPlans;
  const isNew = household.goals.every(({ id }) => id !== goal.id);
  return {
    ...household,
    goals: isNew
      ? [...household.goals, goal]
      : household.goals.map((held) => (held.id === goal.id ? goal : held)),
    retirementPlans:
      goal.type !== 'Retirement' ? withoutPlan(plans, goal.id) : plan ? { ...plans, [goal.id]: plan } : plans,
  };
}

export function withAllocations(household: Household, goalId: string, rows: GoalAllocation[]): Household {
  return { ...household, goalAllocations: [...otherAllocations(household, goalId), ...rows] };
}

export function withoutGoal(household: Household, goalId: string): Household {
  return {
    ...household,
    goals: without(household.goals, goalId),
    retirementPlans: withoutPlan(household.retirementPlans, goalId),
    goalAllocations: otherAllocations(household, goalId),
  };
}

/** An archived goal gives its assets free; a reopened one comes back without any. */
export function withMovedGoal(household: Household, goal: Goal, archived: boolean): Household {
  const goals = without(household.goals, goal.id);
  const archivedGoals = without(household.archivedGoals, goal.id);
  return archived
    ? {
        ...household,
        goals,
        archivedGoals: [...archivedGoals, goal],
        goalAllocations: otherAllocations(household, goal.id),
      }
    : { ...household, goals: [...goals, goal], archivedGoals };
}
