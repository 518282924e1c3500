import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { useText } from '@/i18n/text';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

const WAIT_SECONDS = 60;

const secondsLeft = (sentAt: number) =>
  Math.max(0, Math.ceil((sentAt + WAIT_SECONDS * 1000 - Date.now()) / 1000));

type ResendLinkProps = {
  /** In milliseconds; each mail has a link of its own. */
  sentAt: number;
  onPress: () => void;
  disabled: boolean;
};

/** Sends another code once the last one has had its time to arrive. */
export function ResendLink({ sentAt, onPress, disabled }: ResendLinkProps) {
  const t = useText();
  const [seconds, setSeconds] = useState(() => secondsLeft(sentAt));
  const waiting = seconds > 0;
  useEffect(() => {
    if (!waiting) return;
    const timer = setInterval(() => setSeconds(secondsLeft(sentAt)), 1000);
    return () => clearInterval(timer);
  }, [waiting, sentAt]);
  return (
    <Pressable role="link" onPress={onPress} disabled={waiting || disabled} hitSlop={4} style={styles.area}>
      <Text style={[styles.link, waiting && styles.waiting]}>
        {waiting ? t('join.resendIn', { s: seconds }) : t('forgotPw.resend')}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  area: { alignSelf: 'center', paddingVertical: spacing.sm },
  link: {
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.forest,
    textDecorationLine: 'underline',
  },
  waiting: { color: colors.tertiary, textDecorationLine: 'none' },
});
