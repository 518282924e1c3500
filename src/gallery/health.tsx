import { useLocalSearchParams } from 'expo-router';

import HealthScreen from '@/app/health';
import HealthGuide from '@/app/health/guide';
import Ranks from '@/app/health/ranks';
import { AppStandIn } from '@/core/app-stand-in';
import type { AppValue } from '@/core/app-value';
import { computeHealthScoreLocal } from '@/core/health';
import { today } from '@/core/today';
import { makeDemo } from '@/demo/household';
import { HealthShareCard } from '@/overview/health-share-card';
import { ScoreView } from '@/overview/score-view';
import { ToastProvider } from '@/ui/toast';

/**
 * Built once when the module loads, so the cases share the same records and must copy rather than
 * change them.
 */
const { household } = makeDemo(today());
const { family, assets, liabilities, snapshots } = household;

/**
 * Copies the family with some figures replaced; a missing family stays as it is.
 */
const declaring = (figures: Partial<NonNullable<AppValue['family']>>): Partial<AppValue> => ({
  family: family && { ...family, ...figures },
});

/**
 * In `old`, the first four snapshots (index 0 to 3) get scoring version 2 and later ones 3. A name
 * not listed here adds no overrides.
 */
const cases: Record<string, Partial<AppValue>> = {
  demo: {},
  undeclared: declaring({ monthly_expense: null, monthly_income: null }),
  'no-income': declaring({ monthly_income: null }),
  old: {
    ...declaring({ financials_updated_at: '2025-01-15T08:00:00Z' }),
    snapshots: snapshots.map((closing, at) => ({ ...closing, health_scoring_version: at < 4 ? 2 : 3 })),
  },
  none: { assets: [], liabilities: [], ...declaring({ monthly_expense: null, monthly_income: null }) },
  unread: { family: null, householdKnown: false },
  failed: { family: null, householdKnown: false, error: 'Could not load your data.' },
};

const screens = { health: HealthScreen, guide: HealthGuide, ranks: Ranks };

/** `/health?case=old&screen=ranks&role=viewer`; `case=changed` and `case=card` show single pieces. */
export default function Health() {
  // With no parameters this is the demo case on the health screen with write access; only the
  // exact role `viewer` removes it.
  const { case: name = 'demo', screen = 'health', role } = useLocalSearchParams<Record<string, string>>();
  const mayWrite = role !== 'viewer';
  const Screen = screens[screen as keyof typeof screens];
  const score = computeHealthScoreLocal(assets, liabilities, 60e6, today(), 70e6);
  return (
    <AppStandIn key={name} {...household} demo canWrite={mayWrite} canManage={mayWrite} {...cases[name]}>
      <ToastProvider>
        {name === 'card' ? (
          <HealthShareCard
            score={79.5}
            rankIndex={3}
            rankName="Category-13 storm-proof villa by the sea"
            tagline="Whatever storm’s coming, you just smile, and then you smile again at the next one"
          />
        ) : name === 'changed' ? (
          <ScoreView
            overall={score.overall_score ?? 0}
            score={{ ...score, delta: -3.4, previous_as_of: '2025-11-30' }}
          />
        ) : (
          <Screen />
        )}
      </ToastProvider>
    </AppStandIn>
  );
}
