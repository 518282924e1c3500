/*
 * Lays out the dashboard as a single column of cards. `PhoneDashboard` decides which of them
 * appear, by what there is to show and by what the user may do; the cards below it pick their
 * figures from the shared overview and format them. Widths are worked out from the screen and the
 * font scale, so that large text puts figures and names under each other instead of squeezing
 * them. Nothing is stored here: a new date range goes back to the caller, and presses lead to
 * other routes.
 */
import { useRouter } from 'expo-router';
import { Fragment } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import type { DateRange } from '@/ledger/date-range';
import { DateRangeField } from '@/ledger/date-range-field';
import { Avatar } from '@/ui/avatar';
import { Card, KpiCard } from '@/ui/card';
import { DonutChart } from '@/ui/charts/donut-chart';
import { useSizeOfAll } from '@/ui/fit-scale';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useFontScale, useLargeText, useRoomForWords } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { useChartWidth } from '@/ui/responsive';
import { colors, font, fontFamily, netWorthHero, onForest, radius, spacing, text } from '@/ui/theme';

import { HealthSummaryCard } from './health-summary-card';
import { NewAssetCard } from './holding-cards';
import { type KeyFigure, useCompareNote, useCoverage, useKeyFigures } from './key-figures';
import { assetShareOfTotal } from './net-worth';
import { NetWorthHero } from './net-worth-hero';
import type { WealthOverview } from './wealth-overview';

/** How far the health card reaches under the dark card. */
const TUCK = 56;
/** What the names beside the donut need on a narrow phone. */
const LEGEND_ROOM = 170;
/**
 * The donut's full size, which it also gets when the names go below it.
 */
const DONUT = 150;
/** A smaller one tells nothing: the names go below. */
const LEAST_DONUT = 70;

/**
 * The caller holds `range` and works out `overview`; `onRange` only reports what was picked.
 */
export type DashboardProps = {
  overview: WealthOverview;
  range: DateRange;
  onRange: (range: DateRange) => void;
};

/** The dashboard as one column. */
export function PhoneDashboard({ overview, range, onRange }: DashboardProps) {
  const { canManage, canWrite } = useApp();
  const { figures, allocation, contributions, everybody, ranged, hasAssets, closable } = overview;
  // Assets and debts are added for the balance card's condition, so that a household with nothing
  // but debts still sees it. The card for a first asset needs the right to write, and the one for
  // closing the right to manage.
  return (
    <>
      {ranged && <DateRangeField value={range} onChange={onRange} defaultPreset="12m" bleed={spacing.md} />}
      <View style={!ranged && styles.first}>
        <View style={styles.above}>
          <NetWorthHero overview={overview} />
        </View>
        <View style={styles.below}>
          <HealthSummaryCard tucked tuckTop={TUCK} />
        </View>
      </View>
      <KeyFiguresCard overview={overview} />
      {figures.totalAssets + figures.totalLiabilities > 0 && <BalanceCard overview={overview} />}
      {allocation.length > 0 && <AllocationCard overview={overview} />}
      {everybody && contributions.length > 0 && <Contributions overview={overview} />}
      {canManage && closable && <ClosingCard overview={overview} />}
      {canWrite && !hasAssets && <NewAssetCard />}
    </>
  );
}

type Part = { overview: WealthOverview };

/**
 * Shows the four key figures in one common text size. The room for one figure is found first, then
 * a size from all four values together, so that a long amount does not stand smaller than its
 * neighbours.
 */
function KeyFiguresCard({ overview }: Part) {
  const { assets, debt, capital, gain } = useKeyFigures(overview);
  const note = useCompareNote(overview);
  const large = useLargeText();
  const width = useChartWidth(4 * spacing.md);
  // The gap between two figures is taken off before halving: of a width of 300 with a gap of 16,
  // each would get 142.
  const room = large ? width : (width - spacing.md) / 2;
  const values = [assets, debt, capital, gain].map(({ value }) => value);
  const size = useSizeOfAll(values, room, font.h4);
  // Large text gives each figure a row of its own. `as const` keeps the rows as tuples, so
  // TypeScript knows that `figures[0]` exists when it serves as the key below.
  const rows = large
    ? ([[assets], [debt], [capital], [gain]] as const)
    : ([
        [assets, debt],
        [capital, gain],
      ] as const);
  // Each row is keyed by the label of its first figure, so these labels have to differ. The
  // divider goes above each row but the first.
  return (
    <Card style={styles.card}>
      {rows.map((figures, place) => (
        <Fragment key={figures[0].label}>
          {place > 0 && <View style={styles.divider} />}
          <View style={styles.pair}>
            {figures.map((figure) => (
              <Kpi key={figure.label} figure={figure} size={size} />
            ))}
          </View>
        </Fragment>
      ))}
      {note && <Text style={styles.footnote}>{note}</Text>}
    </Card>
  );
}

