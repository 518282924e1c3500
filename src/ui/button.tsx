import { useRef } from 'react';
import { StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';

import { pressedByEnter } from '@/ui/enter-saves';
import { useFontScale } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { colors, edgeInHighContrast, font, fontFamily, radius, spacing } from '@/ui/theme';

type ButtonVariant = 'primary' | 'priority' | 'secondary' | 'ghost' | 'line' | 'negative';
type ButtonSize = 'sm' | 'md' | 'lg';

/** Enter in a form's field presses the last of these; what destroys is pressed by itself. */
const FINISHING: readonly ButtonVariant[] = ['primary', 'priority'];

type ButtonProps = {
  title: string;
  /** While a returned promise is pending, further presses are ignored. The handler reports its own failures. */
  onPress: () => unknown;
  variant?: ButtonVariant;
  size?: ButtonSize;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

function isPromise(value: unknown): value is PromiseLike<unknown> {
  return typeof value === 'object' && value !== null && 'then' in value && typeof value.then === 'function';
}

export function Button({
  title,
  onPress,
  variant = 'primary',
  size = 'md',
  disabled = false,
  style,
}: ButtonProps) {
  const busy = useRef(false);
  const enlarged = useFontScale() > 1.2; // The letters need the room around them.
  const { flex, flexGrow } = StyleSheet.flatten(style) ?? {};
  const sharesRow = Boolean(flex ?? flexGrow);

  function press() {
    if (busy.current) return;
    const running = onPress();
    if (!isPromise(running)) return;
    busy.current = true;
    const ready = () => {
      busy.current = false;
    };
    running.then(ready, (reason: unknown) => {
      ready();
      console.error(reason); // A failure that the handler did not expect is a mistake in it.
    });
  }

  return (
    <PressScale
      {...(FINISHING.includes(variant) && pressedByEnter)}
      accessibilityRole="button"
      onPress={press}
      disabled={disabled}
      hitSlop={size === 'sm' ? 2 : undefined}
      containerStyle={style}
      style={[
        styles.button,
        sizes[size],
        sharesRow && styles.level,
        enlarged && styles.enlarged,
        fills[variant],
        disabled && styles.disabled,
      ]}
    >
      <Text style={[styles.title, titles[variant], size === 'sm' && styles.small]}>{title}</Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: radius.pill,
    ...edgeInHighContrast,
  },
  // As high as its neighbour, whose title may take more lines. On phones, one that stands alone would fill the page.
  level: { flexGrow: 1 },
  enlarged: { paddingHorizontal: 12 },
  disabled: { opacity: 0.4 },
  title: { flexShrink: 1, fontSize: 16, fontFamily: fontFamily.semibold, textAlign: 'center' },
  small: { fontSize: font.small },
});

// Heights are minimums: a title in the largest system font makes its button grow.
const sizes = StyleSheet.create({
  sm: { minHeight: 40, paddingHorizontal: 14 },
  md: { minHeight: 56, paddingHorizontal: 24 },
  lg: { minHeight: 56, paddingHorizontal: 28 },
});

const fills = StyleSheet.create({
  primary: { backgroundColor: colors.brightGreen },
  priority: { backgroundColor: colors.forest },
  secondary: { backgroundColor: colors.neutral },
  ghost: { borderWidth: 1, borderColor: colors.border },
  line: { borderWidth: 1, borderColor: colors.forest },
  negative: { backgroundColor: colors.danger },
});

const titles = StyleSheet.create({
  primary: { color: colors.forest },
  priority: { color: colors.brightGreen },
  secondary: { color: colors.forest },
  ghost: { color: colors.forest },
  line: { color: colors.forest },
  negative: { color: colors.white },
});
