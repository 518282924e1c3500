/*
 * Draws a row of upright bars, one for each selected budget, filled by how much of it is used. The
 * rows pass through `useReportRows`, then `budgetProgress` measures the budgets over the cycle and
 * `topBudgets` cuts the list down. `Column` turns each result into a bar, and a line below tells
 * what others spent. The button in the head leads to the budget page.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { PayCycle } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { useBudgetContext } from '@/spending/budget-context';
import {
  type BudgetProgressRow,
  budgetProgress,
  isOver,
  spentByOthers,
  topBudgets,
  usedPercentOf,
} from '@/spending/budgets';
import { useBudgetLabel } from '@/spending/labels';
import { budgetLook } from '@/spending/looks';
import type { Txn } from '@/spending/records';
import { useReportRows } from '@/spending/system-categories';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { cardFrame, colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { HfGlyph } from '../looks/look-glyph';

/**
 * The columns share one row of the card, so a higher number makes each of them narrower.
 */
const BUDGET_BREAKDOWN_TOP = 5;

/**
 * `rows` are the plain entries; the component prepares them for reporting itself. `cycle` bounds
 * the sums and is also the span printed under the title.
 */
type BudgetBreakdownProps = { rows: readonly Txn[]; cycle: PayCycle; today: string };

/** The most used budgets of the present pay cycle; nothing for people without budgets. */
export function BudgetBreakdown({ rows, cycle, today }: BudgetBreakdownProps) {
  const t = useText();
  const router = useRouter();
  const formatSpan = useSpanFormat();
  const { money } = useApp();
  const report = useReportRows(rows);
  const context = useBudgetContext();
  const { me, budgets, excludeFromTotal, parentOf } = context;
  // Has to stay below every hook: with the return further up, the number of hooks would change
  // once the first budget is added, and React would fail.
  if (budgets.length === 0) return null;
  const progress = budgetProgress(report, budgets, cycle, me, today, excludeFromTotal, parentOf);
  // Cut down only after progress is known, since the choice depends on it.
  const shown = topBudgets(progress, BUDGET_BREAKDOWN_TOP);
  // Takes `shown` rather than `progress`, so the amount below the bars speaks of the budgets on
  // display and not of those left out. At zero the line is dropped.
  const byOthers = spentByOthers(report, shown, cycle, context);
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.titles}>
          <Text role="heading" aria-level={2} style={text.h4}>
            {t('flow.budget.breakdown')}
          </Text>
          <Text style={text.fine}>{formatSpan(cycle)}</Text>
        </View>
        <Pressable
          accessibilityRole="link"
          accessibilityLabel={t('flow.budget.breakdownMore')}
          onPress={() => router.navigate('/budget')}
          style={({ pressed }) => [styles.more, pressed && styles.pressed]}
        >
          <Icon name="ArrowUpRight" size={20} color={colors.brightGreen} />
        </Pressable>
      </View>
      <View style={styles.columns}>
        {shown.map((budget) => (
          <Column key={budget.id} budget={budget} />
        ))}
      </View>
      {byOthers > 0 && (
        <Text style={text.fine}>{t('flow.budget.byOthers', { amount: money(byOthers) })}</Text>
      )}
    </View>
  );
}

/**
 * One budget as a bar: its amount on top, the used share in a badge inside the fill, and its glyph
 * below.
 */
function Column({ budget }: { budget: BudgetProgressRow }) {
  const { moneyShort } = useApp();
  const { pct } = useNumberFormat();
  const { name, firstCat } = useBudgetLabel();
  const { ratio, spent, amount } = budget;
  // Decided from the two amounts, not from the rounded share, and it switches both the gradient
  // and the badge.
  const over = isOver(spent, amount);
  // Taken from the ratio itself, so the limit on the fill's height does not touch this text.
  const share = pct(usedPercentOf(ratio), 0);
  // Read out as a single image, with the spent amount that the bar does not print. The fill is
  // held between `LOWEST` and `HEIGHT`: a ratio of 0.5 gives 66, 0.1 would give 13.2 and is raised
  // to 40, and 1.4 stops at 132. Below about 0.3 the bars therefore look alike and only the badge
  // tells them apart.
  return (
    <View
      accessible
      role="img"
      accessibilityLabel={`${name(budget)}: ${share}, ${moneyShort(spent)} / ${moneyShort(amount)}`}
      style={styles.column}
    >
      <FitText style={styles.amount}>{moneyShort(amount)}</FitText>
      <View style={styles.track}>
        <LinearGradient
          colors={over ? OVER : WITHIN}
          style={[styles.fill, { height: Math.max(LOWEST, HEIGHT * Math.min(1, ratio)) }]}
        >
          <View style={[styles.badge, over && styles.overBadge]}>
            <FitText style={[styles.share, over && styles.overShare]}>{share}</FitText>
          </View>
        </LinearGradient>
      </View>
      <HfGlyph look={budgetLook(budget, firstCat(budget))} size={28} />
    </View>
  );
}

/**
 * Both the height of the track and the scale of the fill, so a full budget fills its track
 * exactly.
 */
const HEIGHT = 132;
/** Holds the badge. */
const LOWEST = 40;
/**
 * Runs from top to bottom, the stronger colour first, behind the badge. `as const` makes it a
 * fixed pair instead of an array of any length.
 */
const WITHIN = [colors.brightGreen, colors.mint] as const;
const OVER = [colors.danger, colors.dangerSoft] as const;

/**
 * `flex-end` in the track makes the fill rise from the bottom. The badge is 32 high and the fill
 * adds 4 of padding above and below, which makes the 40 of `LOWEST`; change these together, or the
 * badge no longer fits the shortest fill.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.md,
    padding: spacing.md,
    ...cardFrame,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  titles: { flex: 1, minWidth: 0, gap: 2 },
  more: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.forest,
  },
  pressed: { opacity: 0.6 },
  columns: { flexDirection: 'row', justifyContent: 'space-evenly', gap: spacing.sm },
  column: { flex: 1, minWidth: 0, maxWidth: 64, alignItems: 'center', gap: spacing.sm },
  amount: { fontSize: font.tiny, fontFamily: fontFamily.medium, color: colors.slate },
  track: {
    alignSelf: 'stretch',
    height: HEIGHT,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
  fill: { alignItems: 'center', padding: 4, borderRadius: radius.md },
  badge: {
    minWidth: 32,
    maxWidth: '100%',
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: 16,
    backgroundColor: colors.white,
  },
  overBadge: { backgroundColor: colors.danger },
  share: { fontSize: 12, fontFamily: fontFamily.semibold, color: colors.forest },
  overShare: { color: colors.white },
});
