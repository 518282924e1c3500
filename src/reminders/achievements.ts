import type { AchievementState } from '@/core/notice-records';
import { createQueue } from '@/core/runs';
import { deviceKeys } from '@/core/storage';

import { notifyNow } from './inbox';
import { untilReset } from './reminders';

type Observation = {
  familyId: string;
  /** The household's rank, counted from 0; null while its score is not complete. */
  tierIndex: number | null;
  /** Null while no debt is recorded: one that was deleted has not been paid off. */
  totalDebt: number | null;
  /** Whoever pays their card each month is not free of debt anew each time. */
  onlyCards?: boolean;
};

type Achievements = { state: AchievementState; tierUp: boolean; debtClear: boolean };

/** What has been reached since the last look; the first look at a household is silent. */
function nextAchievements(
  previous: AchievementState | null,
  { familyId, tierIndex, totalDebt, onlyCards = false }: Observation,
): Achievements {
  const debtCleared = totalDebt === null || totalDebt <= 0;
  if (previous?.familyId !== familyId) {
    const tier = tierIndex ?? -1;
    return { state: { familyId, tier, best: tier, debtCleared }, tierUp: false, debtClear: false };
  }
  const tier = tierIndex ?? previous.tier;
  const best = Math.max(previous.best, tierIndex ?? -1);
  return {
    state: { familyId, tier, best, debtCleared: debtCleared || (onlyCards && previous.debtCleared) },
    tierUp: previous.best >= 0 && best > previous.best,
    debtClear: debtCleared && !previous.debtCleared && totalDebt !== null,
  };
}

export type AchievementCheck = Observation & {
  enabled: boolean;
  tierUpTitle: string;
  tierUpBody: string;
  debtClearTitle: string;
  debtClearBody: string;
};

/** One check after another, so that nothing is celebrated twice. */
const inTurn = createQueue();

/** Celebrates what the household has newly reached. Rejects when that cannot be remembered, and then shows nothing. */
export async function checkAchievements(input: AchievementCheck): Promise<void> {
  if (!input.enabled) return;
  const isPresent = untilReset();
  await inTurn(async () => {
    const { state, tierUp, debtClear } = nextAchievements(await deviceKeys.achievements.read(), input);
    if (!isPresent()) return;
    await deviceKeys.achievements.write(state);
    if (tierUp && isPresent()) await notifyNow({ title: input.tierUpTitle, body: input.tierUpBody });
    if (debtClear && isPresent()) await notifyNow({ title: input.debtClearTitle, body: input.debtClearBody });
  });
}
