/*
 * Draws an eye button that switches the amounts on or off. It keeps no state of its own: label,
 * icon and press all go through the app's state, so the button shows the same setting wherever it
 * stands.
 */
import { Pressable, StyleSheet } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { colors, onForest } from '@/ui/theme';

/** Hides or shows the amounts of the whole app; stands in a screen's header, on its page or on a dark card. */
export function BalancesButton({ on }: { on: 'header' | 'page' | 'dark' }) {
  const t = useText();
  const { hideBalances, toggleBalances } = useApp();
  // The label names what a press will do, while the icon shows how things are now.
  const label = t(hideBalances ? 'dashboard.showBalances' : 'dashboard.hideBalances');
  const icon = (
    <Icon
      name={hideBalances ? 'EyeSlash' : 'Eye'}
      size={20}
      color={on === 'dark' ? onForest.text : colors.forest}
    />
  );
  // Past this return `on` is `page` or `dark`, both of them keys of `styles`; `header` has none.
  if (on === 'header')
    return (
      <GlassIconButton accessibilityLabel={label} onPress={toggleBalances}>
        {icon}
      </GlassIconButton>
    );
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={8}
      onPress={toggleBalances}
      style={({ pressed }) => [styles.circle, styles[on], pressed && styles.pressed]}
    >
      {icon}
    </Pressable>
  );
}

/**
 * The radius is half of 44, which makes a circle.
 */
const styles = StyleSheet.create({
  circle: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22 },
  page: { backgroundColor: colors.neutral },
  dark: { backgroundColor: 'rgba(255,255,255,0.12)' },
  pressed: { opacity: 0.6 },
});
