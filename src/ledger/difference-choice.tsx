import { StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { fieldStyles } from '@/ui/field';
import { spacing } from '@/ui/theme';

type DifferenceChoiceProps = {
  /** Else it is interest. */
  moved: boolean;
  onChoose: (moved: boolean) => void;
  /** Which account it is about, where there are several. */
  among?: string;
};

/** Where an account's new balance comes from. */
export function DifferenceChoice({ moved, onChoose, among }: DifferenceChoiceProps) {
  const t = useText();
  const question = t('revalue.difference');
  return (
    <View role="group" aria-label={among ? `${question} ${among}` : question} style={styles.group}>
      <Text style={fieldStyles.label}>{question}</Text>
      <View style={styles.chips}>
        <Chip label={t('revalue.moved')} active={moved} onPress={() => onChoose(true)} />
        <Chip label={t('revalue.interest')} active={!moved} onPress={() => onChoose(false)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
