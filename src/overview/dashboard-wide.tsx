/*
 * Draws the wealth dashboard for a wide window: a head with the net worth and its actions, then
 * one stack with trend, health and allocation and another with figures, goals and members. One
 * overview object comes in as a prop and is handed down, so the sections that take it agree on the
 * same figures; the goals come from their own hook and the health card takes no overview. Rights
 * such as canWrite, canManage and isOwner are read inside the sections that depend on them. Some
 * sections are left out by the page and others return null themselves, and either way the stack
 * keeps no gap for them.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useNumberFormat } from '@/core/number-format';
import { wholePercentOf } from '@/core/shares';
import { GoalArt } from '@/goals/goal-art';
import { goalNameOf } from '@/goals/goal-name';
import { type GoalRow, needsExpense } from '@/goals/goal-progress';
import { useGoalRows } from '@/goals/goal-rows';
import { useText } from '@/i18n/text';
import { DateRangeField } from '@/ledger/date-range-field';
import { useSpaceChange } from '@/shell/space-change';
import { Avatar } from '@/ui/avatar';
import { Card } from '@/ui/card';
import { CategoryBadge } from '@/ui/category-icons';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useMostLines } from '@/ui/large-text';
import { ProgressBar } from '@/ui/progress-bar';
import { ContainerWidthContext, useChartWidth, useResponsive, WIDE_GUTTER } from '@/ui/responsive';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, netWorthHero, onForest, radius, spacing, text } from '@/ui/theme';

import { ALLOCATION_OTHER_KEY } from './allocation';
import { BalancesButton } from './balances-button';
import type { DashboardProps } from './dashboard-phone';
import { HealthSummaryCard } from './health-summary-card';
import { useCompareNote, useCoverage, useKeyFigures } from './key-figures';
import { GrowthLine, NetWorthChart, NetWorthValue } from './net-worth-pieces';
import type { WealthOverview } from './wealth-overview';
import { WIDE_COL_GAP, WIDE_COL_STACK_GAP, wideHomeColumns } from './wide-columns';
import { WidePill, WideRow, WideSectionHead, WideStat } from './wide-pieces';

/** The dashboard on a wide window: the net worth above, the rest in two columns. */
export function WideDashboard({ overview, range, onRange }: DashboardProps) {
  const { tabContentWidth, twoCol } = useResponsive();
  // Both page gutters come off before the split. With 952 points left and twoCol set, the columns
  // are 528 and 384, which leaves 40 between them; with twoCol unset the result is null and the
  // stacks go below each other.
  const columns = wideHomeColumns(tabContentWidth - 2 * WIDE_GUTTER, twoCol);
  // Only elements are made here; the components run where the stack is placed in the tree below.
  // That is why TrendCard can read the ContainerWidthContext of its column although it is written
  // outside of it. The framed flag tells it whether such a column exists.
  const left = (
    <>
      <TrendCard overview={overview} range={range} onRange={onRange} framed={columns !== null} />
      <HealthSummaryCard fill />
      {overview.allocation.length > 0 && <Allocation overview={overview} />}
    </>
  );
  // Goals and member shares appear only while the overview covers everybody, so choosing one
  // person removes both. An empty contributions list also drops the members' heading and their add
  // row.
  const right = (
    <>
      <Figures overview={overview} />
      {overview.everybody && <Goals />}
      {overview.everybody && overview.contributions.length > 0 && <Members overview={overview} />}
    </>
  );
  // Each column gets its width twice: as a style for layout and through the context for children
  // that must compute a width, such as the chart. Keep the two equal, or the chart will not match
  // its card. In the single-column case the stacks are direct children of the page, so STAGE_GAP
  // separates them.
  return (
    <View style={styles.page}>
      <Head overview={overview} />
      {columns ? (
        <View style={styles.columns}>
          <ContainerWidthContext value={columns.left}>
            <View style={[styles.stack, { width: columns.left }]}>{left}</View>
          </ContainerWidthContext>
          <ContainerWidthContext value={columns.right}>
            <View style={[styles.stack, { width: columns.right }]}>{right}</View>
          </ContainerWidthContext>
        </View>
      ) : (
        <>
          <View style={styles.stack}>{left}</View>
          <View style={styles.stack}>{right}</View>
        </>
      )}
    </View>
  );
}

/**
 * The sections take the whole overview and destructure what they need, so a new field in
 * WealthOverview reaches them without a change to WideDashboard.
 */
type Part = { overview: WealthOverview };

/**
 * The lines under the net worth are conditional: shared debt shows only above zero, and the link
 * to the wallets only when there are no assets, where it switches to the 'flow' space instead of
 * pushing a route.
 */
