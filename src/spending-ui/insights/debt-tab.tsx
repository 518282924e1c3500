/*
 * Draws the debt side of the spending insights: a hero with the total owed and the period's
 * repayments and borrowing, then explanations and a card for each open debt. Two sources meet
 * here. Ledger rows go through debtMoves into columns and sums, while balances and terms come from
 * the live liabilities, so the total owed does not follow the range. DebtTab works out buckets,
 * moves and open debts once and hands them down, which keeps the chart's columns and dates in
 * step. What is still lent is read separately, as it covers all time.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat, useSpanFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { sumOf } from '@/core/money-sums';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { Liability } from '@/core/records';
import { upcomingDebtDues } from '@/debts/due-dates';
import { isOwed, paidPercentOf } from '@/debts/payments';
import { monthsRemaining } from '@/debts/terms';
import { useText } from '@/i18n/text';
import { DebtThumb } from '@/ledger/thumbs';
import { columnBuckets, cumulative } from '@/spending/buckets';
import { cardSummary } from '@/spending/cards';
import { fetchCategoryTotals } from '@/spending/category-requests';
import { useHf } from '@/spending/hf-provider';
import { monthStartIn, type PeriodRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { useLoanIds } from '@/spending/system-categories';
import type { LoanIds } from '@/spending/totals';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { FitText } from '@/ui/fit-text';
import { ListCard } from '@/ui/list-card';
import { Split } from '@/ui/split';
import { colors, font, fontFamily, netWorthHero, onForest, radius, spacing, text } from '@/ui/theme';

import { HeroLegend, useHeroChartWidth } from '../flow-hero';
import { type InsightItem, Insights } from '../insights-box';
import { debtMoves } from './debt-moves';

/**
 * `rows` may hold entries of other people or from outside the range, since debtMoves leaves both
 * out.
 */
type DebtTabProps = { rows: readonly Txn[]; range: PeriodRange };

/** What the household owes, and what the person repaid, borrowed and lent. */
export function DebtTab({ rows, range }: DebtTabProps) {
  const t = useText();
  const { money, liveLiabilities, session } = useApp();
  const me = session?.user.id ?? '';
  const loans = useLoanIds();
  const { payday, wallets, archivedWallets } = useHf();
  // Archived wallets are included so that transfers to a card that has since been archived still
  // count as card payments.
  const cards = [...wallets, ...archivedWallets].filter(({ kind }) => kind === 'credit_card');
  const cardIds = new Set(cards.map(({ id }) => id));
  // The same buckets give debtMoves its columns and the chart its dates. Splitting the range
  // differently for one of them would put sums under the wrong dates.
  const { buckets } = columnBuckets(range, monthStartIn(range, payday));
  const moves = debtMoves(rows, { me, loans, cardIds, buckets });
  const lent = useLent(me, loans);
  // `filter` returns a new array, so sorting in place does not reorder the list held in the app
  // state. The largest balance comes first.
  const open = liveLiabilities.filter(isOwed).sort((a, b) => b.current_balance - a.current_balance);
  // Asked of all live liabilities and not of `open`, because a card that is paid off may still
  // have received transfers in the range.
  const hasCard = liveLiabilities.some(
    ({ category, status }) => category === 'CreditCard' && status === 'Active',
  );

  // A sum of 0 turns its entry into `false`, which Insights drops. Within the first body, interest
  // above 0 picks the wording that names it: 310 repaid with 210 of interest reads as 310 paid,
  // 210 of it interest. The sentence on cards is added behind that, and `filter(Boolean)` keeps a
  // `false` out of the joined text when there were no card payments.
  const items: (InsightItem | false)[] = [
    moves.repaid > 0 && {
      key: 'repaid',
      icon: 'repaid',
      title: t('flow.debt.insRepaidT'),
      body: [
        t(moves.interest > 0 ? 'flow.debt.insRepaidInterest' : 'flow.debt.insRepaid', {
          amount: money(moves.repaid),
          interest: money(moves.interest),
        }),
        moves.toCards > 0 && t('flow.debt.insCards', { amount: money(moves.toCards) }),
      ]
        .filter(Boolean)
        .join(' '),
    },
    lent > 0 && {
      key: 'lent',
      icon: 'lent',
      title: t('flow.debt.insLentT'),
      body: t('flow.debt.insLent', { amount: money(lent) }),
    },
  ];
  return (
    <Split
      left={
        <OwedHero
          open={open}
          range={range}
          moves={moves}
          hasCard={hasCard}
          dates={buckets.map(({ end }) => end)}
        />
      }
      right={
        <View style={styles.column}>
          <Insights items={items} />
          {open.length === 0 && <Text style={text.muted}>{t('flow.debt.noDebts')}</Text>}
          {open.map((debt) => (
            <DebtCard key={debt.id} debt={debt} />
          ))}
        </View>
      }
    />
  );
}

