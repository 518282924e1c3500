import { StyleSheet, Text } from 'react-native';

import { InfoBox } from '@/ui/info-box';
import { colors, text } from '@/ui/theme';

/** One sentence on what an entry does elsewhere, or why it cannot. */
export function Hint({ text, warning = false }: { text: string; warning?: boolean }) {
  return (
    <InfoBox tone={warning ? 'warning' : 'neutral'} style={styles.box}>
      <Text style={[styles.text, warning && styles.warning]}>{text}</Text>
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  box: { paddingVertical: 12 },
  text: text.paragraph,
  warning: { color: colors.warning },
});
