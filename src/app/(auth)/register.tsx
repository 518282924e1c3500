import { useRouter } from 'expo-router';

import { resetTo } from '@/core/routes';
import { AuthForm } from '@/shell/auth-form';
import { AuthFrame } from '@/shell/auth-frame';
import { LanguagePicker } from '@/shell/language-picker';
import { useLeaveScreen } from '@/ui/leave-screen';

export default function RegisterScreen() {
  const router = useRouter();
  const leave = useLeaveScreen();
  return (
    <AuthFrame onBack={leave} right={<LanguagePicker />}>
      <AuthForm
        mode="register"
        onSuccess={() => resetTo('/(tabs)/dashboard')}
        onSwitchMode={(mode) => router.replace(mode === 'login' ? '/(auth)/login' : '/(auth)/register')}
      />
    </AuthFrame>
  );
}
