/*
 * Draws the parts of a period's report from a finished `PeriodChange`: the steps from one net
 * worth to the next, the classes that moved most, and a table of all classes. Nothing is summed
 * here; the pieces only choose wording, signs and colours. Amounts that changed pass through
 * `useSigned` and mostly `useTone`, which also see to it that hidden balances give away no
 * direction by sign or colour, while plain totals are formatted directly.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { type Translate, useText } from '@/i18n/text';
import { directionOf } from '@/ledger/money-change';
import { FigureLine } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { InfoBox } from '@/ui/info-box';
import { useLargeText } from '@/ui/large-text';
import { Section } from '@/ui/section';
import { spokenRow } from '@/ui/spoken-row';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import type { AttributionCategory, AttributionRow } from '../attribution';
import type { PeriodChange } from './period-change';

/**
 * `Other` is what the report gives to rows whose asset is not in its list. It is not an asset
 * category, so it has a text of its own.
 */
const classLabel = (t: Translate, category: AttributionCategory) =>
  category === 'Other' ? t('flow.breakdown.other') : assetCatLabel(t, category);

/**
 * The place counts: `useSigned` takes the first for a rise and the second for a fall.
 */
type Marks = readonly [up: string, down: string];

const ARROWS: Marks = ['▲ +', '▼ −'];
/** Money put in or taken out is neither good nor bad. */
const SIGNS: Marks = ['+', '−'];

/**
 * Makes a formatter with the sign in front. The format gets the amount without its sign, so a
 * minus is not written twice: −1200 becomes "▼ −" and the text for 1200, or "−" and that text with
 * `SIGNS`. The format is passed in because the table uses a shorter one than the cards.
 */
function useSigned(format: (amount: number) => string): (amount: number, marks?: Marks) => string {
  const { hideBalances } = useApp();
  const decimals = useMoneyDecimals();
  return (amount, marks = ARROWS) => {
    const direction = directionOf(amount, decimals);
    // No change is a dash, with hidden balances too.
    if (direction === 0) return '—';
    return (hideBalances ? '' : marks[direction > 0 ? 0 : 1]) + format(Math.abs(amount));
  };
}

/**
 * Hidden balances turn every amount slate, since green or red would tell which way it went.
 */
function useTone(): (amount: number) => string {
  const { hideBalances } = useApp();
  return (amount) =>
    hideBalances || amount === 0 ? colors.slate : amount > 0 ? colors.positive : colors.danger;
}

/** From the net worth at one closing to that at the next, step by step. */
export function BridgeCard({ change }: { change: PeriodChange }) {
  const t = useText();
  const { money } = useApp();
  const signed = useSigned(money);
  const toneOf = useTone();
  const { openNw, contribTotal, revalTotal, debtChange, closeNw } = change.bridge;
  // The label follows the debt and the figure follows the net worth, hence the minus below. A
  // `debtChange` of −500 reads as debt going down, with "▲ +" before the 500 and the colour of a
  // gain, because owing less adds to the net worth.
  const debt = directionOf(debtChange, useMoneyDecimals());
  const debtLabel = debt === 0 ? 'reports.brDebt' : debt < 0 ? 'reports.brDebtDown' : 'reports.brDebtUp';
  return (
    <Section title={t('reports.bridgeTitle')}>
      <View>
        <Step label={t('reports.brOpen')} value={money(openNw)} />
        <Step label={t('reports.brContrib')} value={signed(contribTotal, SIGNS)} color={colors.slate} />
        <Step label={t('reports.brReval')} value={signed(revalTotal)} color={toneOf(revalTotal)} />
        <Step label={t(debtLabel)} value={signed(-debtChange)} color={toneOf(-debtChange)} />
        <Step label={t('reports.brClose')} value={money(closeNw)} total />
      </View>
      {(change.hasTrackingChange || change.hasNewRecords) && (
        <InfoBox>
          {change.hasTrackingChange && <Text style={text.fine}>{t('reports.trackingNote')}</Text>}
          {change.hasNewRecords && (
            // What the first note says of assets is not said again.
            <Text style={text.fine}>
              {t(change.hasTrackingChange ? 'reports.newDebtNote' : 'reports.newRecordsNote')}
            </Text>
          )}
        </InfoBox>
      )}
    </Section>
  );
}

type StepProps = { label: string; value: string; color?: string; total?: boolean };

/**
 * The total gets a line above it and bolder text. `strong` comes last and has a colour of its own,
 * so a `color` given together with `total` would not show in the figure.
 */
function Step({ label, value, color = colors.ink, total = false }: StepProps) {
  return (
    <View style={[styles.step, total && styles.result]}>
      <FigureLine
        label={label}
        labelStyle={[text.paragraph, total && styles.strong]}
        figure={value}
        figureStyle={[styles.figure, { color }, total && styles.strong]}
      />
    </View>
  );
}

