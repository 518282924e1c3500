/*
 * Renders the comparison of two periods as three sections: highlight cards, a table of totals and
 * a list of categories. Highlights and category changes come from rows that were rolled up to
 * parent categories, while the totals split the raw rows once for each period. A single note, held
 * in why, decides whether the periods can be compared: when it is set, it takes the place of the
 * highlights and reaches the rows below as comparable={false}, which hides their changes but keeps
 * their amounts. Arrows follow the sign of a change, colours whether it is welcome.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { type DateSpan, rangeDays } from '@/core/calendar';
import { exact } from '@/core/exact';
import { useNumberFormat } from '@/core/number-format';
import { pctChange } from '@/core/pct-change';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { entriesOf } from '@/spending/breakdowns';
import { rollUpCategories } from '@/spending/category-tree';
import {
  categoryChanges,
  type CategoryChange,
  changeRatio,
  isTelling,
  type RangeInsight,
  rangeInsights,
} from '@/spending/changes';
import { useHf } from '@/spending/hf-provider';
import { incomeSplit } from '@/spending/income-split';
import { useCategoryParents } from '@/spending/labels';
import type { AlignedComparison } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { useReportRows, useSystemIds } from '@/spending/system-categories';
import { withoutInvestments } from '@/spending/totals';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useFontScale, useRoomForTexts, useRoomForWords } from '@/ui/large-text';
import { Section } from '@/ui/section';
import { spokenRow } from '@/ui/spoken-row';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { useBeganNote, useNoChangesNote } from '../began-note';
import { BesidesIncome } from '../besides-income';
import { useCategoryView } from '../category-view';
import { HfGlyph } from '../looks/look-glyph';
import { useSplitAsked } from '../split-asked';

type ReportSectionsProps = AlignedComparison & {
  /**
   * One set serves both periods: each calculation cuts its own span out of it, so the rows have to
   * reach over now and before alike.
   */
  rows: readonly Txn[];
  /** By cash flow, the asset behind it. */
  assets?: ReadonlyMap<string, string>;
};

/** What changed between two periods: the most telling first, then the totals, then every category. */
export function ReportSections({ rows, assets, ...compared }: ReportSectionsProps) {
  // Gathered again because the note needs the whole comparison, not just its two spans.
  const { now, before } = compared;
  const t = useText();
  const { scopeIds: inView } = useHf();
  const parentOf = useCategoryParents();
  const { invest } = useSystemIds();
  const report = rollUpCategories(useReportRows(rows), parentOf);
  // Only the category list and the note leave investments out. The highlights get the full report
  // together with the investment id.
  const living = withoutInvestments(report, invest);
  const today = useToday();
  // The largest single income of each period, not the sum, stands for the salary. The 0 passed to
  // Math.max keeps a period without income from giving -Infinity. With 3000 before, a running
  // month whose largest income is 1400 counts as unpaid, since 1400 < 1500; one with 1500 does
  // not.
  const [largest = 0, former = 0] = [now, before].map((span) =>
    Math.max(0, ...entriesOf(report, inView, span, 'income').map(({ amount }) => amount)),
  );
  // A running month whose salary is still to come has not saved less than one that had its own. A gift or interest is none.
  const isUnpaid = now.end === today && rangeDays(now) < 32 && (largest === 0 || largest < former / 2);
  // Only the savedLess card is held back for an unpaid month; the other kinds of insight stay.
  const highlights = rangeInsights(report, inView, now, before, invest).filter(
    ({ kind }) => !isUnpaid || kind !== 'savedLess',
  );
  const changes = categoryChanges(living, inView, now, before);
  // Set when there is nothing fair to compare with. Its text shows in place of the highlights, and
  // !why becomes comparable for the totals and the categories.
  const why = useNoChangesNote(living, compared, useBeganNote(before));
  // This return has to stay below the hooks above, because React needs them to run in the same
  // order on each render.
  if (compared.tooEarly) return <Text style={text.muted}>{why}</Text>;
  return (
    <>
      <Section title={t('flow.report.highlights')}>
        {why || highlights.length === 0 ? (
          <Text style={text.muted}>{why ?? t('flow.overview.insEmpty')}</Text>
        ) : (
          <View style={styles.highlights}>
            {highlights.map((insight) => (
              <HighlightCard key={insight.kind} insight={insight} />
            ))}
          </View>
        )}
      </Section>
      <Section title={t('flow.report.totals')}>
        <Totals rows={rows} now={now} before={before} assets={assets} comparable={!why} />
      </Section>
      <Section title={t('flow.report.categories')}>
        {changes.length === 0 ? (
          <Text style={text.muted}>{t('flow.overview.noData')}</Text>
        ) : (
          <View>
            {changes.map((change) => (
              <ChangeRow key={change.categoryId} change={change} comparable={!why} />
            ))}
          </View>
        )}
      </Section>
    </>
  );
}

