import { StyleSheet, View } from 'react-native';

import { colors, onForest } from './theme';

type ProgressBarProps = {
  percent: number;
  height: number;
  onDark?: boolean;
  /** For screen readers, where no text beside it says the same. */
  label?: string;
};

/** How much of a whole is reached. */
export function ProgressBar({ percent, height, onDark = false, label }: ProgressBarProps) {
  const shape = { height, borderRadius: height / 2 };
  const spoken =
    label &&
    ({ accessible: true, role: 'progressbar', 'aria-label': label, 'aria-valuenow': percent } as const);
  return (
    <View {...spoken} style={[styles.track, shape, onDark && styles.dark]}>
      <View style={[shape, { width: `${percent}%` }, onDark ? styles.bright : styles.filled]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { overflow: 'hidden', backgroundColor: colors.neutral },
  dark: { backgroundColor: 'rgba(255,255,255,0.18)' },
  filled: { backgroundColor: colors.forest },
  bright: { backgroundColor: onForest.cta },
});