/** The classes of assets that gained and lost most. */
export function Movers({ topGain, topLoss }: Pick<PeriodChange, 'topGain' | 'topLoss'>) {
  const t = useText();
  const { money } = useApp();
  const signed = useSigned(money);
  // Each tile's colours are fixed by its kind. This works because `topGain` is only set for a gain
  // above 0 and `topLoss` only for a loss.
  const movers = [
    { row: topGain, label: t('reports.topGain'), ink: colors.positive, ground: colors.positiveSoft },
    { row: topLoss, label: t('reports.topLoss'), ink: colors.danger, ground: colors.dangerSoft },
  ];
  // Comes after the hooks, which must run on every render. With only one of the two, its tile
  // takes the whole width.
  if (!topGain && !topLoss) return null;
  return (
    <View style={styles.movers}>
      {movers.map(
        ({ row, label, ink, ground }) =>
          row && (
            <View key={label} style={[styles.mover, { backgroundColor: ground }]}>
              <Text style={[text.fine, { color: ink }]}>{label}</Text>
              <Text numberOfLines={2} style={text.title}>
                {classLabel(t, row.category)}
              </Text>
              <FitText style={[styles.figure, { color: ink }]}>{signed(row.revalPnl)}</FitText>
            </View>
          ),
      )}
    </View>
  );
}

/** Four columns have no room for the largest letters. */
const TABLE_SCALE = 1.3;

/**
 * In the order of the `cells` in each row below. Headings and figures are matched by place alone,
 * so a column added or moved here has to change there as well.
 */
const COLUMNS = ['reports.colContrib', 'reports.colReval', 'reports.colClose'] as const;

/**
 * One row for each class, so categories must not repeat in `rows`: they serve as keys. In large
 * text the name moves to a line of its own and the three figures wrap below it.
 */
export function ClassTable({ rows }: { rows: readonly AttributionRow[] }) {
  const t = useText();
  const { moneyShort } = useApp();
  const signed = useSigned(moneyShort);
  const toneOf = useTone();
  const large = useLargeText();
  // Shared by the heading and the body rows, so that their columns line up. The heading's empty
  // first cell is left out in large text, where names no longer take up a column.
  const row = [styles.tableRow, large && styles.wrapped];
  return (
    <Section title={t('reports.byClassTitle')}>
      {rows.length === 0 ? (
        <Text style={text.muted}>{t('reports.noClassData')}</Text>
      ) : (
        <View role="table" aria-label={t('reports.byClassTitle')}>
          <View role="row" style={row}>
            {!large && <View role="cell" style={styles.name} />}
            {COLUMNS.map((column) => (
              <View key={column} role="columnheader" style={styles.cell}>
                <FitText maxFontSizeMultiplier={TABLE_SCALE} style={styles.column}>
                  {t(column)}
                </FitText>
              </View>
            ))}
          </View>
          {rows.map(({ category, contrib, revalPnl, close }) => {
            const label = classLabel(t, category);
            // Contributions get plain signs and slate, as in the steps above; only the gain is
            // coloured by its direction. The closing value is a total, not a change, and has no
            // sign.
            const cells = [
              { value: signed(contrib, SIGNS), color: colors.slate },
              { value: signed(revalPnl), color: toneOf(revalPnl) },
              { value: moneyShort(close), color: colors.ink },
            ];
            // Screen readers get the class and each figure with its column heading, since a figure
            // alone would not say what it is.
            return (
              <View
                key={category}
                {...spokenRow(
                  label,
                  cells.map(({ value }, place) => [t(COLUMNS[place]!), value]),
                )}
                style={[row, styles.ruled]}
              >
                <Text
                  role="rowheader"
                  numberOfLines={2}
                  maxFontSizeMultiplier={TABLE_SCALE}
                  style={[styles.name, large && styles.ownLine, styles.strong]}
                >
                  {label}
                </Text>
                {cells.map((cell, place) => (
                  <Cell key={COLUMNS[place]} {...cell} />
                ))}
              </View>
            );
          })}
        </View>
      )}
    </Section>
  );
}

/**
 * Letters grow to 1.3 times at most, as in the headings, and `FitText` is left to deal with what
 * is still too wide.
 */
const Cell = ({ value, color }: { value: string; color: string }) => (
  <View role="cell" style={styles.cell}>
    <FitText maxFontSizeMultiplier={TABLE_SCALE} style={[styles.cellText, { color }]}>
      {value}
    </FitText>
  </View>
);

/**
 * Several of these are laid over one another, and the later one wins: `ownLine` must follow `name`
 * to undo its share of the row, and `strong` must follow `figure`. For the same reason `text.num`
 * is spread before the sizes that replace its own.
 */
const styles = StyleSheet.create({
  step: { justifyContent: 'center', minHeight: 40, paddingVertical: spacing.xs },
  result: { marginTop: spacing.sm, borderTopWidth: 1, borderTopColor: colors.border, minHeight: 48 },
  strong: { fontFamily: fontFamily.semibold, color: colors.ink },
  figure: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold },
  movers: { flexDirection: 'row', gap: spacing.md },
  mover: { flex: 1, minWidth: 0, gap: 2, padding: spacing.md, borderRadius: radius.lg },
  tableRow: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 40,
    paddingVertical: 6,
  },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  name: { flex: 1.6, minWidth: 0, fontSize: font.small },
  // In large text a name stands above its figures.
  wrapped: { flexWrap: 'wrap', rowGap: 0 },
  ownLine: { flex: 0, flexBasis: '100%' },
  cell: { flex: 1, minWidth: 0, alignItems: 'flex-end' },
  column: {
    fontSize: 11,
    fontFamily: fontFamily.semibold,
    color: colors.tertiary,
    textAlign: 'right',
    textTransform: 'uppercase',
  },
  cellText: { ...text.num, fontSize: font.small, fontFamily: fontFamily.semibold, textAlign: 'right' },
});
