/*
 * Shows what became of the income of a period: a chart and a list of parts on one side, insights
 * and the investments on the other. The rows go through investFigures once, and the chart, the
 * parts, the insights and the records all read that one result, so their sums agree. useShortfall
 * then splits shorter or earlier spans in the same way to tell real overspending from a month that
 * has only begun. Its two answers go separate ways: isOver to the insights, isEarly to the note
 * below the parts.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { DateSpan } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useToday } from '@/core/present-day';
import { roundedShares } from '@/core/shares';
import { useText } from '@/i18n/text';
import { useLedgerLock } from '@/ledger/ledger-lock';
import type { AssetLinks } from '@/spending/asset-links';
import { columnBuckets } from '@/spending/buckets';
import { useHf } from '@/spending/hf-provider';
import { incomeSplit, type SplitAsked } from '@/spending/income-split';
import { useOwnSince } from '@/spending/known-since';
import { endedPart, monthStartIn, type PeriodRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { Card } from '@/ui/card';
import { BarColumns } from '@/ui/charts/bar-columns';
import { FitText } from '@/ui/fit-text';
import { useLargeText, useRoomForWords } from '@/ui/large-text';
import { useSplitChartWidth } from '@/ui/responsive';
import { Split } from '@/ui/split';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { BesidesIncome } from '../besides-income';
import { DayGroups } from '../day-groups';
import { type InsightItem, Insights } from '../insights-box';
import { useReportColumns } from '../reports/report-columns';
import { useSplitAsked } from '../split-asked';
import { type InvestFigures, investFigures } from './invest-figures';
import { isOverspending, livesOnIncome, withReceived } from './overspending';

type InvestTabProps = { rows: readonly Txn[]; range: PeriodRange; links: AssetLinks };

/** Where the money went that came in. */
export function InvestTab({ rows, range, links }: InvestTabProps) {
  const t = useText();
  const formatSpan = useSpanFormat();
  const { money, moneyShort } = useApp();
  const { payday } = useHf();
  const width = useSplitChartWidth(4 * spacing.md + 2);
  // The buckets follow the payday, so a column can stand for a month that starts on it and not on
  // the 1st.
  const chart = columnBuckets(range, monthStartIn(range, payday));
  // Columns and figures must come from the same chart: figures.columns has one place for each of
  // chart.buckets, and the bars below look their values up by that place.
  const columns = useReportColumns(chart);
  // The split depends on the links between entries and assets, so the figures can change once
  // links.data has arrived.
  const asked = useSplitAsked(links.data);
  const figures = investFigures(rows, { ...asked, range, buckets: chart.buckets });
  const { income, spend, records } = figures;
  const { isOver, isEarly } = useShortfall(figures, rows, { ...asked, range });
  const insights = useInvestInsights(figures, isOver);
  // The chart is also drawn when only an investment was made and income and spending are both 0.
  // Investments go up and spending goes down; the income itself has no bar and stands as the
  // figure above.
  return (
    <Split
      left={
        <Card style={styles.card}>
          <View>
            <Text style={text.fine}>{formatSpan(range)}</Text>
            <Text style={text.muted}>{t('flow.invest.incomeRange')}</Text>
            <FitText style={text.figure}>{money(income)}</FitText>
          </View>
          {income + spend > 0 || records.length > 0 ? (
            <BarColumns
              {...columns((place) => ({
                up: [
                  {
                    key: 'invest',
                    value: figures.columns[place]?.invest ?? 0,
                    color: colors.positive,
                    label: t('flow.invest.investLabel'),
                  },
                ],
                down: [
                  {
                    key: 'spend',
                    value: figures.columns[place]?.spend ?? 0,
                    color: colors.danger,
                    label: t('flow.overview.spent'),
                  },
                ],
              }))}
              width={width}
              height={170}
              formatAxis={moneyShort}
              format={money}
            />
          ) : (
            <Text style={text.muted}>{t('flow.overview.noData')}</Text>
          )}
          <Parts figures={figures} isEarly={isEarly} />
        </Card>
      }
      right={
        <View style={styles.column}>
          <Insights items={insights} />
          <Records figures={figures} links={links} />
        </View>
      }
    />
  );
}

