import { StyleSheet, Text } from 'react-native';

import type { LineEndProps } from '@/ui/line-end';

/** A browser cuts a line where it ends: on the left only in a line that runs to the left. */
export function LineEnd({ style, children }: LineEndProps) {
  return (
    <Text numberOfLines={1} style={[style, styles.line]}>
      <bdi dir="ltr">{children}</bdi>
    </Text>
  );
}

const styles = StyleSheet.create({ line: { writingDirection: 'rtl' } });
