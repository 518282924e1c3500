import { StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import { useSizeOfAll } from '@/ui/fit-scale';
import { FitText } from '@/ui/fit-text';
import { useChartWidth } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type Side = { label: string; value: string; danger?: boolean };

type SplitBarProps = {
  left: Side;
  right: Side;
  /** What the left side has of the whole, in whole percent. */
  leftPct: number;
  leftColor: string;
  a11y: string;
};

/** So narrow a part still has room for its figure. */
const NARROWEST = 14;

/** What was used and what is left, as two figures over one bar. */
export function SplitBar({ left, right, leftPct, leftColor, a11y }: SplitBarProps) {
  const { pct } = useNumberFormat();
  // Between the sides of the page, of the card and of this box, and the gap.
  const room = (useChartWidth(2 * spacing.md) - 5 * spacing.md) / 2;
  const size = useSizeOfAll([left.value, right.value], room, font.body);
  const parts = [
    { share: leftPct, fill: leftColor, ink: colors.white },
    { share: 100 - leftPct, fill: colors.brightGreen, ink: colors.forest },
  ];
  return (
    <View style={styles.box}>
      <View style={styles.sides}>
        <Figure {...left} size={size} />
        <Figure {...right} size={size} end />
      </View>
      <View accessible accessibilityRole="image" accessibilityLabel={a11y} style={styles.bar}>
        {parts.map(
          ({ share, fill, ink }) =>
            share > 0 && (
              <View
                key={fill}
                style={[styles.part, { flexGrow: Math.max(share, NARROWEST), backgroundColor: fill }]}
              >
                <Text allowFontScaling={false} style={[styles.share, { color: ink }]}>
                  {pct(share, 0)}
                </Text>
              </View>
            ),
        )}
      </View>
    </View>
  );
}

function Figure({ label, value, danger, size, end }: Side & { size: number; end?: boolean }) {
  return (
    <View style={[styles.side, end && styles.end]}>
      <Text style={text.fine}>{label}</Text>
      <FitText
        style={[text.title, { fontSize: size }, end && styles.endText, danger && { color: colors.danger }]}
      >
        {value}
      </FitText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: 12, padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.cloud },
  sides: { flexDirection: 'row', gap: spacing.md },
  side: { flex: 1, minWidth: 0, gap: 2 },
  end: { alignItems: 'flex-end' },
  endText: { textAlign: 'right' },
  bar: { flexDirection: 'row', gap: 4, height: 36 },
  part: {
    flexBasis: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.sm,
  },
  share: { fontSize: font.small, fontFamily: fontFamily.semibold },
});
