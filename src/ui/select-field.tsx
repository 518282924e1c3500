/*
 * Lets a user pick one value from a list: a box shows the current choice, and pressing it opens a
 * sheet with a row for each option. The caller owns the chosen value, which comes in as `value`
 * and is reported back through `onChange`; the only state kept here is whether the sheet is open.
 * A press on a row reports its value and closes the sheet, while closing the sheet itself reports
 * nothing.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Field } from '@/ui/field';
import { Icon } from '@/ui/icon';
import type { Refusal } from '@/ui/refusal';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';
import { cardFrame, colors, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

type SelectOption<Value extends string = string> = { value: Value; title: string; sub?: string };

type SelectFieldProps<Value extends string> = {
  label: string;
  hint?: string;
  refusal?: Refusal;
  /** While nothing is chosen. */
  placeholder?: string;
  /**
   * Allows '' beside the options' own values, so that a form can start with nothing chosen.
   */
  value: Value | '';
  options: readonly SelectOption<Value>[];
  onChange: (value: Value) => void;
  /** The label without it. */
  sheetTitle?: string;
};

export function SelectField<Value extends string>({
  label,
  hint,
  refusal,
  placeholder,
  value,
  options,
  onChange,
  sheetTitle,
}: SelectFieldProps<Value>) {
  const [open, setOpen] = useState(false);
  // Undefined when no option has this value, for example because its option has left the list; the
  // box then gets the placeholder and counts as empty.
  const chosen = options.find((option) => option.value === value);

  // Runs for the row that is already chosen too, so `onChange` may get the value that the caller
  // already holds.
  function choose(picked: Value) {
    onChange(picked);
    setOpen(false);
  }

  return (
    <Field label={label} hint={hint} refusal={refusal}>
      <SelectBox chosen={chosen?.title ?? placeholder} empty={!chosen} onPress={() => setOpen(true)} />
      <Sheet visible={open} onClose={() => setOpen(false)} title={sheetTitle ?? label}>
        <View style={styles.options}>
          {options.map((option) => (
            <Option
              key={option.value}
              option={option}
              selected={option.value === value}
              onPress={() => choose(option.value)}
            />
          ))}
        </View>
      </Sheet>
    </Field>
  );
}

/**
 * The row needs no type parameter: it hands no value back, as its `onPress` already holds the
 * typed one.
 */
type OptionProps = { option: SelectOption; selected: boolean; onPress: () => void };

function Option({ option, selected, onPress }: OptionProps) {
  // `selected` comes after `pressed`, so its background wins and the chosen row stays mint under a
  // finger.
  return (
    <Pressable
      {...toggled(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.option, pressed && styles.pressed, selected && styles.selected]}
    >
      <View style={[styles.tick, selected && styles.ticked]}>
        {selected && <Icon name="Check" size={12} color={colors.white} />}
      </View>
      <View style={styles.texts}>
        <Text style={[text.title, selected && styles.selectedTitle]}>{option.title}</Text>
        {option.sub ? <Text style={styles.sub}>{option.sub}</Text> : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  options: { gap: spacing.sm },
  pressed: { backgroundColor: colors.cloud },
  option: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.sm,
    padding: spacing.md,
    ...cardFrame,
  },
  selected: { borderColor: colors.green, backgroundColor: colors.mint },
  tick: {
    width: 18,
    height: 18,
    marginTop: 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderRadius: 9,
    borderColor: colors.border,
  },
  ticked: { borderColor: colors.green, backgroundColor: colors.green },
  texts: { flex: 1, gap: 2 },
  selectedTitle: { color: colors.forest },
  sub: { ...text.muted, lineHeight: 18 },
});
