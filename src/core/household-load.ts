import { supabase } from './backend';
import { fieldOf } from './field-of';
import { type AssetOwners, type GoalLists, type Household, NO_HOUSEHOLD } from './household';
import { isMissingFn } from './older-databases';
import { type BackendError, failed, type Outcome, succeeded } from './outcome';
import { fetchAllRows } from './paging';
import { pendingAdjust, type PendingCashflow, type PendingDebtPayment } from './pending';
import { fetchPulseRows, type Pulse, pulseOf, type PulseRow } from './pulse';
import type {
  Asset,
  AssetContributor,
  Family,
  FamilyMember,
  Goal,
  GoalAllocation,
  Liability,
  RetirementPlan,
  Snapshot,
} from './records';
import { ask, expected } from './server-functions';

/** What a load gives. A goal list that could not be read is missing; the rest stands without it. */
export type LoadedHousehold = {
  household: Omit<Household, keyof GoalLists> & Partial<GoalLists>;
  goalsError: BackendError | null;
  /** The changes that are in it; null when nobody knows. */
  pulse: Pulse | null;
  /** Another text whenever photos may have been replaced, whose paths stay. */
  photos: string | null;
};

export function ownersByAsset(
  assets: readonly Asset[],
  contributors: readonly AssetContributor[],
): AssetOwners {
  const owners: Record<string, string[]> = {};
  for (const { asset_id, member_id } of contributors) (owners[asset_id] ??= []).push(member_id);
  for (const { id, owner_id } of assets) owners[id] ??= owner_id ? [owner_id] : [];
  return owners;
}

/** As the tables have them. Of what still lies ahead of assets and debts only what it changes in them. */
type Rows = {
  pulse: PulseRow[] | null;
  families: Family[];
  members: FamilyMember[];
  assets: Asset[];
  contributors: AssetContributor[];
  liabilities: Liability[];
  snapshots: Snapshot[];
  cashflows: PendingCashflow[];
  debt_payments: PendingDebtPayment[];
  goals?: Goal[] | null;
  plans?: RetirementPlan[] | null;
  allocations?: GoalAllocation[] | null;
  photos: string | null;
};

const isHousehold = (answer: unknown): answer is Rows => fieldOf(answer, 'families') !== undefined;

/** Reads the household and everything in it, all of one moment. `today` is a local date. */
export async function readHousehold(today: string): Promise<Outcome<LoadedHousehold>> {
  const answer = await ask('household_lists', { p_today: today });
  if (isMissingFn(answer.error)) return readOneByOne(today);
  const rows = expected(answer, (found) => (isHousehold(found) ? found : null));
  return rows.error ? rows : succeeded(loaded(rows.data, today));
}

function loaded(rows: Rows, today: string, goalsError: BackendError | null = null): LoadedHousehold {
  const { families, members, assets, liabilities, snapshots, goals, plans, allocations, photos } = rows;
  const pulse = rows.pulse && pulseOf(rows.pulse, today);
  const [family] = families;
  if (!family) return { household: NO_HOUSEHOLD, goalsError: null, pulse, photos };
  return {
    household: {
      family,
      members,
      assets,
      liabilities,
      snapshots,
      pending: pendingAdjust(rows.cashflows, rows.debt_payments),
      assetOwners: ownersByAsset(assets, rows.contributors),
      goals: goals?.filter((goal) => !goal.archived_at),
      archivedGoals: goals?.filter((goal) => goal.archived_at),
      goalAllocations: allocations ?? undefined,
      retirementPlans: plans ? Object.fromEntries(plans.map((plan) => [plan.goal_id, plan])) : undefined,
    },
    goalsError,
    pulse,
    photos,
  };
}

/** From a database that does not give them together: the row rules show each person their own household and no other. */
async function readOneByOne(today: string): Promise<Outcome<LoadedHousehold>> {
  // Only what had changed before is in every list for certain.
  const pulse = await fetchPulseRows();
  const [
    families,
    members,
    assets,
    liabilities,
    snapshots,
    contributors,
    cashflows,
    debtPayments,
    goals,
    plans,
    allocations,
  ] = await Promise.all([
    supabase.from('families').select('*').limit(1),
    supabase.from('family_members').select('*').order('created_at').order('id'),
    supabase.from('assets').select('*').order('current_value', { ascending: false }).order('id'),
    supabase.from('liabilities').select('*').order('created_at').order('id'),
    supabase.from('snapshots').select('*').order('as_of'),
    supabase.from('asset_contributors').select('asset_id, member_id').order('place').order('member_id'),
    fetchAllRows<PendingCashflow & { id: string }>((from, to) =>
      supabase
        .from('cashflows')
        .select('id, asset_id, type, amount, cost_basis_delta, foreign_amount')
        .gt('date', today)
        .eq('happened', false)
        .order('id')
        .range(from, to),
    ),
    fetchAllRows<PendingDebtPayment & { id: string }>((from, to) =>
      supabase
        .from('debt_payments')
        .select('id, liability_id, amount, interest, direction')
        .gt('date', today)
        .eq('happened', false)
        .order('id')
        .range(from, to),
    ),
    supabase.from('goals').select('*').order('created_at').order('id'),
    supabase.from('retirement_plans').select('*').order('goal_id'),
    supabase.from('goal_allocations').select('*').order('created_at').order('asset_id'),
  ]);
  const error = [
    families,
    members,
    assets,
    liabilities,
    snapshots,
    contributors,
    cashflows,
    debtPayments,
  ].find((answer) => answer.error)?.error;
  if (error) return failed(error);
  for (const [name, answer] of Object.entries({
    goals,
    goal_allocations: allocations,
    retirement_plans: plans,
  }))
    if (answer.error) console.warn(`[lorimel] không tải được ${name}:`, answer.error.message);
  const rows: Rows = {
    pulse,
    families: families.data ?? [],
    members: members.data ?? [],
    assets: assets.data ?? [],
    contributors: contributors.data ?? [],
    liabilities: liabilities.data ?? [],
    snapshots: snapshots.data ?? [],
    cashflows: cashflows.rows,
    debt_payments: debtPayments.rows,
    goals: goals.data,
    plans: plans.data,
    allocations: allocations.data,
    photos: pulse && pulseOf(pulse).wealth,
  };
  return succeeded(loaded(rows, today, goals.error ?? allocations.error ?? plans.error));
}
