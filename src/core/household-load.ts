import { supabase } from './backend';
import { type AssetOwners, type GoalLists, type Household, NO_HOUSEHOLD } from './household';
import { type BackendError, failed, type Outcome, succeeded } from './outcome';
import { fetchAllRows } from './paging';
import { pendingAdjust, type PendingCashflow, type PendingDebtPayment } from './pending';
import type { Asset, AssetContributor, Family, RetirementPlan } from './records';

/** What a load gives. A goal list that could not be read is missing; the rest stands without it. */
export type LoadedHousehold = {
  household: Omit<Household, keyof GoalLists> & Partial<GoalLists>;
  goalsError: BackendError | null;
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

/** The rows in a form of the household's; undefined, with a warning, when they could not be read. */
function unlessFailed<T, R>({ data, error }: Outcome<T[]>, what: string, shape: (rows: T[]) => R) {
  if (!error) return shape(data);
  console.warn(`[lorimel] không tải được ${what}:`, error.message);
  return undefined;
}

const asRead = <T>(rows: T[]) => rows;

/**
 * Reads the household and everything in it side by side: the row rules show each person their own household and no
 * other. `showFamily` gets its own row as soon as that is there. `today` is a local date.
 */
export async function readHousehold(
  today: string,
  showFamily: (family: Family | null) => void,
): Promise<Outcome<LoadedHousehold>> {
  const ofFamily = supabase
    .from('families')
    .select('*')
    .limit(1)
    .then((answer) => {
      if (!answer.error) showFamily(answer.data[0] ?? null);
      return answer;
    });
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
    ofFamily,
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
  const family: Family | undefined = families.data?.[0];
  if (!family) return succeeded({ household: NO_HOUSEHOLD, goalsError: null });

  return succeeded({
    household: {
      family,
      members: members.data ?? [],
      assets: assets.data ?? [],
      liabilities: liabilities.data ?? [],
      snapshots: snapshots.data ?? [],
      pending: pendingAdjust(cashflows.rows, debtPayments.rows),
      assetOwners: ownersByAsset(assets.data ?? [], contributors.data ?? []),
      goals: unlessFailed(goals, 'goals', (rows) => rows.filter((goal) => !goal.archived_at)),
      goalAllocations: unlessFailed(allocations, 'goal_allocations', asRead),
      retirementPlans: unlessFailed(plans, 'retirement_plans', (rows: RetirementPlan[]) =>
        Object.fromEntries(rows.map((plan) => [plan.goal_id, plan])),
      ),
      archivedGoals: goals.data?.filter((goal) => goal.archived_at),
    },
    goalsError: goals.error ?? allocations.error ?? plans.error,
  });
}
