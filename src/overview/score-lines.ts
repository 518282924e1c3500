import { type HealthPillar, type HealthScore, levelOf } from '@/core/health';

// What may be said of a household's score, where the words for its rank or level would not be true.

/** Whether a rank's promises hold: whoever has not said what they spend may have too little for any storm. */
export const isSpendingKnown = ({ sub_scores }: HealthScore) => sub_scores.resilience.score !== null;

/** A home loan weighs half in the score: it may be good beside a debt that nobody would call light. */
const LIGHT_DEBT = 1 / 3;

/** What holds in place of the line of a pillar's level. */
export type PillarLine =
  'savings.over' | 'stability.none' | 'stability.over' | 'stability.mid' | 'resilience.unmarked';

export function lineOf(pillar: HealthPillar, { savings, sub_scores }: HealthScore): PillarLine | null {
  const { stability, liquidity, resilience } = sub_scores;
  if (pillar === 'savings') return (savings.savings_rate ?? 0) < 0 ? 'savings.over' : null;
  if (pillar === 'stability') {
    const { score, total_assets: owned, total_liabilities: owed } = stability;
    if (owed === 0) return 'stability.none';
    if (score === 0) return 'stability.over';
    return levelOf(score) === 'high' && owed > owned * LIGHT_DEBT ? 'stability.mid' : null;
  }
  if (pillar !== 'resilience' || levelOf(resilience.score) !== 'low') return null;
  // Most keep their reserve in a savings book that nobody has called one.
  return levelOf(liquidity.score) === 'low' ? null : 'resilience.unmarked';
}
