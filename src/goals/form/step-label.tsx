import { StyleSheet, Text } from 'react-native';

import { useText } from '@/i18n/text';
import { colors, font, fontFamily } from '@/ui/theme';

/** Where one is on the way to a new goal. */
export function StepLabel({ step }: { step: 1 | 2 }) {
  const t = useText();
  return <Text style={styles.label}>{t('goals.stepOf', { n: step, total: 2 })}</Text>;
}

const styles = StyleSheet.create({
  label: { fontSize: font.tiny, fontFamily: fontFamily.medium, letterSpacing: 0.8, color: colors.tertiary },
});
