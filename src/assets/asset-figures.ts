import type { Asset, Goal, GoalAllocation } from '@/core/records';
import type { TextKey } from '@/i18n/text';
import type { AssetFlowDirection } from '@/spending/wealth-requests';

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

export const walletKeys = {
  invest: 'assetDetail.fromWallet',
  withdraw: 'assetDetail.toWallet',
} as const satisfies Record<AssetFlowDirection, TextKey>;
