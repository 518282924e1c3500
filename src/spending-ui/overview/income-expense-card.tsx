import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { PeriodRange } from '@/spending/periods';
import type { CategoryKind } from '@/spending/records';
import { useSystemCatIds } from '@/spending/system-categories';
import { realizedRows, totalsFor, transferredIn } from '@/spending/totals';
import { FigureLine } from '@/ui/figure-row';
import { Icon } from '@/ui/icon';
import { Section } from '@/ui/section';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { useComingNote } from '../coming-note';
import { PaydayLink } from '../payday-sheet';
import { incomeExpenseBars } from './income-expense-bars';
import type { Overview } from './use-overview';

const CARET = 16;

export function IncomeExpenseCard({ overview }: { overview: Overview }) {
  const t = useText();
  const { money, signedMoney } = useApp();
  const { range, report, living, inView, summed, investIds, today } = overview;
  const comingNote = useComingNote(living, inView, range);
  const { earned: income, living: expense } = totalsFor(report, inView, range, investIds);
  // What the balance above does not count: savings, or money kept for others.
  const setAside = new Set([...inView].filter((id) => !summed.has(id)));
  const counted = realizedRows(report, today);
  const apart = totalsFor(counted, setAside, range, investIds);
  const transferred = transferredIn(counted, summed, range);
  const { incomeW, expenseW, diff, spentPctOfIncome } = incomeExpenseBars(income, expense);
  const notes = [
    spentPctOfIncome !== null && t('flow.compare.pct', { pct: spentPctOfIncome }),
    (apart.earned > 0 || apart.living > 0) &&
      t('flow.compare.apart', { earned: money(apart.earned), spent: money(apart.living) }),
    transferred !== 0 && t('flow.compare.transferred', { amount: signedMoney(transferred) }),
    comingNote,
  ];
  return (
    <Section title={t('flow.compare.title')}>
      <Bar
        kind="income"
        label={t('flow.compare.income')}
        amount={money(income)}
        width={incomeW}
        color={colors.positive}
        range={range}
      />
      <Bar
        kind="expense"
        label={t('flow.compare.expense')}
        amount={money(expense)}
        width={expenseW}
        color={colors.danger}
        range={range}
      />
      <View style={styles.difference}>
        <FigureLine
          label={t('flow.compare.diff')}
          labelStyle={styles.label}
          figure={signedMoney(diff)}
          figureStyle={[text.title, { color: diff < 0 ? colors.danger : colors.forest }]}
        />
      </View>
      <PaidBefore overview={overview} />
      {notes.map(
        (note) =>
          note && (
            <Text key={note} style={text.fine}>
              {note}
            </Text>
          ),
      )}
    </Section>
  );
}

/** Why there is next to no income: a salary of the 25th counts in the calendar month before, and one that came early in any. */
function PaidBefore({ overview: { range, report, inView } }: { overview: Overview }) {
  const t = useText();
  const { money } = useApp();
  const { payday } = useHf();
  const salaryIds = useSystemCatIds('salary');
  const salaries = report.filter(({ category_id: id }) => salaryIds.has(id ?? ''));
  const paidWithin = (first: number, last: number) =>
    totalsFor(salaries, inView, { start: addDays(range.start, first), end: addDays(range.start, last) })
      .earned;
  const isUnpaid = range.preset === 'cur' && totalsFor(salaries, inView, range).earned === 0;
  const paidBefore = isUnpaid ? paidWithin(-14, -1) : 0;
  if (paidBefore === 0) return null;
  return (
    <>
      <Text style={text.fine}>{t('flow.compare.paidBefore', { amount: money(paidBefore) })}</Text>
      {/* Who is paid every week or two has no such day, and one that is set came early this time. */}
      {payday === 1 && paidWithin(-28, -15) === 0 && (
        <View>
          <Text style={text.fine}>{t('flow.compare.fromPayday')}</Text>
          <PaydayLink />
        </View>
      )}
    </>
  );
}

type BarProps = {
  kind: CategoryKind;
  label: string;
  amount: string;
  width: number;
  color: string;
  range: PeriodRange;
};

function Bar({ kind, label, amount, width, color, range: { start, end, preset } }: BarProps) {
  const router = useRouter();
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={`${label}: ${amount}`}
      onPress={() =>
        router.push({ pathname: '/flow/breakdown', params: { kind, from: start, to: end, preset } })
      }
      style={({ pressed }) => [styles.bar, pressed && styles.pressed]}
    >
      <View style={styles.line}>
        <View style={styles.texts}>
          <FigureLine label={label} labelStyle={styles.label} figure={amount} figureStyle={text.title} />
        </View>
        <Icon name="CaretRight" size={CARET} color={colors.tertiary} />
      </View>
      <View style={styles.track}>
        <View style={[styles.fill, { width: `${width * 100}%`, backgroundColor: color }]} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { gap: spacing.sm },
  pressed: { opacity: 0.6 },
  line: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1, minWidth: 0 },
  label: { fontSize: font.body, fontFamily: fontFamily.regular, color: colors.slate },
  track: { height: 12, overflow: 'hidden', borderRadius: 6, backgroundColor: colors.neutral },
  fill: { height: 12, borderRadius: 6 },
  difference: {
    paddingTop: 12,
    paddingRight: spacing.sm + CARET, // In one column with the amounts above, which lead somewhere.
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
});