function Kpi({ figure, size }: { figure: KeyFigure; size: number }) {
  const { label, value, tone, change } = figure;
  // Without a `change`, label and direction stay undefined. The tone is then `positive`, as it is
  // for each tone other than `danger`.
  return (
    <KpiCard
      flat
      label={label}
      value={value}
      valueSize={size}
      tone={tone}
      deltaLabel={change?.label}
      deltaUp={change?.up}
      deltaTone={change?.tone === 'danger' ? 'danger' : 'positive'}
    />
  );
}

/**
 * The title has the role of a second-level heading, by which screen readers can move from card to
 * card.
 */
function CardHead({ title, sub }: { title: string; sub: string }) {
  return (
    <View style={styles.cardHead}>
      <Text role="heading" aria-level={2} style={text.h4}>
        {title}
      </Text>
      <Text style={text.muted}>{sub}</Text>
    </View>
  );
}

/**
 * Sets assets against debts in a bar of two parts, with the amounts below it. It is rendered only
 * when the two add up to more than 0, so there is a whole to take shares of.
 */
function BalanceCard({ overview }: Part) {
  const t = useText();
  const { money } = useApp();
  const { figures } = overview;
  // A percentage that serves as `flexGrow`: at 75 the assets grow by 75 and the debts by 25. A
  // `flexBasis` of 0 in the styles lets the widths follow these numbers alone, and the `minWidth`
  // of 6 keeps a tiny part visible.
  const share = assetShareOfTotal(figures);
  const coverage = useCoverage(overview);
  // The bar is hidden from screen readers, since the texts under it give both amounts. A part of 0
  // is left out altogether, because its minimum width would still show it. The last line appears
  // only if there is a coverage to tell.
  return (
    <Card style={styles.card}>
      <CardHead title={t('dashboard.assetsAndDebt')} sub={t('dashboard.coverageSub')} />
      <View style={styles.bar} aria-hidden>
        {figures.totalAssets > 0 && <View style={[styles.assets, { flexGrow: share }]} />}
        {figures.totalLiabilities > 0 && <View style={[styles.debt, { flexGrow: 100 - share }]} />}
      </View>
      <View style={styles.ends}>
        <Text maxFontSizeMultiplier={2} style={[styles.end, { color: colors.positive }]}>
          {t('dashboard.assetsColon', { value: money(figures.totalAssets) })}
        </Text>
        <Text maxFontSizeMultiplier={2} style={[styles.end, { color: colors.danger }]}>
          {t('dashboard.debtColon', { value: money(figures.totalLiabilities) })}
        </Text>
      </View>
      {coverage && (
        <View style={styles.coverage}>
          <Icon name="Percent" size={18} color={colors.slate} />
          <Text style={styles.coverageLabel}>{t('dashboard.coverageFooter')}</Text>
          <Text style={styles.ratio}>{coverage}</Text>
        </View>
      )}
    </Card>
  );
}

/**
 * Shows the donut with the names and shares of its slices. The slices come ready with colour and
 * share, and donut and names use the same list, so their colours agree.
 */
function AllocationCard({ overview: { figures, allocation } }: Part) {
  const t = useText();
  const { pct } = useNumberFormat();
  const { money } = useApp();
  // What is left for the donut once the names have their room. A width of 300 leaves 130, which is
  // used as it is; 400 leaves 230, cut to 150; 230 leaves 60, below the least size, so the donut
  // takes its full 150 and the names wrap below.
  const beside = useChartWidth(4 * spacing.md) - LEGEND_ROOM;
  // `useRoomForWords` is a hook although it is called inside the markup, so it must not move into
  // a condition or into the `map`.
  return (
    <Card style={styles.card}>
      <CardHead title={t('dashboard.allocation')} sub={t('dashboard.allocationSub')} />
      <Text maxFontSizeMultiplier={2} style={styles.total}>
        {t('dashboard.allocationTotal', { value: money(figures.totalAssets) })}
      </Text>
      <View style={styles.chart}>
        <DonutChart data={allocation} size={beside < LEAST_DONUT ? DONUT : Math.min(DONUT, beside)} />
        <View style={[styles.legend, useRoomForWords(130)]}>
          {allocation.map(({ key, label, color, share }) => (
            <View key={key} style={styles.legendLine}>
              <View style={[styles.dot, { backgroundColor: color }]} />
              <Text style={styles.legendLabel}>{label}</Text>
              <Text style={styles.legendShare}>{pct(share, 0)}</Text>
            </View>
          ))}
        </View>
      </View>
    </Card>
  );
}

/**
 * Shows what each owner holds, as cards that scroll sideways. A card widens with the font scale,
 * at 1.5 from 170 to 255, but stops at a limit taken from the screen's width.
 */
