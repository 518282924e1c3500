import { StyleSheet, Text } from 'react-native';

import { colors, text } from '@/ui/theme';

/** Says under a field, while the person types, why the form cannot be saved like this. */
export function FieldWarning({ children }: { children: string }) {
  return (
    <Text accessibilityLiveRegion="polite" style={styles.warning}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ warning: { ...text.fine, color: colors.danger } });
