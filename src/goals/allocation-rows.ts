import type { Asset, Goal, GoalAllocation } from '@/core/records';

import { assetFitsGoalOwner, availablePercentOf } from './goal-progress';

/** An asset that may stand behind the goal. */
export type Candidate = {
  asset: Asset;
  /** As typed; empty for none. */
  typed: string;
  percentage: number;
  /** What other goals leave of the asset. */
  free: number;
  /** Kept only because it was given to the goal before. */
  misfit: boolean;
};

type CandidateRecords = {
  assets: readonly Asset[];
  allocations: readonly GoalAllocation[];
  ownersOf: (assetId: string) => readonly string[];
  /** The shares that were typed anew, by asset. */
  changes: Readonly<Record<string, string>>;
};

/** Those already behind the goal come first; what is typed moves nothing. */
export function candidatesOf(goal: Goal, records: CandidateRecords): Candidate[] {
  const emergency = goal.type === 'EmergencyFund';
  const stored = new Map(
    records.allocations.filter((row) => row.goal_id === goal.id).map((row) => [row.asset_id, row.percentage]),
  );
  const fits = ({ id }: Asset) => assetFitsGoalOwner(records.ownersOf(id), goal.owner_id, emergency);
  return records.assets
    .filter(({ status, category }) => status === 'Active' && (!emergency || category === 'EmergencyFund'))
    .filter((asset) => fits(asset) || stored.has(asset.id))
    .sort((a, b) => Number(stored.has(b.id)) - Number(stored.has(a.id)))
    .map((asset) => {
      const typed = records.changes[asset.id] ?? String(stored.get(asset.id) ?? '');
      return {
        asset,
        typed,
        percentage: Number(typed) || 0,
        free: availablePercentOf(asset.id, records.allocations, goal.id),
        misfit: !fits(asset),
      };
    });
}
