import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

export type InfoRow = {
  label: string;
  /** A row without one is left out. */
  value: string | null | undefined;
  /** Before the value. */
  picture?: ReactNode;
  /** Figures stand in digits of equal width. */
  figure?: boolean;
  onPress?: () => void;
};

/** What is known of a record, a line each: the label at the left, its value at the right, below it when it is long. */
export function InfoRows({ rows }: { rows: readonly (InfoRow | null | false)[] }) {
  const shown = rows.flatMap((row) => (row && row.value ? [{ ...row, value: row.value }] : []));
  return (
    <View style={styles.rows}>
      {shown.map(({ onPress, ...row }, place) =>
        onPress ? (
          <Pressable
            key={`${place} ${row.label}`}
            accessibilityRole="link"
            onPress={onPress}
            style={({ pressed }) => [styles.row, place > 0 && styles.ruled, pressed && styles.pressed]}
          >
            <Line {...row} />
            <Icon name="CaretRight" size={16} color={colors.slate} />
          </Pressable>
        ) : (
          <View key={`${place} ${row.label}`} style={[styles.row, place > 0 && styles.ruled]}>
            <Line {...row} />
          </View>
        ),
      )}
    </View>
  );
}

function Line({ label, value, picture, figure = false }: InfoRow) {
  return (
    <View style={styles.line}>
      <Text style={[text.paragraph, picture != null && styles.besidePicture]}>{label}</Text>
      <View style={styles.valueBox}>
        {picture}
        <Text selectable style={[styles.value, figure && styles.figure]}>
          {value}
        </Text>
      </View>
    </View>
  );
}

const ROW_PADDING = 12;

const styles = StyleSheet.create({
  // What surrounds them keeps its own distance from the first and the last.
  rows: { marginVertical: -ROW_PADDING },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingVertical: ROW_PADDING },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  pressed: { opacity: 0.6 },
  line: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: spacing.md,
    rowGap: 2,
  },
  besidePicture: { lineHeight: 24 },
  valueBox: {
    flexShrink: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    marginLeft: 'auto',
  },
  value: {
    flexShrink: 1,
    minWidth: 0, // A web address has nowhere to break, and would run out of the card.
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  figure: { fontVariant: ['tabular-nums'] },
});
