import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Artwork } from '@/ui/artwork';
import { HALCYRA_EMBLEM, HALCYRA_WORDMARK, LOGO_SIZE } from '@/ui/brand-art';
import { HALCYRA_TAGLINE } from '@/ui/brand-tagline';
import { colors } from '@/ui/theme';

import { removeLaunchPicture } from './launch-picture';
import { SPLASH_FADE_MS, SPLASH_HOLD_MS } from './splash-times';

/** At the width that the logo was drawn for. */
const SPLASH_CLUSTER_SCALE = 0.7;

export function splashSizes(windowWidth: number) {
  const k = (Math.min(windowWidth, 420) / 402) * SPLASH_CLUSTER_SCALE;
  const wordmark = Math.round(34 * k);
  const tagline = Math.max(8, Math.round(11 * k));
  const widthOf = ({ w, h }: { w: number; h: number }, height: number) => Math.round((height * w) / h);
  return {
    emblem: Math.round(120 * k),
    wordmark: { height: wordmark, width: widthOf(LOGO_SIZE.HALCYRA_WORDMARK, wordmark) },
    tagline: { height: tagline, width: widthOf(LOGO_SIZE.HALCYRA_TAGLINE, tagline) },
    raised: 80 * k,
    gaps: [8 * k, 20 * k],
  };
}

// Declared animations run beside the app's code, which is busy starting while they play.
const grow = {
  animationName: { from: { transform: [{ scale: 1 }] }, to: { transform: [{ scale: 1.04 }] } },
  animationDuration: SPLASH_HOLD_MS,
  animationFillMode: 'forwards',
} as const;
const fade = {
  animationName: { from: { opacity: 1 }, to: { opacity: 0 } },
  animationDuration: SPLASH_FADE_MS,
  animationDelay: SPLASH_HOLD_MS,
  animationFillMode: 'forwards',
} as const;

/** Covers the app while it starts underneath; touches already reach it. */
export function AnimatedSplash({ onFinish }: { onFinish: () => void }) {
  const { width } = useWindowDimensions();
  const finish = useEffectEvent(onFinish);
  useEffect(() => {
    removeLaunchPicture();
    const timer = setTimeout(() => finish(), SPLASH_HOLD_MS + SPLASH_FADE_MS);
    return () => clearTimeout(timer);
  }, []);
  const { emblem, wordmark, tagline, raised, gaps } = splashSizes(width);
  return (
    <Animated.View pointerEvents="none" aria-hidden style={[StyleSheet.absoluteFill, styles.ground, fade]}>
      <Animated.View style={[styles.cluster, { marginBottom: 2 * raised }, grow]}>
        <Artwork xml={HALCYRA_EMBLEM} width={emblem} height={emblem} />
        <View style={{ height: gaps[0] }} />
        <Artwork xml={HALCYRA_WORDMARK} {...wordmark} />
        <View style={{ height: gaps[1] }} />
        <Artwork xml={HALCYRA_TAGLINE} {...tagline} />
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  ground: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.forest },
  cluster: { alignItems: 'center' },
});
