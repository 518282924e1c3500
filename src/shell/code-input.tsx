import { StyleSheet } from 'react-native';

import { useText } from '@/i18n/text';
import { Field, Input } from '@/ui/field';
import { text } from '@/ui/theme';

import { OTP_LENGTH, sanitizeOtp } from './auth-rules';

type CodeInputProps = { value: string; onChange: (code: string) => void; onSubmit?: () => void };

/** Takes a mailed code, however it was typed or pasted. */
export function CodeInput({ value, onChange, onSubmit }: CodeInputProps) {
  const t = useText();
  return (
    <Field label={t('forgotPw.code')}>
      <Input
        autoFocus
        value={value}
        onChangeText={(typed) => onChange(sanitizeOtp(typed))}
        placeholder={'0'.repeat(OTP_LENGTH)}
        inputMode="numeric"
        autoComplete="one-time-code"
        onSubmitEditing={onSubmit}
        style={[text.num, styles.digits]}
      />
    </Field>
  );
}

const styles = StyleSheet.create({
  digits: { minHeight: 60, fontSize: 22, letterSpacing: 8, textAlign: 'center' },
});