function Head({ overview: { figures, trend, latestClosing, stamp, sharedDebt, closable, hasAssets } }: Part) {
  const t = useText();
  const formatDate = useDateFormat();
  const changeTo = useSpaceChange();
  const { family, money } = useApp();
  // Stays falsy when no closing exists, so formatDate is never called without a date. The falsy
  // value goes on to dotted as one of its parts, just as a false closable does.
  const period = latestClosing && t('dashboard.lastPeriod', { date: formatDate(latestClosing) });
  return (
    <View style={styles.head}>
      <View style={styles.nameRow}>
        <Text numberOfLines={2} style={styles.name}>
          {t('dashboard.netWorthLabel', { family: family?.name ?? '' })}
        </Text>
        <BalancesButton on="page" />
      </View>
      <NetWorthValue netWorth={figures.netWorth} style={styles.netWorth} />
      <GrowthLine trend={trend} />
      {sharedDebt > 0 && (
        <Text style={text.muted}>{t('dashboard.withoutSharedDebt', { amount: money(sharedDebt) })}</Text>
      )}
      {!hasAssets && <TextLink atStart title={t('dashboard.toWallets')} onPress={() => changeTo('flow')} />}
      <Text style={text.muted}>
        {dotted(t('dashboard.dataAsOf', { stamp }), period, closable && t('dashboard.withoutWallets'))}
      </Text>
      <Actions closable={closable} />
    </View>
  );
}

/**
 * Someone who cannot write gets no buttons at all, whatever the other rights say. For a manager
 * with a month to close, closing is the primary pill and adding an asset turns into a plain one;
 * with nothing to close, adding an asset is primary.
 */
function Actions({ closable }: { closable: boolean }) {
  const t = useText();
  const router = useRouter();
  const { canManage, canWrite } = useApp();
  if (!canWrite) return null;
  return (
    <View style={styles.actions}>
      {canManage && closable && (
        <WidePill primary label={t('settings.closeMonth')} onPress={() => router.push('/close-month')} />
      )}
      <WidePill
        primary={!closable}
        label={t('dashboard.actAddAsset')}
        onPress={() => router.push('/asset/new')}
      />
      <WidePill label={t('dashboard.actAddDebt')} onPress={() => router.push('/liability/new')} />
    </View>
  );
}

function TrendCard({ overview, range, onRange, framed }: DashboardProps & { framed: boolean }) {
  const t = useText();
  const { canManage } = useApp();
  const { trend, ranged, everybody, hasAssets, stamp } = overview;
  // The argument adds up the space beside the chart: the card's padding on both sides, and also
  // the page gutters when no column surrounds the card. A column's width already has the gutters
  // taken off, so counting them there would make the chart too narrow. The hook stands before the
  // early return because hooks must run in the same order on each render.
  const width = useChartWidth(2 * spacing.lg + (framed ? 0 : 2 * WIDE_GUTTER));
  // Nothing to draw and nothing to advise.
  if (!trend.has && !ranged && !(everybody && hasAssets && canManage)) return null;
  // Past the check above, the card has three states. With trend data it draws the chart; ranged
  // but without data, it says that no closing falls in the range; otherwise it shows the hint on
  // how the trend builds up. The range field depends on ranged and not on trend.has, so a range
  // that holds no closing can still be changed. Its bleed equals the card's padding, which lets
  // the chips scroll up to the card's edge, where overflow clips them.
  return (
    <LinearGradient colors={netWorthHero} start={{ x: 0, y: 0 }} end={{ x: 1, y: 1 }} style={styles.trend}>
      <Text role="heading" aria-level={2} style={styles.trendTitle}>
        {t('dashboard.trendTitle')}
      </Text>
      {trend.has ? (
        <NetWorthChart trend={trend} width={width} height={180} />
      ) : (
        <Text style={styles.trendNote}>
          {t(ranged ? 'dashboard.noSnapInRange' : 'dashboard.trendHint', { stamp })}
        </Text>
      )}
      {ranged && (
        <DateRangeField onDark value={range} onChange={onRange} defaultPreset="12m" bleed={spacing.lg} />
      )}
    </LinearGradient>
  );
}

/**
 * The bar and the rows walk the same allocation list, so colours and order match. Bar segments
 * start from a zero basis and grow by their share: 35 percent grows by 0.35, while 0.1 percent
 * would give 0.001 and is raised to 0.004 to stay visible. The bar is hidden from screen readers,
 * since the rows tell the same in words.
 */
