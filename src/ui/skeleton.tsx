/*
 * Builds a loading screen from named parts, drawn from top to bottom in the order given, each a
 * rough copy of the layout it stands for. The outer view is one accessible element with a loading
 * label, so that a screen reader meets a single busy message and not a pile of blocks.
 */
import { StyleSheet, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { Skeleton } from '@/ui/skeleton-block';
import { colors, radius as radii, spacing } from '@/ui/theme';

/**
 * Each name also serves as the React key on the screen, so `parts` should not hold the same one
 * twice.
 */
export type SkeletonPart = 'summary' | 'chart' | 'cards' | 'list';

/**
 * `count` sets the number of cards and of list rows alike; the summary and the chart ignore it.
 */
type SkeletonScreenProps = { parts?: readonly SkeletonPart[]; count?: number };

/** Stands for a whole screen while its data loads. */
export function SkeletonScreen({ parts = ['summary', 'cards'], count = 3 }: SkeletonScreenProps) {
  const t = useText();
  return (
    <View
      accessible
      role="progressbar"
      aria-busy
      accessibilityLabel={t('common.loading')}
      style={styles.screen}
    >
      {parts.map((part) => (
        <Part key={part} part={part} count={count} />
      ))}
    </View>
  );
}

function Part({ part, count }: { part: SkeletonPart; count: number }) {
  // A count of 3 gives 0, 1 and 2. The places can serve as keys because the rows hold no data and
  // never change order.
  const places = Array.from({ length: count }, (_, place) => place);
  // A new `SkeletonPart` needs its own case here to be drawn.
  switch (part) {
    case 'summary':
      return (
        <Card style={styles.stack}>
          <Skeleton width="40%" height={12} />
          <Skeleton width="65%" height={30} radius={radii.md} />
          <Skeleton width="50%" height={12} />
        </Card>
      );
    case 'chart':
      return <Skeleton height={180} radius={radii.lg} />;
    case 'cards':
      return (
        <View style={styles.stack}>
          {places.map((place) => (
            <SkeletonCard key={place} />
          ))}
        </View>
      );
    case 'list':
      // The line belongs to the top of a row and place 0 goes without, so three rows show two
      // lines.
      return (
        <Card style={styles.stack}>
          {places.map((place) => (
            <View key={place} style={[styles.row, place > 0 && styles.ruled]}>
              <Skeleton width={40} height={40} radius={20} />
              <View style={styles.texts}>
                <Skeleton width="55%" height={13} />
                <Skeleton width="35%" height={11} />
              </View>
              <Skeleton width={72} height={13} />
            </View>
          ))}
        </Card>
      );
  }
}

/**
 * Widths are shares of the row: in the first pair of figures 30% and 28% stand at opposite edges,
 * with 42% left free between them.
 */
function SkeletonCard() {
  return (
    <Card style={styles.stack}>
      <View style={styles.row}>
        <Skeleton width={48} height={48} radius={24} />
        <View style={styles.texts}>
          <Skeleton width="70%" height={14} />
          <Skeleton width="45%" height={12} />
        </View>
      </View>
      <View style={[styles.figures, styles.ruled]}>
        <View style={styles.ends}>
          <Skeleton width="30%" height={12} />
          <Skeleton width="28%" height={12} />
        </View>
        <View style={styles.ends}>
          <Skeleton width="25%" height={12} />
          <Skeleton width="22%" height={12} />
        </View>
      </View>
    </Card>
  );
}

/**
 * `ruled` brings its own padding below the line; the space above the line comes from the `gap` of
 * the surrounding `stack`.
 */
const styles = StyleSheet.create({
  screen: { gap: spacing.lg },
  stack: { gap: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: spacing.sm },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border, paddingTop: spacing.md },
  figures: { gap: 10 },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
});
