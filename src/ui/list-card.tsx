import type { ReactNode } from 'react';
import { type ColorValue, Pressable, StyleSheet, Text, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { lazyItem } from '@/ui/offscreen';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

export type CardStat = { label: string; value: string; strong?: boolean; color?: ColorValue };

type ListCardProps = {
  thumb: ReactNode;
  title: string;
  /** Beside the title. */
  right?: ReactNode;
  sub?: string;
  /** One more line under it. */
  detail?: ReactNode;
  /** A progress bar, say. */
  track?: ReactNode;
  stats: readonly CardStat[];
  onPress?: () => void;
  a11y?: string;
};

/** One budget, debt or repeated payment of a list, with its figures. */
export function ListCard({ thumb, title, right, sub, detail, track, stats, onPress, a11y }: ListCardProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={a11y}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.card, lazyItem, pressed && styles.pressed]}
    >
      <View style={styles.top}>
        {thumb}
        <View style={styles.texts}>
          <View style={styles.titleRow}>
            <Text numberOfLines={2} style={styles.title}>
              {title}
            </Text>
            {right}
          </View>
          {sub ? (
            <Text numberOfLines={3} style={styles.sub}>
              {sub}
            </Text>
          ) : null}
          {detail}
        </View>
        {onPress && <Icon name="CaretRight" size={18} color={colors.tertiary} />}
      </View>
      {track}
      {stats.length > 0 && (
        <View style={styles.stats}>
          {stats.map(({ label, value, strong, color }) => (
            <View key={label} style={styles.row}>
              <Text style={styles.label}>{label}</Text>
              <Value strong={strong} color={color}>
                {value}
              </Value>
            </View>
          ))}
        </View>
      )}
    </Pressable>
  );
}

function Value({ strong, color, children }: { strong?: boolean; color?: ColorValue; children: string }) {
  return (
    <View style={styles.value}>
      <FitText style={[styles.figure, text.num, strong && styles.strong, color !== undefined && { color }]}>
        {children}
      </FitText>
    </View>
  );
}

export function BasicRow({
  label,
  value,
  strong = false,
}: {
  label: string;
  value: string;
  strong?: boolean;
}) {
  return (
    <View style={styles.row}>
      <Text style={[styles.label, strong && styles.strongLabel]}>{label}</Text>
      <Value strong={strong}>{value}</Value>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1, // As high as its neighbours in a grid.
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
  },
  pressed: { transform: [{ scale: 0.98 }] },
  top: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  // What stands beside a long title goes below it.
  titleRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.sm,
    rowGap: 4,
  },
  title: {
    maxWidth: '100%',
    flexShrink: 1,
    fontSize: font.body,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
  },
  sub: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  stats: { gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  // It wraps before the figure shrinks.
  label: { flex: 1, fontSize: font.small, fontFamily: fontFamily.regular, color: colors.slate },
  strongLabel: { fontFamily: fontFamily.semibold, color: colors.ink },
  value: { maxWidth: '75%', flexShrink: 1 },
  figure: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.ink, textAlign: 'right' },
  strong: { fontFamily: fontFamily.bold },
});
