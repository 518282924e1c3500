import { useEffect, useId, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { Artwork } from '@/ui/artwork';
import { AppIcon } from '@/ui/brand';
import { FitText } from '@/ui/fit-text';
import { LightStatusBar } from '@/ui/light-status-bar';
import { useReduceMotion } from '@/ui/reduce-motion';
import { pageColumn } from '@/ui/responsive';
import { colors, font, fontFamily, onForest, spacing } from '@/ui/theme';

import type { Space } from './last-space';
import { endSpaceWelcome, type SpaceWelcome, useSpaceWelcome } from './space-welcome';

/** The least time the overlay stays once the route has changed. */
const SPACE_WELCOME_MIN_MS = 1200;
const STILL_MIN_MS = 600;
/** The longest wait for the figures of the new space. */
const SPACE_WELCOME_MAX_MS = 3500;
const FADE_IN_MS = 180;
const RISE_MS = 360;
const DIVIDER_DELAY_MS = 120;
const DIVIDER_GROW_MS = 420;
const FADE_OUT_MS = 300;

const LOOKS = {
  assets: { app: 'wealth', name: 'space.wealth', tagline: 'space.wealthTagline' },
  flow: { app: 'flow', name: 'space.expense', tagline: 'space.expenseTagline' },
} as const;

/** Covers every change of space until the new one has its figures. */
export function SpaceWelcomeHost() {
  const request = useSpaceWelcome();
  return request && <WelcomeScreen key={request.key} request={request} />;
}

function useSpaceReady(space: Space): boolean {
  const { dataLoading } = useApp();
  const { loading } = useHf();
  return space === 'flow' ? !loading : !dataLoading;
}

/** Changes the route under the overlay and ends the request in time; true while the overlay fades out. */
function useWelcomeTimes({ space, go, key }: SpaceWelcome, still: boolean): boolean {
  const ready = useSpaceReady(space);
  const [shownAt, setShownAt] = useState<number | null>(null);
  const [waitOver, setWaitOver] = useState(false);
  const [leaving, setLeaving] = useState(false);

  useEffect(() => {
    if (shownAt !== null) return;
    return after(still ? 0 : RISE_MS, () => {
      go();
      setShownAt(Date.now());
    });
  }, [shownAt, still, go]);

  useEffect(() => {
    if (shownAt !== null) return after(SPACE_WELCOME_MAX_MS, () => setWaitOver(true));
  }, [shownAt]);

  useEffect(() => {
    if (shownAt === null || leaving || !(ready || waitOver)) return;
    const end = shownAt + (still ? STILL_MIN_MS : SPACE_WELCOME_MIN_MS);
    return after(end - Date.now(), () => (still ? endSpaceWelcome(key) : setLeaving(true)));
  }, [shownAt, leaving, ready, waitOver, still, key]);

  useEffect(() => {
    if (leaving) return after(FADE_OUT_MS, () => endSpaceWelcome(key));
  }, [leaving, key]);
  return leaving;
}

function after(ms: number, run: () => void): () => void {
  const timer = setTimeout(run, Math.max(0, ms));
  return () => clearTimeout(timer);
}

function WelcomeScreen({ request }: { request: SpaceWelcome }) {
  const t = useText();
  const still = useReduceMotion();
  const leaving = useWelcomeTimes(request, still);
  const { app, name, tagline } = LOOKS[request.space];
  return (
    <Animated.View
      accessible
      role="progressbar"
      aria-live="polite"
      accessibilityLabel={`${t('space.welcome')} ${t(name)}`}
      style={[styles.cover, !still && (leaving ? fadeOut : fadeIn)]}
    >
      <LightStatusBar />
      <Glow />
      <Animated.View style={[styles.row, !still && rise]}>
        <AppIcon app={app} size={64} />
        <View style={styles.dividerPlace}>
          <Animated.View style={[styles.divider, !still && growDown]} />
        </View>
        <View style={styles.texts}>
          <FitText style={styles.name}>{t(name)}</FitText>
          <Text style={styles.tagline}>{t(tagline)}</Text>
        </View>
      </Animated.View>
    </Animated.View>
  );
}

function Glow() {
  const id = useId();
  const light = (name: string, color: string, strength: number, place: string) =>
    `<radialGradient id="${id}${name}"><stop offset="0" stop-color="${color}" stop-opacity="${strength}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient><ellipse ${place} fill="url(#${id}${name})"/>`;
  const xml = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 402 874" preserveAspectRatio="xMidYMid slice">${[
    light('above', '#3B3B12', 0.9, 'cx="105" cy="-77" rx="260" ry="230"'),
    light('below', '#2A4A18', 0.85, 'cx="386" cy="776" rx="240" ry="240"'),
  ].join('')}</svg>`;
  return (
    <View style={StyleSheet.absoluteFill}>
      <Artwork xml={xml} width="100%" height="100%" />
    </View>
  );
}

const fadeIn = {
  animationName: { from: { opacity: 0 }, to: { opacity: 1 } },
  animationDuration: FADE_IN_MS,
  animationFillMode: 'both',
} as const;
const fadeOut = {
  animationName: { from: { opacity: 1 }, to: { opacity: 0 } },
  animationDuration: FADE_OUT_MS,
  animationFillMode: 'both',
} as const;
const rise = {
  animationName: { from: { transform: [{ translateY: 8 }] }, to: { transform: [{ translateY: 0 }] } },
  animationDuration: RISE_MS,
  animationFillMode: 'both',
} as const;
const growDown = {
  animationName: { from: { transform: [{ scaleY: 0 }] }, to: { transform: [{ scaleY: 1 }] } },
  animationDuration: DIVIDER_GROW_MS,
  animationDelay: DIVIDER_DELAY_MS,
  animationFillMode: 'both',
} as const;

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: colors.night,
  },
  row: {
    ...pageColumn,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    marginBottom: 80,
  },
  dividerPlace: { height: 40 },
  divider: { width: 1, height: 40, backgroundColor: colors.forest },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 24, lineHeight: 32, fontFamily: fontFamily.displaySemibold, color: colors.brightGreen },
  tagline: {
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: onForest.muted,
  },
});
