import { type ReactNode, useId, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { onlyDigits, onlyNumeric, parseDecimalInput } from '@/core/typed-numbers';
import { Field, Input, useField } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { MoneyInput } from '@/ui/money-input';
import { replacedByTyping } from '@/ui/replaced-text';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

// Calculators keep what was typed as text: these inputs only say which characters that can be.

type AmountFieldProps = {
  label: string;
  hint?: string;
  value: string;
  onChange: (canonical: string) => void;
};

/** An amount in the household's base currency. */
export function AmountField({ label, hint, value, onChange }: AmountFieldProps) {
  return (
    <Field label={label} hint={hint}>
      <MoneyInput value={value} onChangeText={onChange} placeholder="0" />
    </Field>
  );
}

type YearsFieldProps = {
  label: string;
  value: string;
  /** The whole years it counts as. */
  years: number;
  onChange: (typed: string) => void;
  placeholder: string;
};

/** Keeps the separator of “1,5”, which would else count as 15, and shows what counts where that is another number. */
export function YearsField({ label, value, years, onChange, placeholder }: YearsFieldProps) {
  const typed = parseDecimalInput(value) ?? years;
  return (
    <Field label={label}>
      <UnitInput
        value={value}
        onChange={onChange}
        placeholder={placeholder}
        maxLength={4}
        unit={typed === years ? '' : `→ ${years}`}
        decimal
      />
    </Field>
  );
}

type UnitInputProps = {
  value: string;
  onChange: (typed: string) => void;
  placeholder?: string;
  maxLength?: number;
  /** Where no field around the input names it. */
  label?: string;
  unit: ReactNode;
  /** Keeps separators too, for the caller to make sense of. */
  decimal?: boolean;
};

export function UnitInput({
  value,
  onChange,
  placeholder,
  maxLength,
  label,
  unit,
  decimal = false,
}: UnitInputProps) {
  const [unitWidth, setUnitWidth] = useState(0);
  const { noteId } = useField();
  const unitId = useId();
  return (
    <View>
      <Input
        value={value}
        onChangeText={(typed) => onChange(decimal ? onlyNumeric(typed) : onlyDigits(typed))}
        keyboardType={decimal ? 'decimal-pad' : 'number-pad'}
        {...replacedByTyping}
        placeholder={placeholder}
        maxLength={maxLength}
        {...(label !== undefined && { accessibilityLabel: label })}
        {...(typeof unit === 'string' && {
          accessibilityHint: unit,
          'aria-describedby': noteId ? `${unitId} ${noteId}` : unitId,
        })}
        style={[text.num, { paddingRight: unitWidth + spacing.md + spacing.sm }]}
      />
      <View style={styles.unit} onLayout={({ nativeEvent }) => setUnitWidth(nativeEvent.layout.width)}>
        {typeof unit === 'string' ? (
          <Text id={unitId} style={styles.unitText}>
            {unit}
          </Text>
        ) : (
          unit
        )}
      </View>
    </View>
  );
}

export function PctInput(props: Pick<UnitInputProps, 'value' | 'onChange' | 'placeholder' | 'label'>) {
  return <UnitInput {...props} decimal unit={<Icon name="Percent" size={16} color={colors.tertiary} />} />;
}

const styles = StyleSheet.create({
  unit: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: spacing.md,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  unitText: { fontSize: font.small, fontFamily: fontFamily.medium, color: colors.tertiary },
});
