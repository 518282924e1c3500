import { Pressable, StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';

import { colors, font, fontFamily } from '@/ui/theme';

type TextLinkProps = {
  title: string;
  /** What it acts on, where several of the same title stand on a screen. */
  of?: string;
  onPress: () => void;
  disabled?: boolean;
  danger?: boolean;
  /** At the left edge, below other texts, in place of the middle. */
  atStart?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** An action written as underlined text. */
export function TextLink({
  title,
  of,
  onPress,
  disabled = false,
  danger = false,
  atStart = false,
  style,
}: TextLinkProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={of === undefined ? undefined : `${title}: ${of}`}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [
        styles.area,
        atStart && styles.start,
        pressed && styles.pressed,
        disabled && styles.disabled,
        style,
      ]}
    >
      <Text style={[styles.title, atStart && styles.startTitle, danger && styles.danger]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  area: { minHeight: 36, alignSelf: 'center', justifyContent: 'center' },
  start: { alignSelf: 'flex-start' },
  pressed: { opacity: 0.6 },
  disabled: { opacity: 0.4 },
  title: {
    fontSize: font.body,
    fontFamily: fontFamily.semibold,
    color: colors.link,
    textAlign: 'center',
    textDecorationLine: 'underline',
  },
  startTitle: { textAlign: 'left' },
  danger: { color: colors.danger },
});
