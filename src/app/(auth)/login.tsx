import { useLocalSearchParams, useRouter } from 'expo-router';
import { Text } from 'react-native';

import { InvitationNote } from '@/household/invitation-note';
import { useText } from '@/i18n/text';
import { AuthForm } from '@/shell/auth-form';
import { AuthFrame } from '@/shell/auth-frame';
import { LanguagePicker } from '@/shell/language-picker';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { text } from '@/ui/theme';

/** How the confirmation of a new address stands, for whoever comes from the sign-up or from the link in the mail. */
const notes = {
  mailed: 'auth.checkInbox',
  confirmed: 'auth.linkConfirmed',
  expired: 'auth.linkExpired',
} as const;

export default function LoginScreen() {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const { email = '', note } = useLocalSearchParams<{ email?: string; note?: keyof typeof notes }>();
  const told = note && Object.hasOwn(notes, note) ? notes[note] : null;
  return (
    <AuthFrame onBack={leave} right={<LanguagePicker />}>
      {told ? (
        <InfoBox tone={note === 'expired' ? 'warning' : 'mint'}>
          <Text role="alert" style={text.body}>
            {t(told, { email })}
          </Text>
          {note === 'mailed' && <Text style={text.fine}>{t('join.spamHint')}</Text>}
        </InfoBox>
      ) : (
        <InvitationNote />
      )}
      <AuthForm
        mode="login"
        initialEmail={String(email)}
        onMailed={(typed) => router.setParams({ email: typed, note: 'mailed' })}
        onSwitch={(typed) =>
          router.replace({ pathname: '/(auth)/register', params: { email: typed || undefined } })
        }
      />
    </AuthFrame>
  );
}
