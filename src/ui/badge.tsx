import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from '@/ui/icon';
import { colors, font, fontFamily, onForest, radius } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

const tones = {
  neutral: { fill: colors.neutral, ink: colors.slate },
  gain: { fill: colors.positiveSoft, ink: colors.positive },
  loss: { fill: colors.dangerSoft, ink: colors.danger },
} as const;

export function Badge({ label, tone = 'neutral' }: { label: string; tone?: keyof typeof tones }) {
  return (
    <View style={[styles.badge, { backgroundColor: tones[tone].fill }]}>
      <Text style={[styles.badgeLabel, { color: tones[tone].ink }]}>{label}</Text>
    </View>
  );
}

type ChipProps = {
  label: string;
  active: boolean;
  onPress: () => void;
  /** Before the label of a chip that opens something; a caret follows it. */
  icon?: IconName;
  onDark?: boolean;
};

export function Chip({ label, active, onPress, icon, onDark = false }: ChipProps) {
  const look = chipLooks[onDark ? 'dark' : 'light'];
  const { ink, ...ground } = active ? look.active : look.idle;
  return (
    <Pressable
      {...toggled(active)}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        onDark && styles.narrow,
        ground,
        pressed && !active && { backgroundColor: look.pressed },
      ]}
    >
      {icon && <Icon name={icon} size={16} color={ink} />}
      <Text style={[styles.chipLabel, active && styles.activeLabel, { color: ink }]}>{label}</Text>
      {icon && <Icon name="CaretDown" size={12} color={ink} />}
    </Pressable>
  );
}

const chipLooks = {
  light: {
    idle: { ink: colors.slate, borderColor: colors.border, backgroundColor: colors.white },
    active: { ink: colors.brightGreen, borderColor: colors.forest, backgroundColor: colors.forest },
    pressed: colors.cloud,
  },
  dark: {
    idle: { ink: onForest.muted, borderColor: 'rgba(220,245,200,0.3)', backgroundColor: 'transparent' },
    active: { ink: colors.forest, borderColor: colors.brightGreen, backgroundColor: colors.brightGreen },
    pressed: 'rgba(255,255,255,0.1)',
  },
} as const;

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingVertical: 3,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  badgeLabel: { fontSize: font.tiny, fontFamily: fontFamily.bold },
  chip: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  // The dark card of a wide window has room for its whole row only so.
  narrow: { paddingHorizontal: 10 },
  chipLabel: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.medium },
  activeLabel: { fontFamily: fontFamily.semibold },
});
