import { Pressable, StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';

import { colors, font, fontFamily } from '@/ui/theme';

type TextLinkProps = {
  title: string;
  /** What it acts on, where several of the same title stand on a screen. */
  of?: string;
  onPress: () => void;
  disabled?: boolean;
  danger?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** An action written as underlined text. */
export function TextLink({ title, of, onPress, disabled = false, danger = false, style }: TextLinkProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={of === undefined ? undefined : `${title}: ${of}`}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [styles.area, pressed && styles.pressed, disabled && styles.disabled, style]}
    >
      <Text style={[styles.title, danger && styles.danger]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  area: { minHeight: 36, alignSelf: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  disabled: { opacity: 0.4 },
  title: {
    fontSize: font.body,
    fontFamily: fontFamily.semibold,
    color: colors.link,
    textAlign: 'center',
    textDecorationLine: 'underline',
  },
  danger: { color: colors.danger },
});
