/*
 * Lays out the head of the health page: logo, ring with the overall score, the house rank, and a
 * share button that the caller supplies. The rank's picture and words are both looked up from the
 * same overall number, while the score object adds what is known about completeness and the change
 * since the previous closing. Parts that the data does not bear out are left away, not shown
 * empty.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useDateFormat } from '@/core/date-pattern';
import { type HealthScore, houseRankIndexOf, houseRankOf } from '@/core/health';
import { useText } from '@/i18n/text';
import { LogoHalcyra } from '@/ui/brand';
import { Icon } from '@/ui/icon';
import { rankImage } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { colors, font, fontFamily, health, radius, spacing, text } from '@/ui/theme';

import { RingGauge } from './ring-gauge';
import { isSpendingKnown } from './score-lines';

/**
 * `overall` comes apart from `score` as a plain number, so the caller has to settle beforehand
 * what to do when there is none.
 */
type RankProps = { score: HealthScore; overall: number };

/** The score, the house that it stands for and the way since the last closing. */
export function HealthHero({ score, overall, shareButton }: RankProps & { shareButton: ReactNode }) {
  // The share button is placed absolutely, so it takes no room in the centred column and the rest
  // stays in the middle with or without it.
  return (
    <LinearGradient
      colors={health.heroGradient}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={styles.hero}
    >
      <LogoHalcyra height={15} />
      <RingGauge score={overall} />
      <Rank score={score} overall={overall} />
      <View style={styles.corner}>{shareButton}</View>
    </LinearGradient>
  );
}

function Rank({ score, overall }: RankProps) {
  const t = useText();
  const router = useRouter();
  // Key and picture index must come from the same number, or the name of one house would stand
  // under the picture of another.
  const { key } = houseRankOf(overall);
  // A fragment, so that picture, lines and link are direct children of the hero and get its gap
  // and centring.
  return (
    <>
      <Picture source={rankImage(houseRankIndexOf(overall))} style={styles.house} />
      <View style={styles.lines}>
        <View style={styles.badge}>
          <Text style={styles.rank}>{t(`ranks.${key}.name`)}</Text>
        </View>
        {isSpendingKnown(score) && <Text style={styles.tagline}>{t(`ranks.${key}.tagline`)}</Text>}
        {!score.is_complete && (
          <Text style={styles.note}>
            {t('health.provisional', { available: score.metrics_available, total: score.metrics_total })}
          </Text>
        )}
        <ScoreDelta delta={score.delta} previousDate={score.previous_as_of} />
      </View>
      <Pressable
        accessibilityRole="link"
        onPress={() => router.push('/health/ranks')}
        style={({ pressed }) => [styles.link, pressed && styles.pressed]}
      >
        <Text style={styles.linkLabel}>{t('health.exploreRanks')}</Text>
        <Icon name="CaretRight" size={16} color={colors.forest} />
      </Pressable>
    </>
  );
}

/**
 * Needs both a change and the date it is measured from; without either it draws nothing.
 */
function ScoreDelta({ delta, previousDate }: { delta: number | null; previousDate: string | null }) {
  const t = useText();
  const formatDate = useDateFormat();
  if (delta === null || !previousDate) return null;
  // The rounded value decides the wording. `Math.round` takes halves upwards: 1.5 gives 2, -0.6
  // gives -1, and -0.5 gives -0, which equals 0 and so reads as unchanged.
  const points = Math.round(delta);
  const date = formatDate(previousDate);
  if (points === 0) return <Text style={styles.note}>{t('health.deltaSame', { date })}</Text>;
  // From here on `points` is not 0. The sign is written out with the arrow, hence `Math.abs` for
  // the number.
  const up = points > 0;
  return (
    <Text style={styles.note}>
      <Text style={[styles.points, { color: up ? colors.positive : colors.danger }]}>
        {up ? '▲ +' : '▼ −'}
        {Math.abs(points)}
      </Text>{' '}
      {t('health.deltaVs', { date })}
    </Text>
  );
}

/**
 * The negative margins draw the house towards the ring and keep the 44 point touch height of the
 * link from widening the column.
 */
const styles = StyleSheet.create({
  hero: {
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.lg,
    borderRadius: radius.xl,
    overflow: 'hidden',
  },
  corner: { position: 'absolute', top: spacing.md, right: spacing.md },
  house: { width: 100, height: 100, marginTop: -spacing.sm }, // Towards the gap of the ring.
  lines: { alignItems: 'center', gap: spacing.sm },
  badge: {
    paddingVertical: 6,
    paddingHorizontal: spacing.md,
    borderRadius: radius.pill,
    backgroundColor: colors.white,
  },
  rank: { ...text.title, lineHeight: 22, textAlign: 'center' },
  tagline: { ...text.paragraph, textAlign: 'center' },
  note: { ...text.fine, textAlign: 'center' },
  points: { fontFamily: fontFamily.bold },
  link: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    marginVertical: -spacing.sm,
    paddingHorizontal: spacing.sm,
  },
  pressed: { opacity: 0.6 },
  linkLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
});
