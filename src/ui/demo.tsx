import { Stack, useRouter } from 'expo-router';
import { createContext, useContext, useMemo, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { BackButton } from '@/ui/headers';
import { Icon } from '@/ui/icon';
import { useRoomForWords } from '@/ui/large-text';
import { LightStatusBar } from '@/ui/light-status-bar';
import { PressScale } from '@/ui/press-scale';
import { Sheet } from '@/ui/sheet';
import { buttonGap, colors, font, fontFamily, radius, spacing } from '@/ui/theme';

/** Says that the figures are a sample; stands above all screens during the demo. */
export function DemoBar() {
  const t = useText();
  const { exitDemo } = useApp();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingTop: top + 8 }]}>
      <LightStatusBar />
      <View style={[styles.barTexts, useRoomForWords(130)]}>
        <Text style={styles.barTitle}>{t('demo.barTitle')}</Text>
        <Text style={styles.barSub}>{t('demo.barSub')}</Text>
      </View>
      <PressScale accessibilityRole="button" onPress={exitDemo} hitSlop={4} style={styles.exit}>
        <Text style={styles.exitLabel}>{t('demo.exit')}</Text>
      </PressScale>
    </View>
  );
}

type DemoAuth = { askSignIn: () => void };

const DemoAuthContext = createContext<DemoAuth>({ askSignIn: () => {} });

/** For controls that need an account: asks for one in the demo, does nothing outside it. */
export function useDemoAuth(): DemoAuth {
  return useContext(DemoAuthContext);
}

export function DemoAuthProvider({ children }: { children: ReactNode }) {
  const t = useText();
  const [asking, setAsking] = useState(false);
  // Every screen reads this value; it must not change when the sheet opens.
  const auth = useMemo(() => ({ askSignIn: () => setAsking(true) }), []);
  return (
    <DemoAuthContext value={auth}>
      {children}
      <Sheet visible={asking} onClose={() => setAsking(false)} title={t('demo.sheetTitle')}>
        <Text style={styles.body}>{t('demo.sheetBody')}</Text>
        <View style={styles.sheetWays}>
          <WaysOn onLeave={() => setAsking(false)} />
        </View>
      </Sheet>
    </DemoAuthContext>
  );
}

type DemoWallProps = { body?: string; back?: boolean; screenTitle?: string };

/** Stands in for a screen that needs an account. */
export function DemoWall({ body, back = false, screenTitle }: DemoWallProps) {
  const t = useText();
  return (
    <View style={styles.wall}>
      {screenTitle !== undefined && <Stack.Screen options={{ title: screenTitle }} />}
      <ScrollView contentContainerStyle={styles.wallContent}>
        <View style={styles.lock}>
          <Icon name="Lock" size={32} color={colors.forest} />
        </View>
        <Text role="heading" aria-level={2} style={styles.wallTitle}>
          {t('demo.wallTitle')}
        </Text>
        <Text style={[styles.body, styles.wallBody]}>{body ?? t('demo.wallBody')}</Text>
        <View style={styles.wallWays}>
          <WaysOn />
        </View>
      </ScrollView>
      {back && <BackButton style={styles.back} />}
    </View>
  );
}

/** Sign up, sign in or leave the demo, which goes on until there is a session. */
function WaysOn({ onLeave }: { onLeave?: () => void }) {
  const t = useText();
  const router = useRouter();
  const { exitDemo } = useApp();
  const open = (path: '/(auth)/register' | '/(auth)/login') => {
    onLeave?.();
    router.push(path);
  };
  return (
    <>
      <Button title={t('intro.register')} onPress={() => open('/(auth)/register')} />
      <Button title={t('intro.login')} variant="secondary" onPress={() => open('/(auth)/login')} />
      <Button title={t('demo.exit')} variant="ghost" onPress={exitDemo} />
    </>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap', // In a large font the button stands below the texts.
    alignItems: 'center',
    columnGap: 16,
    rowGap: 8,
    paddingHorizontal: 16,
    paddingBottom: 8,
    backgroundColor: colors.forest,
  },
  barTexts: { gap: 1 },
  barTitle: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.white },
  barSub: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.brightGreen },
  exit: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: radius.pill,
    backgroundColor: colors.brightGreen,
  },
  exitLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  body: { fontSize: font.body, lineHeight: 23, fontFamily: fontFamily.regular, color: colors.slate },
  wallBody: { maxWidth: 480, textAlign: 'center' },
  sheetWays: { gap: buttonGap, marginTop: spacing.md, paddingBottom: 16 }, // The sheet's own gap makes it 32.
  wall: { flex: 1, backgroundColor: colors.white },
  wallContent: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    paddingHorizontal: 24,
    paddingVertical: 56, // Clear of the back button when the texts fill the screen.
  },
  lock: {
    width: 72,
    height: 72,
    marginBottom: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 36,
    backgroundColor: colors.mint,
  },
  wallTitle: {
    fontSize: font.h2,
    fontFamily: fontFamily.displayExtrabold,
    color: colors.ink,
    textAlign: 'center',
  },
  wallWays: { alignSelf: 'center', width: '100%', maxWidth: 362, gap: buttonGap, marginTop: 8 }, // 24 with the gap.
  back: { position: 'absolute', top: 8, left: 8 },
});