function Allocation({ overview: { figures, allocation } }: Part) {
  const t = useText();
  const router = useRouter();
  const { pct } = useNumberFormat();
  const { money } = useApp();
  return (
    <Card style={styles.allocation}>
      <View style={styles.titled}>
        <WideSectionHead title={t('dashboard.allocation')} />
        <Text style={text.muted}>
          {t('dashboard.allocationTotal', { value: money(figures.totalAssets) })}
        </Text>
      </View>
      <View style={styles.bar} aria-hidden>
        {allocation.map(({ key, pct: percent, color }) => (
          <View
            key={key}
            style={{ flexBasis: 0, flexGrow: Math.max(0.004, percent / 100), backgroundColor: color }}
          />
        ))}
      </View>
      <View style={styles.rows}>
        {allocation.map(({ key, label, value, color, share }) => {
          const sub = (
            <View style={styles.share}>
              <View style={[styles.dot, { backgroundColor: color }]} />
              <Text style={[text.muted, text.num]}>{pct(share, 0)}</Text>
            </View>
          );
          // Holds what both kinds of row have in common; they differ in the art, in the end piece
          // and in whether they can be pressed.
          const row = { title: label, sub, value: money(value) };
          if (key === ALLOCATION_OTHER_KEY) {
            // The row for the rest has no single category to show or open, so it gets a plain dot
            // in its bar colour in place of a badge, and no onPress.
            const art = (
              <View style={styles.other}>
                <View style={[styles.otherDot, { backgroundColor: color }]} />
              </View>
            );
            // An empty view as wide as the caret stands at the end, so the amount lines up with
            // those of the rows that have one.
            return <WideRow key={key} {...row} art={art} end={<View style={styles.noCaret} />} />;
          }
          // The key is both the badge's category and the route parameter, so it has to stay a
          // category key and not a translated label.
          return (
            <WideRow
              key={key}
              {...row}
              art={<CategoryBadge category={key} size={ART} radius={ART / 2} />}
              end={<Icon name="CaretRight" size={CARET} color={colors.slate} />}
              onPress={() => router.push({ pathname: '/category/[cat]', params: { cat: key } })}
            />
          );
        })}
      </View>
    </Card>
  );
}

/**
 * The four stats are always drawn, in this order, and the first one is marked as such for
 * WideStat. Coverage and the comparison note come from hooks that may yield nothing, in which case
 * their line is left out.
 */
function Figures({ overview }: Part) {
  const t = useText();
  const { assets, debt, capital, gain } = useKeyFigures(overview);
  const coverage = useCoverage(overview);
  const note = useCompareNote(overview);
  return (
    <View style={styles.figures}>
      <WideStat first {...assets} />
      <WideStat {...debt} />
      <WideStat {...capital} />
      <WideStat {...gain} />
      {coverage && <WideStat label={t('dashboard.coverageFooter')} value={coverage} />}
      {note && <Text style={styles.footnote}>{note}</Text>}
    </View>
  );
}

/**
 * Caps the dashboard's list: of six goals the first four show, in the order useGoalRows gives
 * them. The link to all goals stays even when none is cut off.
 */
const GOALS_SHOWN = 4;

function Goals() {
  const t = useText();
  const router = useRouter();
  const rows = useGoalRows();
  // Covers both a missing result and an empty list, so the heading never stands alone.
  if (!rows?.length) return null;
  return (
    <View style={styles.block}>
      <WideSectionHead
        title={t('goals.title')}
        link={{ label: t('dashboard.seeAll'), onPress: () => router.navigate('/goals') }}
      />
      {rows.slice(0, GOALS_SHOWN).map((row) => (
        <GoalLine key={row.goal.id} row={row} />
      ))}
    </View>
  );
}

/**
 * A null progress means no percentage can be told, which is not the same as zero: the bar, the
 * percentage and the target all disappear, and only the value put aside remains. A goal that still
 * needs an expense shows that request in place of the amounts.
 */
function GoalLine({ row: { goal, target, result } }: { row: GoalRow }) {
  const t = useText();
  const router = useRouter();
  const { money } = useApp();
  const nameLines = useMostLines(2);
  const name = goalNameOf(t, goal);
  const percent = result.progress === null ? null : wholePercentOf(result.progress);
  // Either false or a text, so it serves as condition and label at once. Zero progress gives "0%",
  // which is truthy as a string and therefore still shown; testing the bare number would hide it.
  const done = percent !== null && `${percent}%`;
  // Reads as value / target when there is a percentage, and as the value alone otherwise. The same
  // string goes into the accessibility label, so a change of format is heard as well as seen.
  const funded = money(result.goalValue) + (done ? ` / ${money(target)}` : '');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={done ? `${name}, ${done}, ${funded}` : name}
      onPress={() => router.push({ pathname: '/goal/[id]', params: { id: goal.id } })}
      style={({ pressed }) => [styles.goal, pressed && styles.pressed]}
    >
      <GoalArt illustrationId={goal.illustration_id} template={goal.template} size={ART} />
      <View style={styles.goalTexts}>
        <View style={styles.goalHead}>
          <Text numberOfLines={nameLines} style={styles.goalName}>
            {name}
          </Text>
          {done && <Text style={styles.done}>{done}</Text>}
        </View>
        {percent !== null && <ProgressBar percent={percent} height={6} />}
        {needsExpense(goal) ? (
          <Text style={styles.funded}>{t('goals.ef.needExpense')}</Text>
        ) : (
          <FitText minimumFontScale={0.6} style={styles.funded}>
            {funded}
          </FitText>
        )}
      </View>
    </Pressable>
  );
}

