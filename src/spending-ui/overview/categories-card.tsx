/*
 * Draws the card that splits the spending or income of a period by category: two tabs, a ring with
 * the total, the largest lines beside it, notes on what was left out, and a link to the full
 * report. All figures come from one call of categoryShares, so ring, lines and notes agree. The
 * card holds no state; tab and period belong to the parent. Each link carries the period along, so
 * the page it opens covers the same days.
 */
import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useCategoryParents } from '@/spending/labels';
import type { PeriodRange } from '@/spending/periods';
import type { CategoryKind, Txn } from '@/spending/records';
import { useSystemIds } from '@/spending/system-categories';
import { DonutChart } from '@/ui/charts/donut-chart';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useRoomForWords } from '@/ui/large-text';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { TabCard } from '@/ui/section';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { useCategoryView } from '../category-view';
import { HfGlyph } from '../looks/look-glyph';
import { UNCATEGORISED } from '../transactions/txn-filter';
import { type CategoryLine, categoryShares } from './category-shares';

/** So many categories are listed; the ring shows all. */
const SHOWN = 5;

/**
 * The range must be the period that the parent shows, since it both limits the sums and goes into
 * the links.
 */
type CategoriesCardProps = {
  rows: readonly Txn[];
  range: PeriodRange;
  kind: CategoryKind;
  /**
   * A press on a tab only reports the kind; the card changes once the parent passes it back as
   * kind.
   */
  onKindChange: (kind: CategoryKind) => void;
};

/** Where the money of a period went or came from. */
export function CategoriesCard({ rows, range, kind, onKindChange }: CategoriesCardProps) {
  const t = useText();
  const router = useRouter();
  const { money, moneyShort } = useApp();
  const { scopeIds } = useHf();
  // The last two arguments are hooks, so this call has to stay above any early return. scopeIds
  // are the wallets whose entries count. Percentages are shares of the listed total, from which
  // investments, loans and the like are already taken out.
  const shares = categoryShares(rows, kind, range, scopeIds, useSystemIds(), useCategoryParents());
  // Renamed because the routes take the period as from and to.
  const { start: from, end: to } = range;
  const room = useRoomForWords(LINE_ROOM);

  // At most one of the two applies: categoryShares gives otherIn as 0 for expenses and otherOut as
  // 0 for income. With neither, note is false and its box is not drawn.
  const note =
    shares.otherIn > 0
      ? t('flow.overview.otherInExcluded', { amount: money(shares.otherIn) })
      : shares.otherOut > 0 && t('flow.overview.otherOutExcluded', { amount: money(shares.otherOut) });

  // An empty list replaces only ring and lines: in a period with nothing but investments the text
  // says there was no spending, while the note on the invested sum and the link to the report
  // remain. Just the first SHOWN lines are drawn, so with six or more categories the percentages
  // on screen may add up to less than 100, though the total in the ring covers them all. A line
  // without a category passes the kind too, as UNCATEGORISED alone does not tell spending from
  // income.
  return (
    <TabCard
      tabs={[
        { key: 'expense', label: t('flow.overview.tabExpense') },
        { key: 'income', label: t('flow.overview.tabIncome') },
      ]}
      active={kind}
      onChange={onKindChange}
    >
      {shares.lines.length === 0 ? (
        <Text style={text.muted}>
          {t(kind === 'expense' ? 'flow.overview.noExpense' : 'flow.overview.noIncome')}
        </Text>
      ) : (
        <View style={styles.body}>
          <View style={styles.ring}>
            <DonutChart data={shares.slices} size={RING} stroke={16} />
            <View style={styles.centre}>
              <FitText style={text.title}>{moneyShort(shares.total)}</FitText>
              <FitText style={text.fine}>
                {t(kind === 'expense' ? 'flow.overview.spent' : 'flow.overview.earned')}
              </FitText>
            </View>
          </View>
          <View style={[styles.lines, room]}>
            {shares.lines.slice(0, SHOWN).map((line) => (
              <Line
                key={line.categoryId}
                line={line}
                onPress={() =>
                  router.navigate({
                    pathname: '/transactions',
                    params: line.categoryId
                      ? { cat: line.categoryId, from, to }
                      : { cat: UNCATEGORISED, kind, from, to },
                  })
                }
              />
            ))}
          </View>
        </View>
      )}
      {shares.invested > 0 && (
        <Pressable
          accessibilityRole="link"
          onPress={() => router.navigate({ pathname: '/invest', params: { from, to, preset: range.preset } })}
          style={({ pressed }) => [styles.note, pressed && styles.pressed]}
        >
          <Text style={styles.noteText}>
            {t('flow.overview.investExcluded', { amount: money(shares.invested) })}
          </Text>
          <Icon name="CaretRight" size={14} color={colors.slate} />
        </Pressable>
      )}
      {note && (
        <View style={styles.note}>
          <Text style={styles.noteText}>{note}</Text>
        </View>
      )}
      <Pressable
        accessibilityRole="link"
        onPress={() =>
          router.push({ pathname: '/flow/breakdown', params: { kind, from, to, preset: range.preset } })
        }
        style={({ pressed }) => [styles.report, pressed && styles.pressed]}
      >
        <Icon name="ChartPieSlice" size={20} color={colors.forest} />
        <Text style={styles.reportLabel}>{t('flow.overview.seeReport')}</Text>
        <Icon name="CaretRight" size={16} color={colors.forest} />
      </Pressable>
    </TabCard>
  );
}