/** What the months that are over say of a period in which more went out than came in. */
function useShortfall(figures: InvestFigures, rows: readonly Txn[], asked: SplitAsked) {
  const { scope, payday, txnWindow } = useHf();
  const today = useToday();
  // Months that began before this day are left out as proof, since their entries may be
  // incomplete.
  const since = useOwnSince(scope);
  const { range } = asked;
  // Splits any span with the same settings as the whole period. isOverspending also looks back
  // over up to a year before the range, and rows may not reach that far, so such spans take the
  // rows of txnWindow. As long as that window is absent, rows has to do.
  const splitOf = (span: DateSpan) =>
    incomeSplit(span.start < range.start ? (txnWindow?.rows ?? rows) : rows, { ...asked, range: span });
  // What others transferred is added for the period and for each span alike. With an income of 10,
  // 25 received and 28 spent, the household has 35 to live on and is not overspending.
  const isOver = isOverspending(withReceived(figures), { range, payday, today, since }, (span) =>
    withReceived(splitOf(span)),
  );
  // Rent and savings leave at once, while the month's salary is still to come.
  const ended = figures.left < 0 ? endedPart(range, today, payday) : null;
  // Null when nothing is short or no part of the range is over, and then there is nothing to
  // explain.
  const before = ended && splitOf(ended);
  // An income of 30 with 18 spent and 10 invested leaves 2 at the end of February; rent of 8 on 1
  // March makes the period -6, and the note shows. Without an income before, the running month
  // cannot be called the cause.
  const isEarly = before !== null && before.income > 0 && before.left >= 0;
  return { isOver, isEarly };
}

type PartsProps = {
  figures: InvestFigures;
  /** Only with the running month more went out than came in. */
  isEarly: boolean;
};

/**
 * Lists the parts of the income with their amounts and shares, then the notes that explain a
 * shortfall.
 */
function Parts({ figures, isEarly }: PartsProps) {
  const t = useText();
  const large = useLargeText();
  const room = useRoomForWords();
  const { money } = useApp();
  // Each key is also the name of a sum in the figures, which is why the list is const:
  // figures[key] is checked by its type. The order here is the order on the screen. Parts with
  // always set stay visible at 0, the others appear only above 0.
  const parts = [
    { key: 'spend', label: t('flow.overview.spent'), color: colors.danger, always: true },
    { key: 'invest', label: t('flow.invest.investLabel'), color: colors.positive, always: true },
    { key: 'fund', label: t('flow.invest.fundLabel'), color: colors.forest, always: false },
    { key: 'otherOut', label: t('flow.invest.otherOutLabel'), color: colors.slate, always: false },
    { key: 'moved', label: t('flow.invest.transferLabel'), color: colors.tertiary, always: false },
    { key: 'left', label: t('flow.invest.left'), color: colors.border, always: true },
  ] as const;
  const shown = parts.filter(({ key, always }) => always || figures[key] > 0);
  // The shares are worked out for the shown parts alone and in their order, as they are read by
  // place below. A shortfall counts as 0: with 110 spent, 20 invested and -30 left, they come from
  // 110, 20 and 0.
  const shares = roundedShares(shown.map(({ key }) => Math.max(0, figures[key])));
  return (
    <View style={styles.split}>
      {shown.map(({ key, label, color }, place) => {
        // The amount keeps its sign, unlike the shares: what is left can be below 0, and then it
        // turns red and has no percentage.
        const value = figures[key];
        return (
          <View key={key} style={[styles.part, large && styles.wrapped]}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <Text style={[text.muted, styles.label, large && room]}>
              {dotted(label, figures.income > 0 && value > 0 && `${shares[place] ?? 0}%`)}
            </Text>
            <View style={[styles.figure, large && styles.below]}>
              <FitText style={[styles.value, value < 0 && styles.negative]}>{money(value)}</FitText>
            </View>
          </View>
        );
      })}
      {isEarly && <Text style={text.fine}>{t('flow.invest.earlyNote')}</Text>}
      {figures.income > 0 && figures.left < 0 && <Text style={text.fine}>{t('flow.invest.shareNote')}</Text>}
      <BesidesIncome split={figures} />
    </View>
  );
}

/**
 * Builds the insights in the order of display; one that does not apply is false and stays in the
 * list, so Insights has to skip it.
 */
