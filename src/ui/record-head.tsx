import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { colors, spacing, text } from '@/ui/theme';

type RecordHeadProps = {
  /** As large as `HEAD_PICTURE`. */
  picture: ReactNode;
  /** Where the page is not titled by it. */
  name?: string;
  /** What the figure is. */
  label?: string;
  figure: string;
  color?: string;
  /** What the figure means, below it. */
  children?: ReactNode;
};

export const HEAD_PICTURE = 60;

/** What every page of a single record begins with. */
export function RecordHead({ picture, name, label, figure, color = colors.ink, children }: RecordHeadProps) {
  return (
    <View style={styles.head}>
      <View style={styles.picture}>{picture}</View>
      {name !== undefined && (
        <Text numberOfLines={2} style={[text.h3, styles.centred]}>
          {name}
        </Text>
      )}
      {label !== undefined && <Text style={[text.muted, styles.centred]}>{label}</Text>}
      <FitText style={[text.figure, { color }]}>{figure}</FitText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: spacing.xs },
  picture: { marginBottom: spacing.sm },
  centred: { textAlign: 'center' },
});
