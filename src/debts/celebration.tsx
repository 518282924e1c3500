import { useEffect, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { useText } from '@/i18n/text';
import { Backdrop } from '@/ui/backdrop';
import { Button } from '@/ui/button';
import { DialogWindow } from '@/ui/dialog-window';
import { SYSTEM } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { useReduceMotion } from '@/ui/reduce-motion';
import { SHEET_BLUR } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type CelebrationProps = { visible: boolean; onClose: () => void; title?: string; message?: string };

/** Congratulates on a debt that is paid off. */
export function Celebration({ visible, onClose, title, message }: CelebrationProps) {
  const t = useText();
  const still = useReduceMotion();
  const heading = title ?? t('liabilityDetail.celebrateTitle');
  return (
    <DialogWindow visible={visible} onCancel={onClose} label={heading}>
      <Backdrop dim="rgba(14,15,12,0.45)" blur={SHEET_BLUR} />
      {visible && !still && <Confetti />}
      <View pointerEvents="box-none" style={styles.centre}>
        <View accessibilityViewIsModal onAccessibilityEscape={onClose} style={styles.card}>
          <Picture source={SYSTEM.celebrate} style={styles.picture} />
          <Text role="heading" style={[text.h3, styles.centred]}>
            {heading}
          </Text>
          <Text style={styles.message}>{message ?? t('liabilityDetail.celebrateMsgGeneric')}</Text>
          <Button title={t('liabilityDetail.celebrateClose')} onPress={onClose} style={styles.button} />
        </View>
      </View>
    </DialogWindow>
  );
}

const PIECES = 44;
const COLORS = ['#9FE870', '#22C55E', '#163300', '#F43F5E', '#FDB022', '#38BDF8', '#A78BFA'] as const;
/** Milliseconds. */
const LATEST_START = 700;
const FALL = 2200;
const LONGEST = 2 * LATEST_START + FALL;
/** Above the window's top edge at first, below its bottom edge at last. */
const OUTSIDE = 40;

type Piece = {
  left: number;
  width: number;
  color: string;
  delay: number;
  drift: number;
  /** Degrees. */
  spin: number;
};

const between = (least: number, most: number) => least + Math.random() * (most - least);

const thrownOver = (width: number) => ({
  width,
  pieces: Array.from({ length: PIECES }, (): Piece => ({
    left: between(0, width),
    width: between(8, 16),
    color: COLORS[Math.floor(between(0, COLORS.length))] ?? COLORS[0],
    delay: between(0, LATEST_START),
    drift: between(-80, 80),
    spin: between(360, 1080),
  })),
});

function Confetti() {
  const { width, height } = useWindowDimensions();
  const [thrown, setThrown] = useState(() => thrownOver(width));
  // A turned phone has other room; the fall goes on.
  if (thrown.width !== width) setThrown(thrownOver(width));
  const elapsed = useSharedValue(0);
  useEffect(() => {
    elapsed.set(withTiming(LONGEST, { duration: LONGEST, easing: Easing.linear }));
  }, [elapsed]);
  return (
    <View aria-hidden pointerEvents="none" style={styles.sky}>
      {thrown.pieces.map((piece, place) => (
        <FallingPiece key={place} piece={piece} elapsed={elapsed} height={height} />
      ))}
    </View>
  );
}

type FallingPieceProps = { piece: Piece; elapsed: SharedValue<number>; height: number };

function FallingPiece({ piece, elapsed, height }: FallingPieceProps) {
  const { left, width, color, delay, drift, spin } = piece;
  const fall = useAnimatedStyle(() => {
    const time = Math.min(1, Math.max(0, (elapsed.get() - delay) / (FALL + delay)));
    const way = time * (2 - time);
    return {
      opacity: way < 0.85 ? 1 : (1 - way) / 0.15,
      transform: [
        { translateX: way * drift },
        { translateY: way * (height + 2 * OUTSIDE) },
        { rotate: `${way * spin}deg` },
      ],
    };
  });
  return (
    <Animated.View style={[styles.piece, { left, width, height: width / 2, backgroundColor: color }, fall]} />
  );
}

const styles = StyleSheet.create({
  sky: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  piece: { position: 'absolute', top: -OUTSIDE, borderRadius: 2 },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  card: {
    width: '100%',
    maxWidth: 340,
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
  },
  picture: { width: 132, height: 132 },
  centred: { textAlign: 'center' },
  message: {
    fontSize: font.body,
    lineHeight: 22,
    fontFamily: fontFamily.regular,
    color: colors.slate,
    textAlign: 'center',
  },
  button: { alignSelf: 'stretch', marginTop: spacing.sm },
});
