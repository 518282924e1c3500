import { createContext, useContext, useState, type ReactNode, type Ref } from 'react';
import { StyleSheet, Text, TextInput, View, type TextInputProps, type TextInputInstance } from 'react-native';

import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

const LabelContext = createContext<string | undefined>(undefined);

/** The label of the enclosing `Field`, by which a screen reader names the input inside it. */
export function useFieldLabel(): string | undefined {
  return useContext(LabelContext);
}

type FieldProps = { label: string; hint?: string; children: ReactNode };

export function Field({ label, hint, children }: FieldProps) {
  return (
    <View style={styles.field}>
      <Text style={styles.label}>{label}</Text>
      <LabelContext value={label}>{children}</LabelContext>
      {hint ? <Text style={styles.hint}>{hint}</Text> : null}
    </View>
  );
}

type InputProps = TextInputProps & { ref?: Ref<TextInputInstance> };

/** The text input of every form: named by its field, its border dark while it has the focus. */
export function Input({ style, onFocus, onBlur, ...props }: InputProps) {
  const label = useFieldLabel();
  const [focused, setFocused] = useState(false);
  return (
    <TextInput
      accessibilityLabel={label}
      placeholderTextColor={colors.tertiary}
      selectionColor={colors.green600}
      {...props}
      onFocus={(event) => {
        setFocused(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        setFocused(false);
        onBlur?.(event);
      }}
      style={[
        fieldStyles.box,
        styles.input,
        props.multiline && styles.multiline,
        props.editable === false && styles.locked,
        style,
        focused && fieldStyles.focused,
      ]}
    />
  );
}

/** The bordered box that inputs share with whatever stands in for one. */
export const fieldStyles = StyleSheet.create({
  box: {
    minHeight: 48,
    borderWidth: 1,
    borderColor: colors.inputBorder,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  focused: { borderColor: colors.forest, boxShadow: `0px 0px 0px 1px ${colors.forest}` },
  label: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.slate },
  hint: { fontSize: font.tiny, lineHeight: 17, fontFamily: fontFamily.regular, color: colors.tertiary },
});

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  label: fieldStyles.label,
  hint: fieldStyles.hint,
  input: {
    paddingHorizontal: spacing.md,
    paddingVertical: 12,
    fontSize: font.body,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    outlineStyle: 'solid', // The browser's own ring ignores a width of 0.
    outlineWidth: 0,
  },
  multiline: { minHeight: 88, lineHeight: 22, textAlignVertical: 'top' },
  locked: { borderColor: colors.border, backgroundColor: colors.cloud, color: colors.slate },
});
