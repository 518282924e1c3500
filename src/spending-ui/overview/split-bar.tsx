import { StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import { FitText } from '@/ui/fit-text';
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
  const parts = [
    { share: leftPct, fill: leftColor, ink: colors.white },
    { share: 100 - leftPct, fill: colors.brightGreen, ink: colors.forest },
  ];
  return (
    <View style={styles.box}>
      <View style={styles.sides}>
        <Figure {...left} />
        <Figure {...right} end />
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

function Figure({ label, value, danger, end }: Side & { end?: boolean }) {
  return (
    <View style={[styles.side, end && styles.end]}>
      <Text style={text.fine}>{label}</Text>
      <FitText style={[text.title, end && styles.endText, danger && { color: colors.danger }]}>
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
