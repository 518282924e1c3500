/*
 * Offers two icons as a radio group to choose between bars and a ring. It keeps no state: the
 * chosen mode comes in as a prop, and a press only reports the new one.
 */
import { Pressable, StyleSheet } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { RadioGroup } from '@/ui/radio-group';
import { colors, radius } from '@/ui/theme';

type Mode = 'bar' | 'donut';

/**
 * The order here is the order on the screen. `as const` keeps each mode a literal, so that it fits
 * the type that `onChange` takes.
 */
const MODES = [
  { mode: 'bar', icon: 'ChartBar', label: 'flow.breakdown.barChart' },
  { mode: 'donut', icon: 'ChartPieSlice', label: 'flow.breakdown.donutChart' },
] as const;

/** Shows a breakdown over time or as a whole. */
export function ChartSwitch({ mode, onChange }: { mode: Mode; onChange: (mode: Mode) => void }) {
  const t = useText();
  return (
    <RadioGroup label={t('flow.breakdown.viewBy')} style={styles.switch}>
      {MODES.map((option) => {
        // Drives the spoken state, the background and the icon colour together, so they can't
        // disagree.
        const chosen = option.mode === mode;
        return (
          <Pressable
            key={option.mode}
            role="radio"
            aria-checked={chosen}
            aria-label={t(option.label)}
            hitSlop={4}
            onPress={() => onChange(option.mode)}
            style={({ pressed }) => [styles.option, chosen && styles.chosen, pressed && styles.pressed]}
          >
            <Icon name={option.icon} size={20} color={chosen ? colors.forest : colors.tertiary} />
          </Pressable>
        );
      })}
    </RadioGroup>
  );
}

/**
 * `option` sets no background, so an option that isn't chosen shows the grey of the group.
 */
const styles = StyleSheet.create({
  switch: { flexDirection: 'row', padding: 3, borderRadius: radius.pill, backgroundColor: colors.neutral },
  option: {
    width: 44,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
  chosen: { backgroundColor: colors.white },
  pressed: { opacity: 0.6 },
});
