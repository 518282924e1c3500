import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Goal, RetirementPlan } from '@/core/records';
import { RecordGate, RightGate } from '@/household/record-gate';
import { type TextKey, useText } from '@/i18n/text';
import { ErrorBanner } from '@/ui/error-banner';
import { spacing } from '@/ui/theme';

type Complete = { goal: Goal; plan: RetirementPlan | null };

type GoalGateProps = {
  id: string | undefined;
  title: TextKey;
  children: (goal: Goal, plan: RetirementPlan | null) => ReactNode;
};

/** In front of the forms of a goal, which open only with all that belongs to it: what is missing would be saved away. */
export function GoalGate({ id, title, children }: GoalGateProps) {
  const t = useText();
  const { goals, goalsKnown, goalsError, retirementPlans, refresh } = useApp();
  const goal = goals.find((candidate) => candidate.id === id);
  const plan = retirementPlans[id ?? ''] ?? null;
  const complete = goalsKnown && (goal?.type !== 'Retirement' || plan !== null);

  // A goal that has just been put away stays on the screen until that closes.
  const [last, setLast] = useState<Complete | null>(null);
  if (goal && complete && (last?.goal !== goal || last.plan !== plan)) setLast({ goal, plan });
  const shown = last?.goal.id === id ? last : null;

  if (shown || complete)
    return (
      <RecordGate title={title} need="write" record={shown?.goal} missing="errors.notFound">
        {(record) => children(record, shown?.plan ?? null)}
      </RecordGate>
    );
  return (
    <RightGate title={title} need="write">
      <View style={styles.page}>
        <ErrorBanner message={goalsError ?? t('errors.loadFailed')} onRetry={() => void refresh()} />
      </View>
    </RightGate>
  );
}

const styles = StyleSheet.create({ page: { padding: spacing.md } });
