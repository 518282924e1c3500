import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useApp } from '@/core/app-state';
import { abortAllRequests, REQUEST_TIMEOUT_MS } from '@/core/requests';
import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

const SLOW_LOAD_MS = 10_000;

/** Offers a fresh start when the household takes too long to load. */
export function SlowLoadNotice() {
  const { session, demo, dataLoading, consentOk, wealthVersion } = useApp();
  const [retriedAt, setRetriedAt] = useState<number | null>(null);
  // Without consent nothing is on its way.
  const armed = session !== null && !demo && dataLoading && consentOk !== false;
  // A server that needs longer than that must get the chance to answer: every retry begins anew.
  const patience = retriedAt === wealthVersion ? REQUEST_TIMEOUT_MS : SLOW_LOAD_MS;
  return armed ? <Waiting patience={patience} onRetry={() => setRetriedAt(wealthVersion)} /> : null;
}

function Waiting({ patience, onRetry }: { patience: number; onRetry: () => void }) {
  const t = useText();
  const { top } = useSafeAreaInsets();
  const { refresh } = useApp();
  const [shown, setShown] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), patience);
    return () => clearTimeout(timer);
  }, [patience]);
  if (!shown) return null;

  function retry() {
    setShown(false);
    onRetry();
    abortAllRequests();
    void refresh();
  }
  return (
    <View pointerEvents="box-none" style={[styles.band, { top: top + 8 }]}>
      <View style={styles.pill}>
        <Icon name="WifiSlash" size={18} color={colors.forest} />
        <Text role="alert" style={styles.message}>
          {t('common.slowNetwork')}
        </Text>
        <Pressable accessibilityRole="button" hitSlop={12} onPress={retry}>
          <Text style={styles.retry}>{t('common.retry')}</Text>
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  band: { position: 'absolute', left: spacing.md, right: spacing.md, alignItems: 'center' },
  pill: {
    maxWidth: 520,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 12,
    paddingHorizontal: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
    borderWidth: 1,
    borderColor: colors.border,
    boxShadow: '0px 4px 12px rgba(0,0,0,0.12)',
  },
  message: {
    flexShrink: 1,
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: colors.ink,
  },
  retry: {
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.forest,
    textDecorationLine: 'underline',
  },
});