/** Beside a period without spending, or in which the books began, the amounts stand without a change. */
type Comparable = { comparable: boolean };

/**
 * A kind that is not listed here is painted in the danger colour, so a new kind of good news has
 * to be added.
 */
const GOOD: readonly RangeInsight['kind'][] = ['spentDown', 'catDown', 'savedMore'];

/**
 * The title is the category's name when the insight carries a categoryId, otherwise the label for
 * spending or saving. The arrow compares the two amounts and the colour comes from the kind, so
 * lower spending shows a falling arrow in the positive colour.
 */
function HighlightCard({ insight }: { insight: RangeInsight }) {
  const t = useText();
  const { money } = useApp();
  const { signedPct } = useNumberFormat();
  const viewOf = useCategoryView();
  const { kind, now, before } = insight;
  const category = 'categoryId' in insight ? viewOf(insight.categoryId) : null;
  // Null means that no percentage can be shown. If the earlier amount was 0, the card then says
  // that it is new; otherwise the arrow stands alone.
  const pct = pctChange(now, before);
  const isSpending = kind === 'spentUp' || kind === 'spentDown';
  const color = GOOD.includes(kind) ? colors.positive : colors.danger;
  return (
    <View style={styles.highlight}>
      <View style={styles.highlightHead}>
        {category && <HfGlyph look={category.look} size={24} bare />}
        <Text numberOfLines={2} style={[styles.highlightTitle, useRoomForWords()]}>
          {category?.name ?? t(isSpending ? 'flow.report.hlSpent' : 'flow.report.hlSaved')}
        </Text>
        <View style={styles.highlightChange}>
          <Icon name={now > before ? 'ArrowUp' : 'ArrowDown'} size={14} weight="bold" color={color} />
          {(pct !== null || before === 0) && (
            <Text style={[styles.change, { color }]}>
              {pct === null ? t('flow.report.new') : signedPct(pct, 0)}
            </Text>
          )}
        </View>
      </View>
      <FitText style={text.h3}>{money(now)}</FitText>
      <Text style={text.fine}>{t('flow.report.hlBefore', { amount: money(before) })}</Text>
    </View>
  );
}

type TotalsProps = Comparable & Pick<ReportSectionsProps, 'rows' | 'now' | 'before' | 'assets'>;

/**
 * Both periods go through the same split with the same wallets and categories, so the range is the
 * only thing that differs between the two columns.
 */