/**
 * Everyone who gets this section sees the shares, but the heading's link and the add row are for
 * the owner alone. Both lead to the members page through openMembers. The member rows have no
 * onPress.
 */
function Members({ overview: { contributions } }: Part) {
  const t = useText();
  const router = useRouter();
  const { num } = useNumberFormat();
  const { money, isOwner } = useApp();
  const openMembers = () => router.push('/members');
  return (
    <View style={styles.block}>
      <WideSectionHead
        title={t('dashboard.familyMembers')}
        link={isOwner ? { label: t('dashboard.seeAll'), onPress: openMembers } : null}
      />
      {contributions.map(({ ownerId, name, avatarUrl, pct, value }) => (
        <WideRow
          key={ownerId}
          art={<Avatar name={name} uri={avatarUrl} size={ART} />}
          title={name}
          sub={<Text style={text.muted}>{t('dashboard.sharePct', { pct: num(pct, 0) })}</Text>}
          value={money(value)}
        />
      ))}
      {isOwner && (
        <WideRow
          art={
            <View style={styles.other}>
              <Icon name="Plus" size={20} color={colors.forest} />
            </View>
          }
          title={t('dashboard.addMember')}
          end={<Icon name="CaretRight" size={CARET} color={colors.slate} />}
          onPress={openMembers}
        />
      )}
    </View>
  );
}

/**
 * Width of the leading art in category, goal and member rows alike, so their texts start at the
 * same distance. Halved, it is the radius of the round badges: 22 for 44. The components above may
 * use it because they read it only when they render, after the module has been evaluated.
 */
const ART = 44;
/**
 * Shared by the caret icons and the empty noCaret view; the amounts line up only while both use
 * it.
 */
const CARET = 18;
const STAGE_GAP = 64;

/**
 * Some entries serve more than one section: other is the round backing of both the allocation's
 * rest row and the add-member row, and block spaces goals and members. In goalTexts, minWidth 0
 * lets the column shrink below the width of a long name, so that the name wraps or truncates and
 * does not push the row wider.
 */
const styles = StyleSheet.create({
  page: { gap: STAGE_GAP },
  columns: { flexDirection: 'row', alignItems: 'flex-start', gap: WIDE_COL_GAP },
  stack: { gap: WIDE_COL_STACK_GAP },
  head: { gap: spacing.sm },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flexShrink: 1, fontSize: font.body, fontFamily: fontFamily.medium, color: colors.slate },
  netWorth: { fontSize: 56, lineHeight: 68, fontFamily: fontFamily.displaySemibold, color: colors.ink },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, marginTop: spacing.md },
  trend: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.xl, overflow: 'hidden' },
  trendTitle: { fontSize: font.h4, fontFamily: fontFamily.semibold, color: onForest.text },
  trendNote: {
    paddingVertical: spacing.lg,
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: onForest.muted,
  },
  allocation: { gap: spacing.lg, padding: spacing.lg },
  titled: { gap: 4 },
  bar: { flexDirection: 'row', gap: 2, height: 10, borderRadius: 5, overflow: 'hidden' },
  rows: { gap: 20 },
  share: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  other: {
    width: ART,
    height: ART,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: ART / 2,
    backgroundColor: colors.neutral,
  },
  otherDot: { width: 14, height: 14, borderRadius: 7 },
  noCaret: { width: CARET },
  figures: {
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.lg,
    borderRadius: radius.lg,
    backgroundColor: colors.cloud,
  },
  footnote: {
    paddingBottom: spacing.sm,
    fontSize: font.tiny,
    lineHeight: 18,
    fontFamily: fontFamily.regular,
    color: colors.tertiary,
  },
  block: { gap: 20 },
  goal: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.6 },
  goalTexts: { flex: 1, minWidth: 0, gap: 6 },
  goalHead: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.md },
  goalName: { flexShrink: 1, fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
  done: { fontSize: font.small, fontFamily: fontFamily.bold, color: colors.ink },
  funded: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
});