function useInvestInsights(figures: InvestFigures, isOver: boolean): (InsightItem | false)[] {
  const { income, invest, fund, otherOut, over, records } = figures;
  const t = useText();
  const { money, session, canWrite } = useApp();
  const { walletById } = useHf();
  // An investment whose day is locked is not counted as unlinked, because the user could not add
  // the asset to it any more.
  const { isLocked } = useLedgerLock();
  // Both the entry and its wallet must belong to this user. One's own entry in another person's
  // wallet is not counted.
  const me = session?.user.id;
  // Only who may write in the wealth ledger can link an entry, and only in a wallet of their own and in open books.
  const unlinked = records.filter(
    ({ owner_id: owner, asset_cashflow_id: link, wallet_id: wallet, occurred_on: date }) =>
      canWrite && owner === me && !link && walletById.get(wallet)?.owner_id === me && !isLocked(date),
  ).length;
  // The rate and the hint use the income without transfers received, as the percentage does.
  // livesOnIncome also asks for an income above 0, so the division cannot be by 0. An income of
  // 100 with 60 spent and 20 invested gives over -20 and a rate of 20%.
  return [
    // Where both took more than came in, older savings paid for a part, and nobody knows which.
    livesOnIncome(figures) &&
      invest > 0 &&
      over <= 0 && {
        key: 'rate',
        icon: 'rate',
        title: t('flow.invest.insRateT'),
        body: t('flow.invest.insRate', { pct: Math.round((invest / income) * 100) }),
      },
    // Whoever pays off debt does better with that than by investing a little.
    livesOnIncome(figures) &&
      records.length === 0 &&
      fund === 0 &&
      otherOut === 0 && {
        key: 'none',
        icon: 'none',
        title: t('flow.invest.insNoneT'),
        body: t('flow.invest.insNone'),
      },
    isOver && {
      key: 'over',
      icon: 'warn',
      title: t('flow.invest.insOverT'),
      body: t('flow.invest.insOver', { amount: money(over) }),
    },
    unlinked > 0 && {
      key: 'unlinked',
      icon: 'link',
      title: t('flow.invest.insUnlinkedT'),
      body: t('flow.invest.insUnlinked', { count: unlinked }),
    },
  ];
}

/** The investments with the assets that they went into. */
function Records({ figures, links }: { figures: InvestFigures; links: AssetLinks }) {
  const t = useText();
  const { assets, money } = useApp();
  const { records, uncounted } = figures;

  // An entry without a link needs no links to be loaded and is named at once. One with a link
  // shows an ellipsis while they load and a dash if they failed, so that it is not mistaken for an
  // unlinked one.
  function assetOf({ asset_cashflow_id: cashflow }: Txn): string {
    if (cashflow && !links.data) return links.error ? '—' : '…';
    // Goes from the cashflow to the id of its asset and from there to the name. If either step
    // finds nothing, the entry reads as having no asset.
    const asset = cashflow && links.data?.get(cashflow);
    return assets.find(({ id }) => id === asset)?.name ?? t('flow.invest.noAsset');
  }

  // The line below an investment. It tells which part of the amount is missing from the sums
  // above, so that the list and the totals can be reconciled.
  function subOf(txn: Txn): string {
    const { renewed, returned } = uncounted(txn);
    return dotted(
      assetOf(txn),
      renewed > 0 && t('flow.invest.renewed', { amount: money(renewed) }),
      returned > 0 && t('flow.invest.returned', { amount: money(returned) }),
    );
  }

  // The records arrive sorted from investFigures and are not sorted again here.
  return (
    <View style={styles.records}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('flow.invest.where')}
      </Text>
      {records.length === 0 ? (
        <Text style={text.muted}>{t('flow.invest.whereEmpty')}</Text>
      ) : (
        <DayGroups rows={records} neutral subOf={subOf} />
      )}
    </View>
  );
}

/**
 * With large text, wrapped and below are laid over part and figure: the amount may then take a
 * line of its own at full width, and the automatic margin keeps it on the right.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.md },
  split: {
    gap: 12,
    paddingTop: spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
  },
  part: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  dot: { width: 10, height: 10, borderRadius: 5 },
  label: { flex: 1 },
  figure: { flexShrink: 1, maxWidth: '50%' },
  wrapped: { flexWrap: 'wrap' },
  below: { maxWidth: '100%', marginLeft: 'auto' },
  value: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  negative: { color: colors.danger },
  column: { gap: spacing.lg },
  records: { gap: spacing.md },
});
