import { useRef, useState, type ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View, type PressableInstance } from 'react-native';

import { useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { CountBadge } from '@/ui/count-badge';
import { fieldStyles } from '@/ui/field';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

export function useFilterLabel(count: number): string {
  const t = useText();
  return count > 0 ? t('filter.a11yActive', { count }) : t('filter.a11y');
}

export function FilterIconButton({ count, onPress }: { count: number; onPress: () => void }) {
  const label = useFilterLabel(count);
  return (
    <View>
      <GlassIconButton onPress={onPress} accessibilityLabel={label}>
        <Icon name="FunnelSimple" size={20} color={colors.forest} />
      </GlassIconButton>
      <CountBadge count={count} />
    </View>
  );
}

type FilterSheetProps = {
  visible: boolean;
  onClose: () => void;
  activeCount: number;
  onClear: () => void;
  children: ReactNode;
};

export function FilterSheet({ visible, onClose, activeCount, onClear, children }: FilterSheetProps) {
  const t = useText();
  return (
    <Sheet visible={visible} onClose={onClose} title={t('filter.title')}>
      {children}
      {activeCount > 0 && (
        <Pressable
          accessibilityRole="button"
          onPress={onClear}
          style={({ pressed }) => [styles.clear, pressed && styles.pressed]}
        >
          <Text style={styles.clearLabel}>{t('filter.clearAll')}</Text>
        </Pressable>
      )}
    </Sheet>
  );
}

export function FilterGroup({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.group}>
      <Text style={fieldStyles.label}>{label}</Text>
      <View style={styles.chips}>{children}</View>
    </View>
  );
}

type FilterOption<Key extends string = string> = { key: Key; label: string };

type FilterSelectProps<Key extends string> = {
  label: string;
  value: Key;
  options: readonly FilterOption<Key>[];
  onChange: (key: Key) => void;
};

/** A few short options, all in sight. */
export function FilterChips<Key extends string>({ label, value, options, onChange }: FilterSelectProps<Key>) {
  return (
    <FilterGroup label={label}>
      {options.map(({ key, label: option }) => (
        <Chip key={key} label={option} active={key === value} onPress={() => onChange(key)} />
      ))}
    </FilterGroup>
  );
}

/** A drop-down that opens inside the page, since it stands in a sheet already. */
export function FilterSelect<Key extends string>({
  label,
  value,
  options,
  onChange,
}: FilterSelectProps<Key>) {
  const [open, setOpen] = useState(false);
  const box = useRef<PressableInstance>(null);
  const shown = options.find(({ key }) => key === value) ?? options[0];

  function choose(key: Key) {
    onChange(key);
    setOpen(false);
    box.current?.focus(); // The choice that had it is gone.
  }

  return (
    <View style={styles.group}>
      <Text style={fieldStyles.label}>{label}</Text>
      <SelectBox ref={box} label={label} chosen={shown?.label} open={open} onPress={() => setOpen(!open)} />
      {open && (
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
          {options.map(({ key, label: option }, i) => (
            <Pressable
              key={key}
              {...toggled(key === value)}
              onPress={() => choose(key)}
              style={({ pressed }) => [styles.option, i > 0 && styles.divided, pressed && styles.pressedBox]}
            >
              <Text numberOfLines={2} style={[styles.optionLabel, key === value && styles.selected]}>
                {option}
              </Text>
              {key === value && <Icon name="Check" size={18} color={colors.forest} />}
            </Pressable>
          ))}
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  clear: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  clearLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.danger },
  pressed: { opacity: 0.6 },
  group: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pressedBox: { backgroundColor: colors.cloud },
  list: {
    maxHeight: 264, // Ends in the middle of a row, which tells that there is more.
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  optionLabel: { ...text.body, flex: 1 },
  selected: { fontFamily: fontFamily.semibold, color: colors.forest },
});
