import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { type DateSpan, payCycleOf } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { cycleShare } from '@/spending/buckets';
import { type BudgetProgressRow, isOver, spentByOthers } from '@/spending/budgets';
import { useHf } from '@/spending/hf-provider';
import { useBudgetLabel } from '@/spending/labels';
import { HF_COLORS } from '@/spending/look-tables';
import { budgetLook } from '@/spending/looks';
import { useComingNote } from '@/spending-ui/coming-note';
import { Card } from '@/ui/card';
import { BarColumns } from '@/ui/charts/bar-columns';
import { FitText } from '@/ui/fit-text';
import { BasicRow } from '@/ui/list-card';
import { useSplitChartWidth } from '@/ui/responsive';
import { colors, spacing, text } from '@/ui/theme';

import {
  type BudgetBooks,
  type BudgetGroup,
  comingIn,
  incomeIn,
  progressIn,
  type Usage,
  usageOf,
} from './budget-progress';
import { useCycleColumn } from './use-cycle-column';

type BudgetHeroProps = {
  group: BudgetGroup;
  /** Over the figures, when they are not simply those of everything. */
  scope?: string;
  progress: readonly BudgetProgressRow[];
  books: BudgetBooks;
  period: DateSpan;
  /** The columns of the chart. */
  cycles: readonly DateSpan[];
  onCycle: (start: string) => void;
};

/** The limit of the first scope and how much of it is used; nothing without a limit. */
export function BudgetHero({ group, scope, progress, books, period, cycles, onCycle }: BudgetHeroProps) {
  const t = useText();
  const { money } = useApp();
  const formatSpan = useSpanFormat();
  const { numUpTo } = useNumberFormat();
  const { walletById } = useHf();
  const coming = comingIn(group, books);
  const comingNote = useComingNote(coming, new Set(coming.map((row) => row.wallet_id)), period);
  const usage = usageOf(progress, books.parentOf);
  const { cap, used } = usage;
  if (cap <= 0) return null;

  const cycle = payCycleOf(period.start, books.payday);
  const oneCycle = cycle.start === period.start && cycle.end === period.end;
  const byOthers = spentByOthers(books.rows, group.budgets, period, books);
  const income = incomeIn(period, group.wallet, books, walletById);
  const usedOf = t('flow.budget.usedOf', { used: money(used), cap: money(cap) });
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        {scope !== undefined && <Text style={text.muted}>{scope}</Text>}
        <View style={styles.capLine}>
          <View style={styles.capBox}>
            <FitText style={text.figure}>{money(cap)}</FitText>
          </View>
          <Text style={text.fine}>{formatSpan(period)}</Text>
        </View>
      </View>
      <View style={styles.usage}>
        <UsageBar usage={usage} />
        <Text style={[text.muted, isOver(used, cap) && styles.over]}>{usedOf}</Text>
        {byOthers > 0 && (
          <Text style={text.fine}>{t('flow.budget.byOthers', { amount: money(byOthers) })}</Text>
        )}
        {comingNote && <Text style={text.fine}>{comingNote}</Text>}
        {!oneCycle && (
          <Text style={text.fine}>
            {t('flow.budget.scaledNote', { n: numUpTo(cycleShare(period, books.payday), 1) })}
          </Text>
        )}
      </View>
      <CycleColumns group={group} books={books} period={period} cycles={cycles} onCycle={onCycle} />
      {income > 0 && (
        <View style={styles.rows}>
          <BasicRow
            label={t(oneCycle ? 'flow.budget.income' : 'flow.budget.incomeRange')}
            value={money(income)}
          />
          <BasicRow label={t('flow.budget.budget')} value={money(cap)} />
        </View>
      )}
    </Card>
  );
}

/** What was spent, by budget, and what is left. */
function UsageBar({ usage: { cap, used, parts } }: { usage: Usage }) {
  const { firstCat } = useBudgetLabel();
  const named = parts.reduce((sum, { spent }) => sum + spent, 0);
  const segments = [
    ...parts.map(({ budget, spent }) => ({
      key: budget.id,
      value: spent,
      color: HF_COLORS[budgetLook(budget, firstCat(budget)).color].fg,
    })),
    { key: 'rest', value: used - named, color: colors.forest },
    { key: 'left', value: cap - used, color: colors.neutral },
  ].filter(({ value }) => value > 0);
  return (
    <View aria-hidden style={styles.bar}>
      {segments.map(({ key, value, color }) => (
        <View key={key} style={{ flexGrow: value, flexBasis: 0, minWidth: 4, backgroundColor: color }} />
      ))}
    </View>
  );
}

function CycleColumns({
  group,
  books,
  period,
  cycles,
  onCycle,
}: Pick<BudgetHeroProps, 'group' | 'books' | 'period' | 'cycles' | 'onCycle'>) {
  const t = useText();
  const { money, moneyShort } = useApp();
  const columnOf = useCycleColumn();
  const width = useSplitChartWidth(4 * spacing.md + 2);
  const usages = new Map(
    cycles.map((cycle) => [cycle.start, usageOf(progressIn(cycle, group.budgets, books), books.parentOf)]),
  );
  const usageIn = (start: string) => usages.get(start) ?? { cap: 0, used: 0 };
  const shown = cycles.findIndex(({ start, end }) => start === period.start && end === period.end);
  return (
    <BarColumns
      cols={cycles.map((cycle) => {
        const { cap, used } = usageIn(cycle.start);
        return columnOf(cycle, used, cap);
      })}
      width={width}
      height={170}
      formatAxis={moneyShort}
      format={money}
      hatchFocus
      focus={shown < 0 ? cycles.length - 1 : shown}
      onFocus={(index) => {
        const cycle = cycles[index];
        if (cycle) onCycle(cycle.start);
      }}
      focusLines={({ key }) => {
        const { cap, used } = usageIn(key);
        return [
          { label: t('flow.budget.statSpent'), value: money(used) },
          { label: t('flow.budget.statCap'), value: money(cap) },
        ];
      }}
    />
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  head: { gap: 4 },
  // Beside a long amount there is no room for the dates.
  capLine: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: spacing.md,
  },
  capBox: { maxWidth: '100%' },
  usage: { gap: spacing.sm },
  bar: { flexDirection: 'row', gap: 3, height: 12, overflow: 'hidden', borderRadius: 6 },
  over: { color: colors.danger },
  rows: { gap: spacing.sm },
});
