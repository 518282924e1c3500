import { colors, font, fontFamily, radius } from '@/ui/theme';

/** Of every key of a keypad. */
export const keyLook = {
  flex: 1,
  minWidth: 0,
  alignItems: 'center',
  justifyContent: 'center',
  borderRadius: radius.md,
} as const;

export const digitLook = {
  ground: undefined,
  pressed: colors.neutral,
  sign: { fontSize: font.h3, fontFamily: fontFamily.medium, color: colors.ink },
} as const;

export const operatorLook = {
  ground: colors.cloud,
  pressed: colors.mint,
  sign: { fontSize: font.h2, fontFamily: fontFamily.semibold, color: colors.forest },
} as const;

/** In larger signs "000" would not fit on its key on the narrowest phones. */
export const SIGN_MAX_SCALE = 1.5;

export type SignKeyProps = {
  sign: string;
  /** What a screen reader says. */
  label: string;
  height: number;
  operator: boolean;
  onPress: () => void;
};
