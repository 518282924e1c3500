import { useLocalSearchParams, useRouter } from 'expo-router';

import { InvitationNote } from '@/household/invitation-note';
import { AuthForm } from '@/shell/auth-form';
import { AuthFrame } from '@/shell/auth-frame';
import { LanguagePicker } from '@/shell/language-picker';
import { useLeaveScreen } from '@/ui/leave-screen';

export default function RegisterScreen() {
  const router = useRouter();
  const leave = useLeaveScreen();
  const { email = '' } = useLocalSearchParams<{ email?: string }>();
  const toLogin = (typed: string, note?: 'mailed') =>
    router.replace({ pathname: '/(auth)/login', params: { email: typed || undefined, note } });
  return (
    <AuthFrame onBack={leave} right={<LanguagePicker />}>
      <InvitationNote />
      <AuthForm
        mode="register"
        initialEmail={String(email)}
        onMailed={(typed) => toLogin(typed, 'mailed')}
        onSwitch={toLogin}
      />
    </AuthFrame>
  );
}
