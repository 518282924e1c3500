import { LinearGradient } from 'expo-linear-gradient';
import type { ComponentRef, Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg from 'react-native-svg';

import { LogoHalcyra } from '@/ui/brand';
import { rankImage } from '@/ui/illustrations';
import { PictureToShare } from '@/ui/picture-to-share';
import { colors, fontFamily, health, radius, spacing, text } from '@/ui/theme';

import { type Ring as RingMeasures, ScoreArc, shownScore } from './score-ring';

export const SHARE_CARD_W = 360;
export const SHARE_CARD_H = 450;

type HealthShareCardProps = {
  score: number;
  rankIndex: number;
  rankName: string;
  tagline: string;
  /** What a picture is taken of. */
  ref?: Ref<ComponentRef<typeof View>>;
};

/** The picture of the score that a household sends to others. The system's font size does not change it. */
export function HealthShareCard({ score, rankIndex, rankName, tagline, ref }: HealthShareCardProps) {
  return (
    <View ref={ref} collapsable={false} style={styles.card}>
      <LinearGradient
        colors={health.heroGradient}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={StyleSheet.absoluteFill}
      />
      <LogoHalcyra height={20} />
      <Ring score={score} />
      <PictureToShare source={rankImage(rankIndex)} style={styles.house} />
      <View style={styles.lines}>
        <Text allowFontScaling={false} numberOfLines={1} style={styles.rank}>
          {rankName}
        </Text>
        <Text allowFontScaling={false} numberOfLines={2} style={styles.tagline}>
          {tagline}
        </Text>
      </View>
    </View>
  );
}

const SIZE = 180;
const ring: RingMeasures = { centre: SIZE / 2, radius: 76, stroke: 16 };

function Ring({ score }: { score: number }) {
  return (
    <View style={styles.ring}>
      <Svg width={SIZE} height={SIZE} viewBox={`0 0 ${SIZE} ${SIZE}`} style={StyleSheet.absoluteFill}>
        <ScoreArc ring={ring} score={shownScore(score)} />
      </Svg>
      <Text allowFontScaling={false} style={styles.score}>
        {Math.round(score)}
      </Text>
      <Text allowFontScaling={false} style={styles.of}>
        /100
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: SHARE_CARD_W,
    height: SHARE_CARD_H,
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: spacing.xl,
    paddingHorizontal: spacing.lg,
    borderRadius: radius.xl,
    overflow: 'hidden',
  },
  ring: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
  score: {
    fontSize: 54,
    lineHeight: 60,
    fontFamily: fontFamily.displayExtrabold,
    color: colors.forest,
  },
  of: { ...text.muted, lineHeight: 18 },
  house: { width: 92, height: 92 },
  lines: { alignSelf: 'stretch', gap: 4 },
  rank: { ...text.h4, lineHeight: 26, textAlign: 'center' },
  tagline: { ...text.paragraph, textAlign: 'center' },
});
