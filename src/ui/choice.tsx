import { Children, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/icon';
import { useLargeText } from '@/ui/large-text';
import { colors, spacing } from '@/ui/theme';

export const CHOICE_SIZE = 24;

/** A mark only: the row that holds it takes the tap and tells its state. */
export function Checkbox({ checked }: { checked: boolean }) {
  return (
    <View style={[styles.mark, styles.square, checked && styles.checked]}>
      {checked && <Icon name="Check" size={14} weight="bold" color={colors.forest} />}
    </View>
  );
}

/** A mark only, like `Checkbox`. */
export function Radio({ checked }: { checked: boolean }) {
  return <View style={[styles.mark, styles.round, checked && styles.checked]} />;
}

/** Fields side by side in equal shares, their boxes on one line however their labels wrap. */
export function FieldRow({ children }: { children: ReactNode }) {
  const stacked = useLargeText();
  return (
    <View style={stacked ? styles.stack : styles.row}>
      {Children.toArray(children).map((child, place) => (
        <View key={isValidElement(child) ? child.key : place} style={!stacked && styles.cell}>
          {child}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    width: CHOICE_SIZE,
    height: CHOICE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderColor: colors.border,
    backgroundColor: colors.white,
  },
  square: { borderRadius: 6, borderWidth: 1.5 },
  round: { borderRadius: CHOICE_SIZE / 2, borderWidth: 2 },
  checked: { backgroundColor: colors.brightGreen, borderColor: colors.green },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.md },
  stack: { gap: spacing.md },
  cell: { flex: 1, minWidth: 0 },
});
