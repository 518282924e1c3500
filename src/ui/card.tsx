import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { cardFrame, colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type BoxProps = { children: ReactNode; style?: StyleProp<ViewStyle> };

export function Card({ children, style }: BoxProps) {
  return <View style={[styles.card, style]}>{children}</View>;
}

type KpiCardProps = {
  label: string;
  value: string;
  /** Smaller where several stand together and one of them is long. */
  valueSize?: number;
  tone?: 'default' | 'positive' | 'danger';
  deltaLabel?: string;
  /** The arrow before the delta; none for null. */
  deltaUp?: boolean | null;
  deltaTone?: 'positive' | 'danger';
  /** Without a frame of its own, inside another card. */
  flat?: boolean;
};

export function KpiCard({
  label,
  value,
  valueSize = font.h4,
  tone = 'default',
  deltaLabel,
  deltaUp = null,
  deltaTone,
  flat = false,
}: KpiCardProps) {
  const pill = deltaUp === null ? pills.neutral : pills[deltaTone ?? 'positive'];
  const arrow = deltaUp === null ? '' : deltaUp ? '▲ ' : '▼ ';
  return (
    <View style={[styles.kpi, !flat && styles.card]}>
      <Text style={styles.label}>{label}</Text>
      <FitText style={[styles.value, values[tone], { fontSize: valueSize }]}>{value}</FitText>
      {deltaLabel ? (
        <View style={[styles.pill, { backgroundColor: pill.fill }]}>
          <Text style={[styles.pillText, { color: pill.ink }]}>{arrow + deltaLabel}</Text>
        </View>
      ) : null}
    </View>
  );
}

const pills = {
  neutral: { fill: colors.neutral, ink: colors.slate },
  positive: { fill: colors.positiveSoft, ink: colors.positive },
  danger: { fill: colors.dangerSoft, ink: colors.danger },
} as const;

const values = StyleSheet.create({
  default: { color: colors.ink },
  positive: { color: colors.positive },
  danger: { color: colors.danger },
});

const styles = StyleSheet.create({
  card: {
    padding: spacing.md,
    ...cardFrame,
  },
  kpi: { flex: 1, minWidth: 0 },
  label: { ...text.muted, marginBottom: 4 },
  value: { fontFamily: fontFamily.bold },
  pill: {
    alignSelf: 'flex-start',
    marginTop: 6,
    paddingVertical: 2,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.pill,
  },
  pillText: { fontSize: font.tiny, fontFamily: fontFamily.bold },
});
