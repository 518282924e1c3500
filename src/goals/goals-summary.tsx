import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { useSizeOfAll } from '@/ui/fit-scale';
import { FitText } from '@/ui/fit-text';
import { useLargeText } from '@/ui/large-text';
import { ProgressBar } from '@/ui/progress-bar';
import { useChartWidth } from '@/ui/responsive';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import type { GoalRow } from './goal-progress';

/** All goals together. */
export function GoalsSummary({ rows }: { rows: readonly GoalRow[] }) {
  const t = useText();
  const { money } = useApp();
  const large = useLargeText();
  // What is kept for a goal whose target nobody knows yet would fill the bar of the others.
  const known = rows.filter(({ result }) => result.progress !== null);
  const saved = (known.length > 0 ? known : rows).reduce((sum, { result }) => sum + result.goalValue, 0);
  const target = known.reduce((sum, row) => sum + row.target, 0);
  const wanted = known.length > 0 ? money(target) : '—';
  const room = useChartWidth(4 * spacing.md);
  const size = useSizeOfAll([money(saved), wanted], large ? room : room / 2 - spacing.md, font.body);
  const judged = rows.filter(({ result }) => result.status !== null && result.status !== 'retired');
  const onTrack = judged.filter(({ result }) => result.status !== 'behind').length;
  return (
    <Card style={styles.card}>
      <View style={[styles.cells, large && styles.stacked]}>
        <View style={!large && styles.cell}>
          <Text style={text.muted}>{t('goals.sumSaved')}</Text>
          <FitText style={[styles.figure, styles.saved, { fontSize: size }]}>{money(saved)}</FitText>
        </View>
        {!large && <View style={styles.divider} />}
        <View style={!large && styles.cell}>
          <Text style={text.muted}>{t('goals.sumTarget')}</Text>
          <FitText style={[styles.figure, { fontSize: size }]}>{wanted}</FitText>
        </View>
      </View>
      <ProgressBar percent={target > 0 ? Math.min(100, (saved / target) * 100) : 0} height={6} />
      {judged.length > 0 && (
        <Text style={text.muted}>{t('goals.sumOnTrack', { onTrack, total: judged.length })}</Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  cells: { flexDirection: 'row', gap: spacing.md },
  stacked: { flexDirection: 'column' },
  // Labels of one and of two lines keep their figures on one line.
  cell: { flex: 1, minWidth: 0, justifyContent: 'space-between', gap: spacing.xs },
  divider: { width: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  figure: { ...text.title, lineHeight: 28 },
  saved: { fontFamily: fontFamily.extrabold },
});
