import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { colors, radius } from '@/ui/theme';

const fills = {
  neutral: colors.neutral,
  mint: colors.mint,
  danger: colors.dangerSoft,
  warning: colors.warningSoft,
} as const;

type InfoBoxProps = { tone?: keyof typeof fills; children?: ReactNode; style?: StyleProp<ViewStyle> };

export function InfoBox({ tone = 'neutral', children, style }: InfoBoxProps) {
  return <View style={[styles.box, { backgroundColor: fills[tone] }, style]}>{children}</View>;
}

const styles = StyleSheet.create({ box: { gap: 8, padding: 16, borderRadius: radius.md } });