/** What the person lent over all time and has not got back yet; 0 until that is known. */
function useLent(me: string, { lent, collected }: LoanIds): number {
  const { txnWindow } = useHf();
  // Sorted because the ids become part of the key of the read: the same categories give the same
  // key in whatever order the sets list them. Spreading makes a new array, so the sets stay as
  // they are.
  const ids = [...lent, ...collected].sort();
  const { data: totals } = useRead(
    me && ids.length > 0 ? `totals of ${ids.join()}` : null,
    () => fetchCategoryTotals(me, ids),
    undefined,
    txnWindow,
  );
  // With 0 the caller leaves the item out, so nothing is claimed about lending before the totals
  // are there.
  if (!totals) return 0;
  const totalOf = (of: ReadonlySet<string>) => sumOf([...of], (id) => totals.get(id) ?? 0);
  // Friends may have paid back more than was lent. With 80 lent and 100 collected this gives 0 and
  // not -20. A category without a total counts as 0.
  return Math.max(0, totalOf(lent) - totalOf(collected));
}

type OwedHeroProps = {
  open: readonly Liability[];
  range: PeriodRange;
  /**
   * Taken from the function itself, so a change to what debtMoves returns shows up here as a type
   * error.
   */
  moves: ReturnType<typeof debtMoves>;
  /** Cards are paid by transfers, which the chart leaves out. */
  hasCard: boolean;
  /**
   * One for each entry of `moves.columns`, in the same order. It is the last day of the bucket, up
   * to which the running sum at that point counts.
   */
  dates: readonly string[];
};

function OwedHero({ open, range, moves, hasCard, dates }: OwedHeroProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const formatSpan = useSpanFormat();
  const { money } = useApp();
  const width = useHeroChartWidth();
  // `find` takes the first entry that is not overdue, so the result rests on the order of `dues`.
  // On 31 December, a loan that ended in June is passed over for one due on 15 January. If nothing
  // lies ahead, the first entry is used, and without dues `next` is undefined.
  const dues = upcomingDebtDues(open, useToday());
  // One whose term has ended must not hide the payment that is due next.
  const next = dues.find(({ days }) => days >= 0) ?? dues[0];
  // Negative days mean that the term is over, so a label replaces a date in the past. An undefined
  // `next` stays undefined here and becomes the dash in `stats`.
  const nextDue = next && (next.days < 0 ? t('liabilityDetail.due') : formatDate(next.due));
  // The columns hold what happened in each bucket, and the lines show the running total:
  // repayments of 40, 0 and 10 are drawn as 40, 40 and 50. The legend takes its entries from the
  // same array, so labels and colours match the lines.
  const series = [
    {
      key: 'repaid',
      label: t('flow.debt.lineRepaid'),
      color: colors.brightGreen,
      values: cumulative(moves.columns.map(({ repaid }) => repaid)),
    },
    {
      key: 'borrowed',
      label: t('flow.debt.lineBorrowed'),
      color: onForest.danger,
      values: cumulative(moves.columns.map(({ borrowed }) => borrowed)),
    },
  ];
  const stats = [
    { label: t('flow.debt.statCount'), value: String(open.length) },
    { label: t('flow.debt.statNextDue'), value: nextDue ?? '—' },
  ];
  // Below the total there are three cases. A repayment or borrowing in some column brings the
  // chart and its legend. Without either, a note says that nothing was logged, unless there is an
  // active card: a payment to it would be a transfer, which the columns do not hold, so the note
  // could be untrue and is left out.
  return (
    <LinearGradient colors={netWorthHero} style={styles.hero}>
      <View>
        <Text style={styles.heroTitle}>{t('flow.debt.owedTitle')}</Text>
        <Text style={styles.heroNote}>{t('flow.debt.owedSub')}</Text>
      </View>
      <View>
        <FitText style={styles.owed}>{money(sumOf(open, (debt) => debt.current_balance))}</FitText>
        <Text style={styles.heroNote}>{formatSpan(range)}</Text>
      </View>
      {moves.columns.some(({ repaid, borrowed }) => repaid + borrowed > 0) ? (
        <>
          <InteractiveTrendChart
            series={series}
            dates={dates}
            width={width}
            height={150}
            format={money}
            dateFormat={formatDate}
            cursorColor="rgba(220,245,200,0.35)"
            axisColor={onForest.faint}
            baseline={0}
          />
          <HeroLegend items={series} />
        </>
      ) : (
        !hasCard && <Text style={styles.heroNote}>{t('flow.debt.noMoves')}</Text>
      )}
      <View style={styles.stats}>
        {stats.map(({ label, value }) => (
          <View key={label} style={styles.stat}>
            <FitText style={styles.statValue}>{value}</FitText>
            <Text style={styles.heroNote}>{label}</Text>
          </View>
        ))}
      </View>
    </LinearGradient>
  );
}

