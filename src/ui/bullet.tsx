import { StyleSheet, Text, View } from 'react-native';

import { spacing, text } from '@/ui/theme';

/** One line of a list; what wraps stays beside the dot. */
export function Bullet({ children }: { children: string }) {
  return (
    <View style={styles.point}>
      <Text style={text.paragraph}>•</Text>
      <Text style={[text.paragraph, styles.words]}>{children}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  point: { flexDirection: 'row', gap: spacing.sm },
  words: { flex: 1 },
});
