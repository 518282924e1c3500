import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from '@/ui/icon';
import { colors, font, fontFamily, radius, text } from '@/ui/theme';

const tones = {
  neutral: { fill: colors.neutral, ink: colors.slate },
  gain: { fill: colors.positiveSoft, ink: colors.positive },
  loss: { fill: colors.dangerSoft, ink: colors.danger },
} as const;

export function Badge({ label, tone = 'neutral' }: { label: string; tone?: keyof typeof tones }) {
  return (
    <View style={[styles.badge, { backgroundColor: tones[tone].fill }]}>
      <Text style={[styles.badgeLabel, text.num, { color: tones[tone].ink }]}>{label}</Text>
    </View>
  );
}

type ChipProps = {
  label: string;
  active: boolean;
  onPress: () => void;
  /** Before the label of a chip that opens something; a caret follows it. */
  icon?: IconName;
};

export function Chip({ label, active, onPress, icon }: ChipProps) {
  const ink = active ? colors.brightGreen : colors.slate;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ selected: active }}
      aria-pressed={active}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, pressed && styles.pressed, active && styles.active]}
    >
      {icon && <Icon name={icon} size={16} color={ink} />}
      <Text style={[styles.chipLabel, active && styles.activeLabel]}>{label}</Text>
      {icon && <Icon name="CaretDown" size={12} color={ink} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  badge: { alignSelf: 'flex-start', paddingVertical: 3, paddingHorizontal: 10, borderRadius: radius.pill },
  badgeLabel: { fontSize: font.tiny, fontFamily: fontFamily.bold },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.cloud },
  active: { backgroundColor: colors.forest, borderColor: colors.forest },
  chipLabel: { fontSize: font.small, fontFamily: fontFamily.medium, color: colors.slate },
  activeLabel: { fontFamily: fontFamily.semibold, color: colors.brightGreen },
});