/**
 * One layout serves two kinds of debt. For a credit card the bar shows how much of the limit is
 * used, for other debts how much is paid off. At most one of `card` and `paid` is set, and the
 * stats further down follow from which one it is.
 */
function DebtCard({ debt }: { debt: Liability }) {
  const t = useText();
  const router = useRouter();
  const { money, members } = useApp();
  const { current_balance: balance, original_amount: original } = debt;
  const isCard = debt.category === 'CreditCard';
  // The balance of a liability is positive when money is owed, and cardSummary is given it
  // negated: 300 owed goes in as -300. For a card, `original_amount` is passed as the limit.
  const card = isCard ? cardSummary(-balance, original) : null;
  const paid = isCard ? null : paidPercentOf(debt);
  // Null leaves out the bar altogether, while 0 still draws an empty track.
  const progress = card ? card.usedPct : paid;
  // Null means no stat for the time left. A number above 0 is shown as months, and anything else
  // as an ended term.
  const months = monthsRemaining(debt.start_date, debt.term_months, useToday());
  // A debt without an owner belongs to the household. An owner who is not among the members leaves
  // this undefined.
  const owner = debt.owner_id ? members.find(({ id }) => id === debt.owner_id)?.name : t('dashboard.shared');
  // Limit and available credit appear together or not at all. The original amount and the paid
  // share likewise need both values, and an original amount of 0 hides them too.
  return (
    <ListCard
      thumb={<DebtThumb debt={debt} />}
      title={debt.name}
      sub={dotted(owner, debt.lender?.trim())}
      track={
        progress !== null && (
          <View style={styles.track}>
            <View style={[styles.fill, { width: `${progress}%` }]} />
          </View>
        )
      }
      stats={[
        { label: t('flow.debt.statBalance'), value: money(balance), strong: true },
        ...(card && card.limit !== null && card.available !== null
          ? [
              { label: t('flow.card.limit'), value: money(card.limit) },
              { label: t('flow.card.available'), value: money(card.available) },
            ]
          : []),
        ...(paid !== null && original
          ? [
              { label: t('flow.debt.statOriginal'), value: money(original) },
              { label: t('flow.debt.statPaid'), value: `${paid}%` },
            ]
          : []),
        ...(months === null
          ? []
          : [
              {
                label: t('flow.debt.statMonths'),
                value: months > 0 ? t('flow.debt.monthsValue', { count: months }) : t('liabilityDetail.due'),
              },
            ]),
      ]}
      a11y={`${debt.name}, ${money(balance)}`}
      onPress={() => router.push({ pathname: '/liability/[id]', params: { id: debt.id } })}
    />
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.md },
  hero: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.xl, overflow: 'hidden' },
  heroTitle: { fontSize: font.body, fontFamily: fontFamily.medium, color: onForest.text },
  heroNote: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: onForest.muted },
  owed: { ...text.figure, color: onForest.text },
  stats: { flexDirection: 'row', gap: spacing.sm },
  stat: {
    flex: 1,
    minWidth: 0,
    gap: 2,
    padding: 12,
    borderRadius: radius.md,
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  statValue: { fontSize: font.body, fontFamily: fontFamily.semibold, color: onForest.text },
  track: { height: 8, borderRadius: 4, overflow: 'hidden', backgroundColor: colors.neutral },
  fill: { height: 8, borderRadius: 4, backgroundColor: colors.forest },
});
