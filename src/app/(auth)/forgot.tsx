import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { signOutOtherDevices, supabase } from '@/core/backend';
import { addressIn } from '@/core/email';
import type { BackendError } from '@/core/outcome';
import { useText } from '@/i18n/text';
import { mailRecoveryCode, setPassword, verifyRecoveryCode } from '@/shell/auth';
import { useAuthFailure } from '@/shell/auth-failure';
import { AuthFrame } from '@/shell/auth-frame';
import {
  checkNewPassword,
  isMailedAlready,
  isOtpComplete,
  OTP_LENGTH,
  passwordProblemMessage,
  PW_MIN_LENGTH,
} from '@/shell/auth-rules';
import { CodeInput } from '@/shell/code-input';
import { useLeadHome } from '@/shell/lead-home';
import { PasswordForm } from '@/shell/password-form';
import { PasswordInput } from '@/shell/password-input';
import { Button } from '@/ui/button';
import { Field, Input } from '@/ui/field';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useRefusal } from '@/ui/refusal';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function ForgotPassword() {
  const t = useText();
  const showToast = useToast();
  const leave = useLeaveScreen();
  const router = useRouter();
  // A phone may drop the page while its reader looks for the code; the address remembers where one was sent.
  const { mailed, email: typed } = useLocalSearchParams<{ mailed?: string; email?: string }>();
  const [step, setStep] = useState<'email' | 'code'>(mailed ? 'code' : 'email');
  const [typedEmail, setTypedEmail] = useState(String(mailed ?? typed ?? ''));
  const email = addressIn(typedEmail);
  const [code, setCode] = useState('');
  const [next, setNext] = useState('');
  const [confirm, setConfirm] = useState('');
  const [busy, setBusy] = useState(false);
  /** A code counts once; when only the password was refused, it is not asked for again. */
  const [verified, setVerified] = useState(false);
  const [done, setDone] = useState(false);
  useLeadHome(done);

  const { refuse, refusalOf } = useRefusal<'email' | 'code' | 'password' | 'confirm'>();
  const explain = useAuthFailure(refuse);

  async function sendCode() {
    if (busy) return;
    if (!email.includes('@')) return refuse('email', t('auth.invalidEmail'));
    setBusy(true);
    const { error } = await mailRecoveryCode(email);
    setBusy(false);
    setVerified(false);
    // Somebody who lost this page asks again too soon: the last code still counts.
    if (error && !(step === 'email' && isMailedAlready(error))) return explain(error);
    setStep('code');
    router.setParams({ mailed: email });
    showToast(t('forgotPw.sent'));
  }

  function backToEmail() {
    setStep('email');
    router.setParams({ mailed: undefined });
  }

  async function changePassword(): Promise<BackendError | null> {
    if (!verified) {
      const { error } = await verifyRecoveryCode(email, code);
      if (error) return error;
      setVerified(true);
    }
    return (await setPassword(next)).error;
  }

  async function reset() {
    if (busy) return;
    if (!verified && !isOtpComplete(code)) return refuse('code', t('forgotPw.needCode', { n: OTP_LENGTH }));
    const problem = checkNewPassword(next, confirm);
    if (problem)
      return refuse(problem === 'mismatch' ? 'confirm' : 'password', passwordProblemMessage(problem, t));
    setBusy(true);
    const error = await changePassword();
    if (error) {
      setBusy(false);
      return explain(error);
    }
    const othersOut = await signOutOtherDevices(supabase.auth);
    setBusy(false);
    showToast(t(othersOut ? 'forgotPw.done' : 'forgotPw.doneOthersKept'));
    setDone(true);
  }

  return (
    <AuthFrame onBack={() => (step === 'code' ? backToEmail() : leave())}>
      <View style={styles.head}>
        <Text role="heading" maxFontSizeMultiplier={2} style={text.pageTitle}>
          {t('forgotPw.title')}
        </Text>
        <Text style={styles.lead}>
          {step === 'email' ? t('forgotPw.leadEmail') : t('forgotPw.leadCode', { email })}
        </Text>
      </View>
      {step === 'email' ? (
        <>
          <Field label={t('auth.email')} refusal={refusalOf('email')}>
            <Input
              autoFocus
              value={typedEmail}
              onChangeText={setTypedEmail}
              placeholder={t('auth.emailPh')}
              inputMode="email"
              autoComplete="username"
              autoCapitalize="none"
              autoCorrect={false}
              returnKeyType="send"
              onSubmitEditing={() => void sendCode()}
            />
          </Field>
          <Button
            title={t(busy ? 'auth.processing' : 'forgotPw.sendBtn')}
            disabled={busy}
            onPress={sendCode}
          />
        </>
      ) : (
        <PasswordForm email={email}>
          <CodeInput
            value={code}
            onChange={setCode}
            refusal={refusalOf('code')}
            missing={t('forgotPw.onlyKnown')}
          />
          <PasswordInput
            label={t('forgotPw.newPw')}
            refusal={refusalOf('password')}
            value={next}
            onChangeText={setNext}
            placeholder={t('changePw.nextPh')}
            hint={t('changePw.rule', { n: PW_MIN_LENGTH })}
            textContentType="newPassword"
          />
          <PasswordInput
            label={t('changePw.confirm')}
            refusal={refusalOf('confirm')}
            value={confirm}
            onChangeText={setConfirm}
            placeholder={t('changePw.confirmPh')}
            textContentType="newPassword"
            returnKeyType="go"
            onSubmitEditing={() => void reset()}
          />
          <View style={styles.actions}>
            <Button
              title={t(busy ? 'auth.processing' : 'forgotPw.resetBtn')}
              disabled={busy}
              onPress={reset}
            />
            <TextLink title={t('forgotPw.resend')} disabled={busy} onPress={() => void sendCode()} />
          </View>
        </PasswordForm>
      )}
    </AuthFrame>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.sm },
  lead: { fontSize: font.body, lineHeight: 23, fontFamily: fontFamily.regular, color: colors.slate },
  actions: { gap: spacing.md },
});
