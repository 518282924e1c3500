import { StyleSheet } from 'react-native';

import { Said } from '@/ui/said';
import { colors, text } from '@/ui/theme';

/** Says under a field, while the person types, why the form cannot be saved like this. */
export function FieldWarning({ children }: { children: string }) {
  return <Said style={styles.warning}>{children}</Said>;
}

const styles = StyleSheet.create({ warning: { ...text.fine, color: colors.danger } });
