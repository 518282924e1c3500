/*
 * Draws the keypad key for the web as a plain HTML button, from the same props and looks as the
 * native key.
 */
import type { CSSProperties } from 'react';

import { useFontScale } from '@/ui/large-text';
import { digitLook, keyLook, operatorLook, SIGN_MAX_SCALE, type SignKeyProps } from '@/ui/sign-key-look';

const plain: CSSProperties = {
  ...keyLook,
  display: 'flex',
  padding: 0,
  border: 0,
  cursor: 'pointer',
  touchAction: 'manipulation',
  userSelect: 'none',
};

/** A browser's own button, much lighter than the app's: a keypad has fifteen. */
export function SignKey({ sign, label, height, operator, onPress }: SignKeyProps) {
  const look = operator ? operatorLook : digitLook;
  // A DOM button knows no `maxFontSizeMultiplier`, so the scaled size is worked out here.
  const fontSize = look.sign.fontSize * useFontScale(SIGN_MAX_SCALE);
  // Inline styles cannot express a pressed state, so both colours go out as CSS variables.
  const colours = { '--ground': look.ground ?? 'transparent', '--pressed': look.pressed };
  return (
    <button
      type="button"
      aria-label={label}
      className="key"
      onClick={onPress}
      style={{ ...plain, height, ...look.sign, fontSize, ...colours }}
    >
      {sign}
    </button>
  );
}
