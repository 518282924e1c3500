import { DefaultTheme, Stack, ThemeProvider } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { lazy, type PropsWithChildren, Suspense, useEffect, useState } from 'react';
import { Platform, StyleSheet, type StyleProp, useWindowDimensions, type ViewStyle } from 'react-native';
import { SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { enableScreens } from 'react-native-screens';

import { AppProvider, useApp } from '@/core/app-state';
import { keepOpenForms } from '@/core/kept-form';
import { languageReady, useLanguageReady } from '@/core/language';
import { InviteWatcher } from '@/household/invite-watcher';
import { useText } from '@/i18n/text';
import { clearLeftoversAtDeparture } from '@/profile/leftovers';
import { AnimatedSplash } from '@/shell/animated-splash';
import { AppLockProvider, LockCover } from '@/shell/app-lock';
import { ConsentWatcher } from '@/shell/consent-watcher';
import { DemoShell } from '@/shell/demo-shell';
import { ErrorBoundary } from '@/shell/error-boundary';
import { patiently } from '@/shell/missing-code';
import { modalTop } from '@/shell/modal-top';
import { openOnce } from '@/shell/open-once';
import { usePageInFront } from '@/shell/page-in-front';
import { preloadIllustrations } from '@/shell/preload-illustrations';
import { RemovalWatcher } from '@/shell/removal-watcher';
import { framed } from '@/shell/screen-frame';
import { SCREENS, STACK_DEFAULTS } from '@/shell/screens';
import { SignedOutWatcher } from '@/shell/signed-out-watcher';
import { SlowLoadNotice } from '@/shell/slow-load-notice';
import { SpaceWelcomeHost } from '@/shell/space-welcome-host';
import { WebIdleSignOut } from '@/shell/web-idle-sign-out';
import { HfProvider } from '@/spending/hf-provider';
import { ConfirmProvider, QuestionWatcher } from '@/ui/confirm';
import { fontsSettled, useFontsSettled } from '@/ui/fonts';
import { KeyboardRoot } from '@/ui/keyboard';
import { FontScaleContext, WindowWidthContext } from '@/ui/large-text';
import { useStatusBarStyle } from '@/ui/light-status-bar';
import { PageColumnContext } from '@/ui/page-column';
import { PAGE_MAX_WIDTH, useResponsive } from '@/ui/responsive';
import { colors } from '@/ui/theme';
import { ToastProvider } from '@/ui/toast';

const loadLateWatchers = patiently(() => import('@/reminders/late-watchers'));
// The app stands without them, too.
const LateWatchers = lazy(() => loadLateWatchers().catch(() => ({ default: () => <></> })));

const theme = { ...DefaultTheme, colors: { ...DefaultTheme.colors, background: colors.white } };

// In a browser the tabs that are not open would otherwise stay within reach of the keyboard and of screen readers.
enableScreens();

clearLeftoversAtDeparture();

// Both are on their way while the first picture is still being made up.
void languageReady();
void fontsSettled();

export default function RootLayout() {
  const fontsReady = useFontsSettled();
  const textsReady = useLanguageReady();
  const [splashOver, setSplashOver] = useState(false);
  useEffect(preloadIllustrations, []);
  useEffect(() => keepOpenForms, []);
  if (!fontsReady || !textsReady) return null;
  // Each provider uses only those around it; what stands later among the siblings is drawn above.
  return (
    <RootProviders>
      <ErrorBoundary>
        <AppProvider>
          <AppLockProvider ready={splashOver}>
            <ConfirmProvider>
              <ToastProvider>
                {/* An iPhone with a wide outer display would lay its bars over the side of every screen. */}
                <StatusBar style="dark" verticalBarBehaviorIOS="disabled" />
                <DemoShell>
                  <ThemeProvider value={theme}>
                    <HfProvider>
                      <Screens />
                      <SpaceWelcomeHost />
                    </HfProvider>
                  </ThemeProvider>
                </DemoShell>
                <SignedOutWatcher />
                <RemovalWatcher />
                <QuestionWatcher />
                <ConsentWatcher />
                <InviteWatcher />
                <WebIdleSignOut />
                <SlowLoadNotice />
                {splashOver && <Watchers />}
                <LockCover />
                {!splashOver && <AnimatedSplash onFinish={() => setSplashOver(true)} />}
              </ToastProvider>
            </ConfirmProvider>
          </AppLockProvider>
        </AppProvider>
      </ErrorBoundary>
    </RootProviders>
  );
}

function Watchers() {
  const { session, demo } = useApp();
  // A browser has nothing to watch before somebody is in, and no notices.
  if (Platform.OS === 'web' && !session && !demo) return null;
  return (
    <Suspense>
      <LateWatchers />
    </Suspense>
  );
}

function RootProviders({ children }: PropsWithChildren) {
  const { width, fontScale } = useWindowDimensions();
  return (
    <SafeAreaProvider>
      <KeyboardRoot>
        <FontScaleContext value={fontScale}>
          <WindowWidthContext value={width}>{children}</WindowWidthContext>
        </FontScaleContext>
      </KeyboardRoot>
    </SafeAreaProvider>
  );
}

/** The one on a grey ground has its column by the room beside it. */
function columnOf(content: StyleProp<ViewStyle>): number | null {
  const { maxWidth, paddingHorizontal } = StyleSheet.flatten(content) ?? {};
  if (typeof maxWidth === 'number') return maxWidth;
  return paddingHorizontal === undefined ? null : PAGE_MAX_WIDTH;
}

function Screens() {
  const t = useText();
  const { top, bottom } = useSafeAreaInsets();
  const { width, columnWidth } = useResponsive();
  const statusBarStyle = useStatusBarStyle();
  usePageInFront();
  const cloud = { backgroundColor: colors.cloud, paddingHorizontal: (width - columnWidth) / 2 };
  return (
    <Stack
      screenOptions={{ ...STACK_DEFAULTS, ...statusBarStyle }}
      screenLayout={(screen) => (
        <PageColumnContext value={columnOf(screen.options.contentStyle)}>{framed(screen)}</PageColumnContext>
      )}
      UNSTABLE_router={openOnce}
    >
      {SCREENS.map(({ name, title, options, insetContent, onCloud }) => (
        <Stack.Screen
          key={name}
          name={name}
          options={{
            ...options,
            ...(title && { title: t(title) }),
            ...(onCloud && { contentStyle: cloud }),
            ...(insetContent && {
              contentStyle: [options?.contentStyle, { paddingTop: modalTop(top), paddingBottom: bottom }],
            }),
          }}
        />
      ))}
    </Stack>
  );
}