/**
 * One category with its amount and share, pressed as a whole. The dot has the colour that
 * categoryShares took from the ring, which ties the line to its slice; categories beyond the
 * ring's own slices share one colour.
 */
function Line({ line, onPress }: { line: CategoryLine; onPress: () => void }) {
  const { money } = useApp();
  // Falsy when the line keeps its usual layout; otherwise its styles come after those of the line
  // and win over them, with some space above to part it from its neighbour.
  const pictureRow = usePictureRow();
  // The hook returns a function, which also has to give a name and look for null, the line of
  // entries without a category.
  const { name, look } = useCategoryView()(line.categoryId);
  // Made once, so that the spoken label and the visible texts cannot differ.
  const [amount, share] = [money(line.amount), `${line.percent}%`];
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={`${name}, ${amount}, ${share}`}
      onPress={onPress}
      style={({ pressed }) => [
        styles.line,
        pictureRow && [pictureRow, styles.apart],
        pressed && styles.pressed,
      ]}
    >
      <RowPicture>
        <HfGlyph look={look} size={28} />
      </RowPicture>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {name}
        </Text>
        <FitText style={[text.fine, text.num]}>{amount}</FitText>
      </View>
      <View style={[styles.dot, { backgroundColor: line.color }]} />
      <Text style={styles.share}>{share}</Text>
    </Pressable>
  );
}

/**
 * Sets both the chart and the box around it, which must stay equal for the words to sit in the
 * middle. The centre is inset by 20 on each side, more than the stroke of 16, which leaves 88 for
 * the total and its caption.
 */
const RING = 128;
/** "Entertainment" needs it; with less beside the ring the list goes below. */
const LINE_ROOM = 184;

/**
 * The body wraps: ring and list stand side by side where there is width for 128, the room asked
 * for the words and the gap between them, 312 and the gap with LINE_ROOM as it stands; otherwise
 * the list moves below and both are centred. The note style serves the pressable note on
 * investments as well as the plain one.
 */
const styles = StyleSheet.create({
  body: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    rowGap: spacing.md,
    columnGap: spacing.sm,
  },
  ring: { width: RING, height: RING },
  centre: { position: 'absolute', inset: 20, alignItems: 'center', justifyContent: 'center' },
  lines: { minWidth: 0 },
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  apart: { paddingTop: spacing.sm },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: font.small, fontFamily: fontFamily.medium, color: colors.ink },
  dot: { width: 8, height: 8, borderRadius: 4 },
  share: {
    ...text.num,
    minWidth: 30,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    paddingHorizontal: 12,
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
  noteText: { ...text.fine, flexShrink: 1 },
  report: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: radius.pill,
    backgroundColor: colors.neutral,
  },
  reportLabel: { flex: 1, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
});
