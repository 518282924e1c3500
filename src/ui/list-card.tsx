import type { ReactNode } from 'react';
import { type ColorValue, Pressable, StyleSheet, Text, View } from 'react-native';

import { FigureLine } from '@/ui/figure-row';
import { Icon } from '@/ui/icon';
import { useMostLines } from '@/ui/large-text';
import { lazyItem } from '@/ui/offscreen';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { cardFrame, colors, font, fontFamily, spacing, text } from '@/ui/theme';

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
  const pictureRow = usePictureRow();
  const [titleLines, subLines] = [useMostLines(2), useMostLines(3)];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={a11y}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.card, lazyItem(), pressed && styles.pressed]}
    >
      <View style={[styles.top, pictureRow]}>
        <RowPicture>{thumb}</RowPicture>
        <View style={styles.texts}>
          <View style={styles.titleRow}>
            <Text numberOfLines={titleLines} style={styles.title}>
              {title}
            </Text>
            {right}
          </View>
          {sub ? (
            <Text numberOfLines={subLines} style={styles.sub}>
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
          {stats.map((stat) => (
            <Stat key={stat.label} {...stat} />
          ))}
        </View>
      )}
    </Pressable>
  );
}

function Stat({ label, value, strong, color }: CardStat) {
  return (
    <FigureLine
      label={label}
      labelStyle={text.muted}
      figure={value}
      figureStyle={[styles.figure, text.num, strong && styles.strong, color !== undefined && { color }]}
    />
  );
}

type BasicRowProps = { label: string; value: string; strong?: boolean };

export function BasicRow({ label, value, strong = false }: BasicRowProps) {
  return (
    <FigureLine
      label={label}
      labelStyle={[text.muted, strong && styles.strongLabel]}
      figure={value}
      figureStyle={[styles.figure, text.num, strong && styles.strong]}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1, // As high as its neighbours in a grid.
    gap: spacing.md,
    padding: spacing.md,
    ...cardFrame,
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
  title: { ...text.title, maxWidth: '100%', flexShrink: 1 },
  sub: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  stats: { gap: spacing.sm },
  strongLabel: { fontFamily: fontFamily.semibold, color: colors.ink },
  figure: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.ink, textAlign: 'right' },
  strong: { fontFamily: fontFamily.bold },
});
