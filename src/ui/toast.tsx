import {
  createContext,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode,
} from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { announce } from '@/ui/announce';
import { CoveredContext } from '@/ui/covered';
import { Icon } from '@/ui/icon';
import { useActiveHost, useNoHost, useOverlayHosts, type OverlayHosts } from '@/ui/overlay-hosts';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';
import { TopLayer } from '@/ui/top-layer';

type ToastKind = 'success' | 'error';
/** Null takes away the one that is shown. */
export type ShowToast = (msg: string | null, kind?: ToastKind) => void;

type Toast = { msg: string; kind: ToastKind };
type ToastStage = { hosts: OverlayHosts; toast: Toast | null; anim: SharedValue<number> };

const SHOWN_FOR = { success: 2600, error: 4200 } as const;

// Two contexts: screens that only raise toasts are not drawn again when one comes or goes.
const ShowContext = createContext<ShowToast | null>(null);
const StageContext = createContext<ToastStage | null>(null);

function inside<T>(value: T | null): T {
  if (value === null) throw new Error('useToast phải nằm trong <ToastProvider>');
  return value;
}

export function useToast(): ShowToast {
  return inside(useContext(ShowContext));
}

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toast, setToast] = useState<Toast | null>(null);
  const anim = useSharedValue(0);
  const hosts = useOverlayHosts();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const shown = useRef(0);

  // A fade that ended just before a newer toast came must not take that one away.
  const clear = useCallback((number: number) => {
    if (number === shown.current) setToast(null);
  }, []);

  const show = useCallback<ShowToast>(
    (msg, kind = 'success') => {
      const number = ++shown.current;
      const fade = () =>
        anim.set(
          withTiming(0, { duration: 220 }, (finished) => {
            if (finished) scheduleOnRN(clear, number);
          }),
        );
      clearTimeout(timer.current);
      if (msg === null) return fade();
      setToast({ msg, kind });
      announce(msg);
      anim.set(withSpring(1, { damping: 15, stiffness: 150, mass: 0.8 }));
      timer.current = setTimeout(fade, SHOWN_FOR[kind]);
    },
    [anim, clear],
  );
  useEffect(() => () => clearTimeout(timer.current), []);

  const stage = useMemo(() => ({ toast, anim, hosts }), [toast, anim, hosts]);
  return (
    <ShowContext value={show}>
      <StageContext value={stage}>
        {children}
        <RootToast />
      </StageContext>
    </ShowContext>
  );
}

function RootToast() {
  return useNoHost(inside(useContext(StageContext)).hosts) ? <ToastUI /> : null;
}

/** Stands in every overlay that lies above the app's root, so that a toast is drawn above its content. */
export function ToastHost() {
  return useActiveHost(inside(useContext(StageContext)).hosts) ? <ToastUI /> : null;
}

const looks = {
  success: { icon: 'Check', ink: colors.forest, disc: colors.brightGreen, pill: colors.forest },
  error: { icon: 'X', ink: colors.white, disc: '#F97066', pill: '#3A0F12' },
} as const;

function ToastUI() {
  const { toast, anim } = inside(useContext(StageContext));
  const { top } = useSafeAreaInsets();
  const covered = useContext(CoveredContext);
  const drop = useAnimatedStyle(() => ({
    opacity: anim.get(),
    transform: [{ translateY: -24 * (1 - anim.get()) }],
  }));
  if (!toast || covered) return null;

  const look = looks[toast.kind];
  return (
    <TopLayer>
      <Animated.View pointerEvents="none" style={[styles.band, { top: top + spacing.sm }, drop]}>
        <View role="alert" style={[styles.pill, { backgroundColor: look.pill }]}>
          <View style={[styles.disc, { backgroundColor: look.disc }]}>
            <Icon name={look.icon} size={14} color={look.ink} />
          </View>
          {/* Announced already: VoiceOver would leave its place for the new layer, and lose it with that. */}
          <Text accessible={false} numberOfLines={6} style={styles.message}>
            {toast.msg}
          </Text>
        </View>
      </Animated.View>
    </TopLayer>
  );
}

const styles = StyleSheet.create({
  band: { position: 'absolute', left: spacing.md, right: spacing.md, alignItems: 'center', zIndex: 300 },
  pill: {
    maxWidth: 420,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: 12,
    paddingHorizontal: spacing.md,
    borderRadius: radius.lg,
    boxShadow: '0px 4px 12px rgba(0,0,0,0.18)',
  },
  disc: { width: 24, height: 24, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  message: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.white },
});
