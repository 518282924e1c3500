import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { Text } from 'react-native';

import { useText } from '@/i18n/text';
import { InfoBox } from '@/ui/info-box';
import { text } from '@/ui/theme';

import { isInviteWaiting } from './invite-stash';

/** Whether an invitation waits for somebody to sign in; null until it is known. */
export function useInviteWaiting(): boolean | null {
  const [waiting, setWaiting] = useState<boolean | null>(null);
  useFocusEffect(
    useCallback(() => {
      let current = true;
      void isInviteWaiting().then((answer) => current && setWaiting(answer));
      return () => {
        current = false;
      };
    }, []),
  );
  return waiting;
}

/** Tells on the way in why it matters which address one takes. */
export function InvitationNote() {
  const t = useText();
  if (!useInviteWaiting()) return null;
  return (
    <InfoBox tone="mint">
      <Text role="status" style={text.body}>
        {t('join.waiting')}
      </Text>
    </InfoBox>
  );
}
