import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { wholePercentOf } from '@/core/shares';
import { useText } from '@/i18n/text';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useDetailChartWidth } from '@/ui/responsive';
import { chart, colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { type GoalRow, goalScenarios, goalTrajectory, needsExpense } from '../goal-progress';
import { GoalSection, Note } from './goal-section';

/** How the goal may grow up to its date. */
export function ProgressTab({ row }: { row: GoalRow }) {
  const t = useText();
  // Without a target there is no way to it.
  if (row.result.status === null)
    return <Note>{t(needsExpense(row.goal) ? 'goals.ef.needExpense' : 'goals.rt.sim.needPlan')}</Note>;
  return (
    <>
      {row.plan.monthsToTarget > 0 && <Trajectory row={row} />}
      <Milestones row={row} />
    </>
  );
}

function Trajectory({ row: { goal, target, plan } }: { row: GoalRow }) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  const width = useDetailChartWidth(64, 'right');
  // A near date has fewer months than the line has points; each shows once.
  const points = goalTrajectory(plan, { points: Math.min(13, plan.monthsToTarget + 1) });
  const { pessimistic, optimistic } = goalScenarios(plan);
  return (
    <GoalSection icon="ChartLineUp" label={t('goals.projectionLabel')} title={t('goals.projectionTitle')}>
      <View style={styles.legend}>
        <LegendDot color={chart.netWorth} label={t('goals.legendProjected')} />
        <LegendDot color={colors.tertiary} label={t('goals.legendTarget')} dashed />
      </View>
      <InteractiveTrendChart
        series={[
          {
            label: t('goals.legendProjected'),
            color: chart.netWorth,
            values: points.map(({ projected }) => projected),
          },
          {
            label: t('goals.legendTarget'),
            color: colors.tertiary,
            values: points.map(() => target),
            dashed: true,
            opacity: 0.7,
          },
        ]}
        dates={points.map(({ date }) => date)}
        width={width}
        height={150}
        format={money}
        dateFormat={dateText}
        cursorColor={colors.grey400}
      />
      <Note>
        {t('goals.scenarioRange', {
          low: money(pessimistic.projectedValue),
          high: money(optimistic.projectedValue),
        })}
      </Note>
      <Note>{t(goal.type === 'Retirement' ? 'goals.scenarioNoteRt' : 'goals.scenarioNote')}</Note>
    </GoalSection>
  );
}

function LegendDot({ color, label, dashed = false }: { color: string; label: string; dashed?: boolean }) {
  return (
    <View style={styles.legendItem}>
      <View style={[styles.line, { backgroundColor: color }, dashed && styles.dashed]} />
      <Text style={text.fine}>{label}</Text>
    </View>
  );
}

const MILESTONES = [25, 50, 75, 100];

function Milestones({ row: { target, result } }: { row: GoalRow }) {
  const t = useText();
  const { money } = useApp();
  const done = wholePercentOf(result.progress ?? 0);
  return (
    <GoalSection icon="Flag" label={t('goals.milestoneLabel')} title={t('goals.milestoneTitle')}>
      {MILESTONES.map((percent) => {
        const reached = done >= percent;
        return (
          <View key={percent} style={styles.milestone}>
            <View style={[styles.dot, reached && styles.filled]}>
              {reached && <Icon name="Check" weight="bold" size={12} color={colors.white} />}
            </View>
            <Text style={[styles.percent, !reached && styles.pending]}>{percent}%</Text>
            <View style={styles.amount}>
              <FitText minimumFontScale={0.75} style={styles.figure}>
                {money((target * percent) / 100)}
              </FitText>
            </View>
            <Text style={[text.fine, reached && styles.reached]}>
              {t(reached ? 'goals.msReached' : 'goals.msPending')}
            </Text>
          </View>
        );
      })}
    </GoalSection>
  );
}

const DOT = 20;

const styles = StyleSheet.create({
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.md, rowGap: spacing.xs },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  line: { width: 16, height: 3, borderRadius: 2 },
  dashed: { opacity: 0.5 },
  milestone: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 32 },
  dot: {
    width: DOT,
    height: DOT,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: colors.grey400,
    borderRadius: DOT / 2,
  },
  filled: { borderColor: colors.forest, backgroundColor: colors.forest },
  percent: {
    ...text.num,
    width: 48,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
  },
  pending: { color: colors.tertiary },
  amount: { flex: 1, minWidth: 0 },
  figure: { ...text.num, fontSize: font.small, fontFamily: fontFamily.medium, color: colors.ink },
  reached: { color: colors.positive },
});
