import { type Ref, useState } from 'react';
import { Pressable, StyleSheet, type TextInputInstance, type TextInputProps, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Field, Input } from '@/ui/field';
import { Icon } from '@/ui/icon';
import type { Refusal } from '@/ui/refusal';
import { colors } from '@/ui/theme';

type PasswordInputProps = Pick<TextInputProps, 'autoFocus' | 'onSubmitEditing' | 'returnKeyType'> & {
  label: string;
  value: string;
  onChangeText: (value: string) => void;
  placeholder: string;
  hint?: string;
  refusal?: Refusal;
  /** What the system's password store offers. */
  textContentType?: 'password' | 'newPassword';
  ref?: Ref<TextInputInstance>;
};

export function PasswordInput({
  label,
  hint,
  refusal,
  textContentType = 'password',
  ...input
}: PasswordInputProps) {
  const t = useText();
  const [shown, setShown] = useState(false);
  return (
    <Field label={label} hint={hint} refusal={refusal}>
      <View>
        <Input
          {...input}
          blurOnSubmit={false} // After a refusal it can be corrected at once.
          secureTextEntry={!shown}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete={textContentType === 'newPassword' ? 'new-password' : 'current-password'}
          style={styles.input}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${t(shown ? 'auth.hidePw' : 'auth.showPw')}: ${label}`}
          onPress={() => setShown(!shown)}
          style={({ pressed }) => [styles.eye, pressed && styles.pressed]}
        >
          <Icon name={shown ? 'Eye' : 'EyeSlash'} size={22} color={colors.slate} />
        </Pressable>
      </View>
    </Field>
  );
}

const styles = StyleSheet.create({
  input: { paddingRight: 52 },
  eye: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 2,
    width: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.6 },
});
