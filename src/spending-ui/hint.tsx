/*
 * Shows a short note in an InfoBox, in the warning tone and colour when asked, and adds a link
 * below the text if an action is given, whose title and handler are spread straight into the
 * TextLink.
 */
import { StyleSheet, Text } from 'react-native';

import { InfoBox } from '@/ui/info-box';
import { TextLink } from '@/ui/text-link';
import { colors, text } from '@/ui/theme';

type HintProps = { text: string; warning?: boolean; action?: { title: string; onPress: () => void } };

/** What an entry does elsewhere or why it cannot, or what may be missing. */
export function Hint({ text, warning = false, action }: HintProps) {
  return (
    <InfoBox tone={warning ? 'warning' : 'neutral'} style={styles.box}>
      <Text style={[styles.text, warning && styles.warning]}>{text}</Text>
      {action && <TextLink atStart {...action} />}
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  box: { paddingVertical: 12 },
  text: text.paragraph,
  warning: { color: colors.warning },
});
