/*
 * Draws a round button with a cross that runs the caller's `onPress`; its spoken name is
 * translated, as the icon alone has no words.
 */
import { Pressable, StyleSheet } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { colors } from '@/ui/theme';

/**
 * `hitSlop` widens the touch area on each side of the 44-point circle: 8 makes it 60 across.
 */
type CloseButtonProps = { onPress: () => void; hitSlop: number };

export function CloseButton({ onPress, hitSlop }: CloseButtonProps) {
  const t = useText();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('common.close')}
      hitSlop={hitSlop}
      onPress={onPress}
      style={({ pressed }) => [styles.circle, pressed && styles.pressed]}
    >
      <Icon name="X" size={20} color={colors.ink} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  circle: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  pressed: { backgroundColor: colors.border },
});
