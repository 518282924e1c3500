/*
 * Draws a bold check mark on a green circle; the corner radius of 12 is half the side of 24, so
 * the two must change together.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/icon';
import { colors } from '@/ui/theme';

/** Marks the chosen row of a list. */
export function SelectedMark() {
  return (
    <View style={styles.mark}>
      <Icon name="Check" weight="bold" size={14} color={colors.forest} />
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brightGreen,
  },
});
