import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { useText } from '@/i18n/text';
import { colors, fontFamily, health, text } from '@/ui/theme';

import { GAUGE, pointOnRing, ScoreArc, shownScore } from './score-ring';

/** The overall health score as the health screen opens with it. */
export function RingGauge({ score }: { score: number }) {
  const t = useText();
  const shown = shownScore(score);
  return (
    <View accessible role="img" aria-label={`${t('health.ringLabel')} ${shown}/100`} style={styles.gauge}>
      <Svg width={WIDTH} height={HEIGHT} viewBox={`0 0 ${WIDTH} ${HEIGHT}`} style={StyleSheet.absoluteFill}>
        <ScoreArc ring={GAUGE} score={shown} />
        <Circle
          cx={GAUGE.centre}
          cy={GAUGE.centre}
          r={71}
          fill="none"
          stroke={health.neutral}
          strokeOpacity={0.2}
          strokeWidth={0.5}
          strokeDasharray={[2, 4]}
          strokeLinecap="round"
        />
        <Circle {...pointOnRing(GAUGE, shown)} r={2.6} fill={colors.white} />
      </Svg>
      <Text allowFontScaling={false} style={text.fine}>
        {t('health.ringLabel')}
      </Text>
      <Text allowFontScaling={false} style={styles.score}>
        {shown}
      </Text>
    </View>
  );
}

const WIDTH = 210;
const HEIGHT = 200;

const styles = StyleSheet.create({
  gauge: {
    width: WIDTH,
    height: HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    paddingTop: 24, // Moves the texts 12 down.
  },
  score: {
    fontSize: 60,
    lineHeight: 68,
    fontFamily: fontFamily.displayExtrabold,
    color: colors.forest,
  },
});