function Totals({ rows, now, before, assets, comparable }: TotalsProps) {
  const t = useText();
  const asked = useSplitAsked(assets);
  const splitOf = (range: DateSpan) => incomeSplit(rows, { ...asked, range });
  const [past, present] = [splitOf(before), splitOf(now)];
  const stacked = useStackedTotals();
  // Each key names a field of the split as well as a line, and the order here is the order on
  // screen.
  const lines = [
    ['income', t('flow.overview.earned')],
    ['spend', t('flow.overview.spent')],
    ['invest', t('flow.invest.investLabel')],
    ['fund', t('flow.invest.fundLabel')],
    ['otherOut', t('flow.invest.otherOutLabel')],
    ['moved', t('flow.invest.transferLabel')],
    ['left', t('flow.overview.saved')],
  ] as const;
  // These lines appear only when the two periods together hold more than 0: a fund of 0 before and
  // 50 now is shown, 0 and 0 is not. The other lines stay even at zero.
  const optional: readonly string[] = ['fund', 'otherOut', 'moved'];
  return (
    <>
      <View role="table" aria-label={t('flow.report.totals')}>
        <View role="row" style={[styles.totalRow, stacked && styles.wrapped]}>
          <TotalLabel />
          {(['flow.report.colBefore', 'flow.report.colNow'] as const).map((column) => (
            <View key={column} role="columnheader" style={styles.cell}>
              <FitText style={styles.column}>{t(column)}</FitText>
            </View>
          ))}
        </View>
        {lines
          .filter(([key]) => !optional.includes(key) || past[key] + present[key] > 0)
          .map(([key, label]) => (
            <TotalRow
              key={key}
              label={label}
              before={past[key]}
              now={present[key]}
              upIs={key === 'spend' ? 'bad' : 'good'}
              comparable={comparable}
            />
          ))}
      </View>
      <BesidesIncome split={present} />
    </>
  );
}

type TotalRowProps = Comparable & { label: string; before: number; now: number; upIs: 'good' | 'bad' };

/**
 * The change beside the label is either a signed amount or false, and false removes it from the
 * screen and from the spoken text alike.
 */
function TotalRow({ label, before, now, upIs, comparable }: TotalRowProps) {
  const t = useText();
  const { money, signedMoney } = useApp();
  const diff = exact(now - before);
  // The smallest amount the chosen decimals can show. With two decimals it is 0.01, so a
  // difference below 0.005 counts as no change; with none it is 1, and the limit is 0.5.
  const smallest = 10 ** -useMoneyDecimals();
  // Welcome when the direction of the change matches upIs. Spending that rises by 20 gives true
  // === false, hence danger; spending that falls gives false === false, hence positive. A
  // difference of 0 never shows its colour.
  const color = diff > 0 === (upIs === 'good') ? colors.positive : colors.danger;
  const change = comparable && Math.abs(diff) >= smallest / 2 && signedMoney(diff);
  // Repeats in words what the cells show, under the same column names, so both have to change
  // together.
  const spoken = spokenRow(change ? `${label} ${change}` : label, [
    [t('flow.report.colBefore'), money(before)],
    [t('flow.report.colNow'), money(now)],
  ]);
  return (
    <View {...spoken} style={[styles.totalRow, styles.ruled, useStackedTotals() && styles.wrapped]}>
      <TotalLabel>
        <Text style={text.muted}>{label}</Text>
        {change && (
          <View style={styles.diff}>
            <Icon name={diff > 0 ? 'ArrowUp' : 'ArrowDown'} size={12} weight="bold" color={color} />
            <View style={styles.shrinking}>
              <FitText style={[styles.diffText, { color }]}>{change}</FitText>
            </View>
          </View>
        )}
      </TotalLabel>
      <View role="cell" style={styles.cell}>
        <FitText style={styles.past}>{money(before)}</FitText>
      </View>
      <View role="cell" style={styles.cell}>
        <FitText style={styles.present}>{money(now)}</FitText>
      </View>
    </View>
  );
}

/** Of the room for texts: in less, two amounts would shrink to be beside their label. */
const LEAST_WIDTH = 325;

/**
 * The heading row, each total row and the label all ask this, so they change to the stacked layout
 * at the same width. Exactly 325 still fits side by side.
 */
const useStackedTotals = () => useRoomForTexts().width < LEAST_WIDTH;

