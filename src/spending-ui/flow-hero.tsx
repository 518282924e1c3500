import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { type Translate, useText } from '@/i18n/text';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useSplitChartWidth } from '@/ui/responsive';
import { font, fontFamily, netWorthHero, onForest, radius, spacing, text } from '@/ui/theme';

export type HeroRow = {
  key: string;
  label: string;
  value: string;
  /** The result under a line. */
  strong?: boolean;
  /** What the label means, for who asks by pressing it. */
  meaning?: string;
};

type FlowHeroProps = {
  rangeLabel: string;
  rows: readonly HeroRow[];
  /** Money that moved without being income or spending. */
  extra?: readonly HeroRow[];
  footnote: string | null;
  chart: ReactNode;
  /** Always shown, in place of a button that unfolds it. */
  chartInline?: boolean;
};

/** The dark card that opens the figures of the spending screens. */
export function FlowHero({
  rangeLabel,
  rows,
  extra = [],
  footnote,
  chart,
  chartInline = false,
}: FlowHeroProps) {
  return (
    <View style={styles.card}>
      <LinearGradient
        colors={netWorthHero}
        start={{ x: 0.15, y: 0 }}
        end={{ x: 0.85, y: 1 }}
        style={styles.ground}
      />
      <Text style={styles.range}>{rangeLabel}</Text>
      {rows.length + extra.length > 0 && (
        <View style={styles.rows}>
          {rows.map((row) => (
            <Line key={row.key} row={row} />
          ))}
          {extra.length > 0 && <View style={styles.rule} />}
          {extra.map((row) => (
            <Line key={row.key} row={row} />
          ))}
        </View>
      )}
      {chartInline && chart}
      {footnote ? <Text style={styles.note}>{footnote}</Text> : null}
      {!chartInline && chart ? <Unfolding>{chart}</Unfolding> : null}
    </View>
  );
}

function Line({ row: { label, value, strong, meaning } }: { row: HeroRow }) {
  const [open, setOpen] = useState(false);
  const line = (
    <FigureRow figure={<FitText style={styles.value}>{value}</FitText>}>
      <View style={styles.name}>
        <Text numberOfLines={2} style={[styles.label, strong && styles.strong]}>
          {label}
        </Text>
        {meaning && <Icon name="Info" size={16} color={onForest.muted} />}
      </View>
    </FigureRow>
  );
  return (
    <>
      {strong && <View style={styles.rule} />}
      {meaning ? (
        <Pressable
          accessibilityRole="button"
          aria-expanded={open}
          onPress={() => setOpen(!open)}
          style={({ pressed }) => [styles.line, styles.asked, pressed && styles.pressed]}
        >
          {line}
        </Pressable>
      ) : (
        <View style={styles.line}>{line}</View>
      )}
      {open && <Text style={styles.note}>{meaning}</Text>}
    </>
  );
}

function Unfolding({ children }: { children: ReactNode }) {
  const t = useText();
  const [open, setOpen] = useState(false);
  return (
    <>
      <Pressable
        accessibilityRole="button"
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={({ pressed }) => [styles.toggle, pressed && styles.pressed]}
      >
        <Icon name="ChartLine" size={18} color={onForest.text} />
        <Text style={styles.toggleLabel}>{t(open ? 'flow.txn.hideChart' : 'flow.txn.showChart')}</Text>
        <Icon name={open ? 'CaretDown' : 'CaretRight'} size={16} color={onForest.text} />
      </Pressable>
      {open && children}
    </>
  );
}

/** What a chart has on the card, which stands in a column of its own on wide windows. */
export const useHeroChartWidth = () => useSplitChartWidth(2 * (spacing.md + CARD_PADDING));

export type LegendItem = { key: string; label: string; color: string; dashed?: boolean };

/** Names the lines of a chart on the card. */
export function HeroLegend({ items }: { items: readonly LegendItem[] }) {
  return (
    <View style={styles.legend}>
      {items.map(({ key, label, color, dashed }) => (
        <View key={key} style={styles.legendItem}>
          {dashed ? (
            <View style={[styles.dashes, { borderColor: color }]} />
          ) : (
            <View style={[styles.dot, { backgroundColor: color }]} />
          )}
          <Text style={styles.legendLabel}>{label}</Text>
        </View>
      ))}
    </View>
  );
}

/** The extra rows for money that came in or went out without being income or spending. */
export function otherExtra(
  otherIn: number,
  otherOut: number,
  t: Translate,
  money: (amount: number) => string,
): HeroRow[] {
  return [
    {
      key: 'otherIn',
      label: t('flow.overview.otherIn'),
      amount: otherIn,
      meaning: t('flow.overview.otherInNote'),
    },
    {
      key: 'otherOut',
      label: t('flow.overview.otherOut'),
      amount: otherOut,
      meaning: t('flow.overview.otherOutNote'),
    },
  ].flatMap(({ amount, ...row }) => (amount > 0 ? { ...row, value: money(amount) } : []));
}

const CARD_PADDING = spacing.lg;

const styles = StyleSheet.create({
  // Not clipped: what the chart says of a day reaches above the card.
  card: { gap: spacing.md, padding: CARD_PADDING },
  ground: { position: 'absolute', inset: 0, borderRadius: radius.xl, overflow: 'hidden' },
  range: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: onForest.faint },
  rows: { gap: 10 },
  rule: { height: StyleSheet.hairlineWidth, backgroundColor: onForest.faint, opacity: 0.5 },
  line: { flexDirection: 'row' },
  name: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  // What a finger meets reaches halfway into the gaps beside it, and as far beyond.
  asked: { marginVertical: -10, paddingVertical: 10 },
  label: {
    flexShrink: 1,
    fontSize: font.small,
    fontFamily: fontFamily.regular,
    color: onForest.muted,
  },
  strong: { fontFamily: fontFamily.medium, color: onForest.text },
  value: {
    ...text.num,
    fontSize: font.body,
    fontFamily: fontFamily.bold,
    color: onForest.text,
    textAlign: 'right',
  },
  note: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: onForest.faint },
  toggle: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: radius.pill,
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  pressed: { opacity: 0.6 },
  toggleLabel: { flex: 1, fontSize: font.small, fontFamily: fontFamily.medium, color: onForest.text },
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.md, rowGap: spacing.sm },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dashes: { width: 16, borderTopWidth: 2, borderStyle: 'dashed' },
  dot: { width: 10, height: 10, borderRadius: 5 },
  legendLabel: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: onForest.muted },
});
