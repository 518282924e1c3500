/*
 * Lists the archived goals under a heading that folds, and lets whoever may write reopen them. The
 * goals come from the app state, and reopening goes back through it, so no copy of the list is
 * kept here. Whether the list is open is local state and starts as closed with each new mount.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import type { Goal } from '@/core/records';
import { useText } from '@/i18n/text';
import { FoldHead } from '@/ui/fold-head';
import { Icon } from '@/ui/icon';
import { TextLink } from '@/ui/text-link';
import { colors, radius, spacing, text } from '@/ui/theme';

import { goalNameOf } from './goal-name';
import { useGoalWrite } from './goal-write';

/** Goals that were put away, closed at first. */
export function ArchivedGoals() {
  const t = useText();
  const { archivedGoals } = useApp();
  const [open, setOpen] = useState(false);
  // The hooks stand above this return because React needs them called in the same order on every
  // render, also once the last goal has been reopened.
  if (archivedGoals.length === 0) return null;
  return (
    <View>
      <FoldHead
        title={t('goals.archivedSection', { count: archivedGoals.length })}
        open={open}
        onToggle={() => setOpen(!open)}
      />
      {open && archivedGoals.map((goal) => <ArchivedGoal key={goal.id} goal={goal} />)}
    </View>
  );
}

function ArchivedGoal({ goal }: { goal: Goal }) {
  const t = useText();
  const dateText = useDateFormat();
  const { canWrite, setGoalArchived } = useApp();
  const { busy, write } = useGoalWrite();
  // Handed over as a function, so that the change starts inside write and not while its arguments
  // are put together.
  const reopen = () => write(() => setGoalArchived(goal.id, false), { done: t('goals.reopened') });

  return (
    <View style={styles.row}>
      <View style={styles.circle}>
        <Icon name="Archive" size={20} color={colors.slate} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={text.title}>
          {goalNameOf(t, goal)}
        </Text>
        {goal.archived_at && (
          <Text style={text.fine}>{t('goals.archivedOn', { date: dateText(goal.archived_at) })}</Text>
        )}
      </View>
      {canWrite && <TextLink title={t('goals.reopen')} disabled={busy} onPress={() => void reopen()} />}
    </View>
  );
}

/**
 * The texts take the room between the circle and the link, and minWidth 0 lets them get narrower
 * than a long name.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: 12 },
  circle: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: colors.neutral,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