function Contributions({ overview: { contributions } }: Part) {
  const t = useText();
  const router = useRouter();
  const { num } = useNumberFormat();
  const { money, isOwner } = useApp();
  // Of the next one something is in sight.
  const width = Math.min(170 * useFontScale(), useChartWidth(2 * spacing.md + 60));
  // `bleed` widens the list by `spacing.md` on both sides and `scroller` puts the same padding
  // back inside. The cards can thus scroll out to the edge while the first one lines up with the
  // heading. Only an owner gets the last card, which leads to the members.
  return (
    <View style={styles.members}>
      <Text role="heading" aria-level={2} style={text.h4}>
        {t('dashboard.familyMembers')}
      </Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.bleed}
        contentContainerStyle={styles.scroller}
      >
        {contributions.map(({ ownerId, name, avatarUrl, pct, value }) => (
          <View key={ownerId} style={[styles.member, styles.darkMember, { width }]}>
            <Avatar name={name} uri={avatarUrl} size={40} />
            <View>
              <Text numberOfLines={2} style={styles.memberName}>
                {name}
              </Text>
              <Text style={styles.memberShare}>{t('dashboard.sharePct', { pct: num(pct, 0) })}</Text>
            </View>
            <FitText style={styles.memberValue}>{money(value)}</FitText>
          </View>
        ))}
        {isOwner && (
          <PressScale
            accessibilityRole="button"
            onPress={() => router.push('/members')}
            style={[styles.member, styles.addMember, { width }]}
          >
            <Icon name="Plus" size={24} color={colors.forest} />
            <Text style={styles.addLabel}>{t('dashboard.addMember')}</Text>
          </PressScale>
        )}
      </ScrollView>
    </View>
  );
}

/**
 * Tells the date of the latest closing, or that there is none yet. A press only opens the route
 * for closing a month; nothing is closed from here.
 */
function ClosingCard({ overview: { latestClosing } }: Part) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  return (
    <PressScale accessibilityRole="button" onPress={() => router.push('/close-month')} style={styles.closing}>
      <Icon name="Camera" size={24} color={colors.forest} />
      <View style={styles.closingTexts}>
        <Text style={text.title}>{t('settings.closeMonth')}</Text>
        <Text style={text.muted}>
          {latestClosing
            ? t('dashboard.lastPeriod', { date: formatDate(latestClosing) })
            : t('dashboard.noPeriodYet')}
        </Text>
      </View>
      <Icon name="CaretRight" size={20} color={colors.forest} />
    </PressScale>
  );
}

/**
 * `TUCK` is used twice and has to stay the same in both places: `below` pulls the health card up
 * by it, and the card is told the same number as `tuckTop`. The `zIndex` of `above` keeps the dark
 * card on top, although it is drawn first. `member` holds the size that the cards of people and
 * the one for adding somebody share.
 */
const styles = StyleSheet.create({
  first: { marginTop: spacing.xl - spacing.lg }, // On top of the gap between the pieces.
  above: { zIndex: 1 },
  below: { marginTop: -TUCK },
  card: { gap: spacing.md },
  pair: { flexDirection: 'row', gap: spacing.md },
  divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  footnote: { ...text.fine, padding: 10, borderRadius: radius.sm, backgroundColor: colors.cloud },
  cardHead: { gap: 2 },
  bar: { flexDirection: 'row', gap: 6, height: 22 },
  assets: { flexBasis: 0, minWidth: 6, borderRadius: 6, backgroundColor: colors.positive },
  debt: { flexBasis: 0, minWidth: 6, borderRadius: 6, backgroundColor: colors.danger },
  ends: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.md },
  end: { ...text.num, fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.medium },
  coverage: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingTop: spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
  coverageLabel: { ...text.muted, flex: 1 },
  ratio: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
  total: { ...text.num, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
  // In large text the names go below the ring.
  chart: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
  },
  legend: { minWidth: 0, gap: 6 },
  legendLine: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  legendLabel: { flex: 1, fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  legendShare: { ...text.num, fontSize: font.tiny, fontFamily: fontFamily.bold, color: colors.ink },
  members: { gap: 12 },
  bleed: { marginHorizontal: -spacing.md },
  scroller: { gap: 12, paddingHorizontal: spacing.md },
  member: { minHeight: 156, gap: 12, padding: spacing.md, borderRadius: radius.lg },
  darkMember: { justifyContent: 'space-between', backgroundColor: netWorthHero[0] },
  memberName: { fontSize: font.body, fontFamily: fontFamily.semibold, color: onForest.text },
  memberShare: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: onForest.muted },
  memberValue: { fontSize: font.body, fontFamily: fontFamily.bold, color: onForest.text },
  addMember: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.cloud },
  addLabel: {
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.medium,
    color: colors.forest,
    textAlign: 'center',
  },
  closing: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.mint,
  },
  closingTexts: { flex: 1, minWidth: 0, gap: 2 },
});
