import { useLocalSearchParams, useRouter } from 'expo-router';

import { resetTo } from '@/core/routes';
import { AuthForm } from '@/shell/auth-form';
import { AuthFrame } from '@/shell/auth-frame';
import { LanguagePicker } from '@/shell/language-picker';
import { useLeaveScreen } from '@/ui/leave-screen';

export default function LoginScreen() {
  const router = useRouter();
  const leave = useLeaveScreen();
  const { email } = useLocalSearchParams<{ email?: string | string[] }>();
  return (
    <AuthFrame onBack={leave} right={<LanguagePicker />}>
      <AuthForm
        mode="login"
        initialEmail={typeof email === 'string' ? email : undefined}
        onSuccess={() => resetTo('/(tabs)/dashboard')}
        onSwitchMode={(mode) => router.replace(mode === 'register' ? '/(auth)/register' : '/(auth)/login')}
      />
    </AuthFrame>
  );
}