/** Wide enough for one word; where there is no room for the figures beside it, they stand below. */
function TotalLabel({ children }: { children?: ReactNode }) {
  const fontScale = useFontScale();
  // A basis of 100% fills the first line of the wrapping row and pushes the amounts below it. Side
  // by side, the basis grows with the font: at a scale of 1.5 it is 102.
  const width = useStackedTotals() ? styles.whole : { flexBasis: 68 * fontScale };
  // Without children it only fills the corner above the labels, which heads no row.
  return (
    <View role={children ? 'rowheader' : 'cell'} style={[styles.totalLabel, width]}>
      {children}
    </View>
  );
}

/** Smaller changes are none. */
const FLAT = 0.005;

type ChangeRowProps = Comparable & { change: CategoryChange };

/**
 * More is bad news here: a rise is painted as danger and a fall as positive, unlike the totals,
 * where that depends on the line.
 */
function ChangeRow({ change: { categoryId, now, before, diff }, comparable }: ChangeRowProps) {
  const t = useText();
  const { money, signedMoney } = useApp();
  const { signedPct } = useNumberFormat();
  const { name, look } = useCategoryView()(categoryId);
  const ratio = changeRatio(now, before);
  const pct = pctChange(now, before);
  // Without a ratio the category is called new. With a ratio but no percentage this is false, and
  // only the signed amount remains.
  const change = ratio === null ? t('flow.report.new') : pct !== null && signedPct(pct, 0);
  const changed = comparable && diff !== 0;
  // A ratio of 0.004 either way is flat, 0.005 is not. A flat change loses its arrow and takes a
  // neutral colour, but keeps its figures.
  const isFlat = ratio !== null && Math.abs(ratio) < FLAT;
  const color = isFlat ? colors.slate : diff > 0 ? colors.danger : colors.positive;
  // The tinted background is for telling changes only; a smaller one has just its coloured figure.
  return (
    <View
      style={[
        styles.changeRow,
        changed && isTelling(now, before) && (diff > 0 ? styles.risen : styles.fallen),
      ]}
    >
      <HfGlyph look={look} size={32} bare />
      <FigureRow
        figure={
          changed && (
            <>
              {change && (
                <View style={styles.diff}>
                  {!isFlat && (
                    <Icon name={diff > 0 ? 'ArrowUp' : 'ArrowDown'} size={12} weight="bold" color={color} />
                  )}
                  <Text style={[styles.change, { color }]}>{change}</Text>
                </View>
              )}
              <Text style={[styles.diffText, { color }]}>{signedMoney(diff)}</Text>
            </>
          )
        }
      >
        <Text numberOfLines={2} style={text.title}>
          {name}
        </Text>
        <FitText style={text.fine}>{`${money(before)} → ${money(now)}`}</FitText>
      </FigureRow>
    </View>
  );
}

/**
 * The negative margin of changeRow takes back its horizontal padding, so the tint reaches further
 * out while the contents stay in line with the rest. In a total row, spare width is shared 0.4 to
 * 1 to 1 between the label and the two amounts.
 */
const styles = StyleSheet.create({
  highlights: { gap: spacing.sm },
  highlight: { gap: 4, padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.cloud },
  highlightHead: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  highlightChange: { flexDirection: 'row', alignItems: 'center', gap: 6, marginLeft: 'auto' },
  highlightTitle: {
    minWidth: 0,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.slate,
  },
  change: { fontSize: font.small, fontFamily: fontFamily.semibold },
  totalRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingVertical: 10 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  totalLabel: { flexGrow: 0.4, gap: 2 },
  wrapped: { flexWrap: 'wrap' },
  whole: { flexBasis: '100%' },
  cell: { flex: 1, minWidth: 0 },
  column: { ...text.fine, textAlign: 'right' },
  past: { ...text.num, ...text.muted, textAlign: 'right' },
  present: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  diff: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  shrinking: { flexShrink: 1 },
  diffText: { fontSize: font.tiny, fontFamily: fontFamily.regular },
  changeRow: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: -spacing.sm,
    paddingVertical: 10,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.sm,
  },
  risen: { backgroundColor: colors.warningSoft },
  fallen: { backgroundColor: colors.mint },
});
