import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { useMostLines } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { colors, edgeInHighContrast, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import type { Change, FigureTone } from './key-figures';

const tones = {
  default: colors.ink,
  positive: colors.positive,
  danger: colors.danger,
} as const satisfies Record<FigureTone, string>;

type WidePillProps = { label: string; onPress: () => void; primary?: boolean };

export function WidePill({ label, onPress, primary = false }: WidePillProps) {
  return (
    <PressScale
      accessibilityRole="button"
      hitSlop={4}
      onPress={onPress}
      style={[styles.pill, primary && styles.primary]}
    >
      <Text style={styles.pillLabel}>{label}</Text>
    </PressScale>
  );
}

type WideStatProps = {
  label: string;
  value: string;
  tone?: FigureTone;
  change?: Change | null;
  first?: boolean;
};

/** One figure of a list, with its change below. */
export function WideStat({ label, value, tone = 'default', change = null, first = false }: WideStatProps) {
  const arrow = change?.up == null ? '' : change.up ? '▲ ' : '▼ ';
  return (
    <View style={[styles.stat, !first && styles.ruled]}>
      <Text style={styles.statLabel}>{label}</Text>
      <View style={styles.statValues}>
        <FitText style={[styles.statValue, { color: tones[tone] }]}>{value}</FitText>
        {change && (
          <Text
            style={[styles.change, { color: change.tone === 'default' ? colors.slate : tones[change.tone] }]}
          >
            {arrow + change.label}
          </Text>
        )}
      </View>
    </View>
  );
}

type WideSectionHeadProps = { title: string; link?: { label: string; onPress: () => void } | null };

export function WideSectionHead({ title, link }: WideSectionHeadProps) {
  return (
    <View style={styles.head}>
      <Text role="heading" aria-level={2} style={styles.title}>
        {title}
      </Text>
      {link && (
        <Pressable
          accessibilityRole="link"
          accessibilityLabel={`${link.label}: ${title}`}
          onPress={link.onPress}
          style={({ pressed }) => [styles.linkArea, pressed && styles.pressed]}
        >
          <Text style={styles.link}>{link.label}</Text>
        </Pressable>
      )}
    </View>
  );
}

type WideRowProps = {
  art: ReactNode;
  title: string;
  sub?: ReactNode;
  value?: string;
  end?: ReactNode;
  onPress?: () => void;
};

/** A picture, a name and what belongs to it. */
export function WideRow({ art, title, sub, value, end, onPress }: WideRowProps) {
  const lines = useMostLines(2);
  const content = (
    <>
      {art}
      <View style={styles.rowTexts}>
        <Text numberOfLines={lines} style={styles.rowTitle}>
          {title}
        </Text>
        {sub}
      </View>
      {value !== undefined && (
        <View style={styles.rowValueBox}>
          <FitText style={styles.rowValue}>{value}</FitText>
        </View>
      )}
      {end}
    </>
  );
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pill: {
    height: 40,
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderRadius: radius.pill,
    backgroundColor: colors.mint,
    ...edgeInHighContrast,
  },
  primary: { backgroundColor: colors.brightGreen },
  pillLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  stat: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'space-between',
    gap: spacing.md,
    paddingVertical: 14,
  },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  statLabel: { ...text.muted, flex: 1, lineHeight: 22 },
  statValues: { flexShrink: 1, maxWidth: '62%', alignItems: 'flex-end', gap: 2 },
  statValue: {
    ...text.num,
    maxWidth: '100%',
    fontSize: font.body,
    lineHeight: 22,
    fontFamily: fontFamily.bold,
  },
  change: { fontSize: font.tiny, fontFamily: fontFamily.medium },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: spacing.md },
  title: { ...text.h3, flexShrink: 1 },
  // Browsers know no `hitSlop`, and tablets open this page in one.
  linkArea: { padding: 12, margin: -12 },
  link: {
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.link,
    textDecorationLine: 'underline',
  },
  pressed: { opacity: 0.6 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44 },
  rowTexts: { flex: 1, minWidth: 0, gap: 2 },
  rowTitle: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
  rowValueBox: { flexShrink: 0, maxWidth: '50%' },
  rowValue: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.bold,
    color: colors.ink,
    textAlign: 'right',
  },
});
