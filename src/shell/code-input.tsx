import { StyleSheet } from 'react-native';

import { useText } from '@/i18n/text';
import { Field, Input } from '@/ui/field';
import type { Refusal } from '@/ui/refusal';
import { text } from '@/ui/theme';

import { OTP_LENGTH, sanitizeOtp } from './auth-rules';

type CodeInputProps = {
  value: string;
  onChange: (code: string) => void;
  onSubmit?: () => void;
  refusal?: Refusal;
  /** What else may keep the code away, beside a folder for spam. */
  missing?: string;
};

/** Takes a mailed code, however it was typed or pasted. */
export function CodeInput({ value, onChange, onSubmit, refusal, missing }: CodeInputProps) {
  const t = useText();
  return (
    <Field
      label={t('forgotPw.code')}
      hint={[t('join.spamHint'), missing].filter(Boolean).join(' ')}
      refusal={refusal}
    >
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
