/*
 * Draws one keypad key with a native `Pressable`, its colours and sign style taken from either the
 * digit or the operator look.
 */
import { Pressable, Text } from 'react-native';

import { digitLook, keyLook, operatorLook, SIGN_MAX_SCALE, type SignKeyProps } from '@/ui/sign-key-look';

/** A key of a keypad that types what it shows. */
export function SignKey({ sign, label, height, operator, onPress }: SignKeyProps) {
  const look = operator ? operatorLook : digitLook;
  // At rest a digit key has no ground of its own, so what lies behind shows through.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [keyLook, { height, backgroundColor: pressed ? look.pressed : look.ground }]}
    >
      <Text maxFontSizeMultiplier={SIGN_MAX_SCALE} style={look.sign}>
        {sign}
      </Text>
    </Pressable>
  );
}
