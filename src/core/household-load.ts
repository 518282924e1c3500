import { supabase } from './backend';
import { type AssetOwners, type Household, NO_HOUSEHOLD } from './household';
import { type BackendError, failed, type Outcome, succeeded } from './outcome';
import { fetchAllRows } from './paging';
import { pendingAdjust, type PendingCashflow, type PendingDebtPayment } from './pending';
import type { Asset, AssetContributor, Family, RetirementPlan } from './records';

export type LoadedHousehold = { household: Household; goalsError: BackendError | null };

/** The row rules show each person their own household and no other. */
export async function readFamily(): Promise<Outcome<Family | null>> {
  const { data, error } = await supabase.from('families').select('*').limit(1);
  return error ? failed(error) : succeeded<Family | null>(data[0] ?? null);
}

export function ownersByAsset(
  assets: readonly Asset[],
  contributors: readonly AssetContributor[],
): AssetOwners {
  const owners: Record<string, string[]> = {};
  for (const { asset_id, member_id } of contributors) (owners[asset_id] ??= []).push(member_id);
  for (const { id, owner_id } of assets) owners[id] ??= owner_id ? [owner_id] : [];
  return owners;
}

/** A failed goal read leaves that list empty and the rest standing. */
function rowsOrWarning<T>({ data, error }: Outcome<T[]>, what: string): T[] {
  if (error) console.warn(`[lorimel] không tải được ${what}:`, error.message);
  return data ?? [];
}

/** Everything of the household but its own row, read in one step. `today` is a local date. */
export async function readHousehold(family: Family, today: string): Promise<Outcome<LoadedHousehold>> {
  const [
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
    archivedGoals,
  ] = await Promise.all([
    supabase.from('family_members').select('*').eq('family_id', family.id).order('created_at').order('id'),
    supabase
      .from('assets')
      .select('*')
      .eq('family_id', family.id)
      .order('current_value', { ascending: false })
      .order('id'),
    supabase.from('liabilities').select('*').eq('family_id', family.id),
    supabase.from('snapshots').select('*').eq('family_id', family.id).lte('as_of', today).order('as_of'),
    supabase.from('asset_contributors').select('asset_id, member_id').order('place'),
    fetchAllRows<PendingCashflow & { id: string }>((from, to) =>
      supabase
        .from('cashflows')
        .select('id, asset_id, type, amount, cost_basis_delta, foreign_amount')
        .gt('date', today)
        .order('id')
        .range(from, to),
    ),
    fetchAllRows<PendingDebtPayment & { id: string }>((from, to) =>
      supabase
        .from('debt_payments')
        .select('id, liability_id, amount, interest, direction')
        .gt('date', today)
        .order('id')
        .range(from, to),
    ),
    supabase.from('goals').select('*').eq('family_id', family.id).is('archived_at', null),
    supabase.from('retirement_plans').select('*').eq('family_id', family.id),
    supabase.from('goal_allocations').select('*'),
    supabase.from('goals').select('*').eq('family_id', family.id).not('archived_at', 'is', null),
  ]);
  const error = [members, assets, liabilities, snapshots, contributors, cashflows, debtPayments].find(
    (answer) => answer.error,
  )?.error;
  if (error) return failed(error);

  const household: Household = {
    ...NO_HOUSEHOLD,
    family,
    members: members.data ?? [],
    assets: assets.data ?? [],
    liabilities: liabilities.data ?? [],
    snapshots: snapshots.data ?? [],
    pending: pendingAdjust(cashflows.rows, debtPayments.rows),
    assetOwners: ownersByAsset(assets.data ?? [], contributors.data ?? []),
    goals: rowsOrWarning(goals, 'goals'),
    goalAllocations: rowsOrWarning(allocations, 'goal_allocations'),
    retirementPlans: Object.fromEntries(
      rowsOrWarning<RetirementPlan>(plans, 'retirement_plans').map((plan) => [plan.goal_id, plan]),
    ),
    archivedGoals: rowsOrWarning(archivedGoals, 'goals đã lưu trữ'),
  };
  return succeeded({ household, goalsError: goals.error ?? allocations.error ?? plans.error });
}
