import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';

import { useApp } from '@/core/app-state';
import { onDeparture } from '@/core/departure';
import { useErrorText } from '@/core/errors';
import { computeHealthScoreLocal, type HealthScore } from '@/core/health';
import { createListeners } from '@/core/listeners';
import { type BackendError, failed, type Outcome, succeeded } from '@/core/outcome';
import { useToday } from '@/core/present-day';
import { remember } from '@/core/remember';
import { createInflight } from '@/core/runs';
import { ask } from '@/core/server-functions';
import { today } from '@/core/today';

// Fetches the score and holds it. Its rules and weights stand in src/core/health.ts and, for the database, in
// `private.health` of closings.sql.

async function fetchHealthScore(familyId: string, asOf: string): Promise<Outcome<HealthScore>> {
  const { data, error } = await ask('get_health_score', { p_family: familyId, p_as_of: asOf });
  if (error) return failed(error);
  return isScore(data) ? succeeded(data) : failed({ message: 'get_health_score: 0 rows' });
}

const isScore = (answer: unknown): answer is HealthScore =>
  typeof answer === 'object' && answer !== null && 'overall_score' in answer;

type Held = { familyId: string | null; score: HealthScore | null; error: BackendError | null };

const NOTHING: Held = { familyId: null, score: null, error: null };

// The last score of the household, for every screen at once: one that opens later shows it while it asks again.
let held = NOTHING;
let latest: Promise<Outcome<HealthScore>> | undefined;
const { subscribe, notify } = createListeners();

function hold(next: Held) {
  held = next;
  notify();
}

const current = () => held;

onDeparture(() => {
  latest = undefined;
  hold(NOTHING);
});

const share = createInflight<Outcome<HealthScore>>();

/** The same object until something that the score depends on has changed. */
const basisOf = remember((...records: readonly unknown[]): object => records);

async function askFor(familyId: string, basis: object) {
  if (held.familyId !== familyId) hold({ ...NOTHING, familyId });
  else if (held.error) hold({ ...held, error: null });
  const date = today();
  const asked = share(basis, date, () => fetchHealthScore(familyId, date));
  latest = asked;
  const { data, error } = await asked;
  // Another household, or newer figures, may have been asked for since.
  if (latest !== asked) return;
  latest = undefined;
  hold(error ? { ...held, error } : { familyId, score: data, error: null });
}

type HealthScoreView = {
  score: HealthScore | null;
  /** Without a score to show meanwhile. */
  loading: boolean;
  /** Why the last load failed, as text; the score is then the one before. */
  error: string | null;
  refetch: () => Promise<void>;
};

/** The household's health score of today. */
export function useHealthScore(): HealthScoreView {
  const app = useApp();
  const { family, assets, liabilities, pending, snapshots, demo, dataLoading, wealthVersion } = app;
  const errorText = useErrorText();
  const day = useToday();
  const answer = useSyncExternalStore(subscribe, current, current);
  const familyId = demo ? null : (family?.id ?? null);
  const basis = basisOf(family, assets, liabilities, pending, snapshots);

  useEffect(() => {
    if (familyId && !dataLoading) void askFor(familyId, basis);
  }, [familyId, dataLoading, basis, day]);

  // Each refresh tries again, also when it brought nothing new.
  const retry = useEffectEvent(() => {
    if (familyId && held.familyId === familyId && held.error) void askFor(familyId, basis);
  });
  useEffect(() => retry(), [wealthVersion]);

  const refetch = async () => {
    if (familyId) await askFor(familyId, basis);
  };

  if (!family)
    return { score: null, loading: !app.householdKnown && app.error === null, error: null, refetch };
  if (demo) {
    const { monthly_expense, monthly_income } = family;
    const score = computeHealthScoreLocal(assets, liabilities, monthly_expense, day, monthly_income);
    return { score, loading: false, error: null, refetch };
  }
  const { score, error } = answer.familyId === familyId ? answer : NOTHING;
  return {
    score,
    loading: !score && !error,
    error: error && errorText(error, 'errors.loadFailed'),
    refetch,
  };
}
