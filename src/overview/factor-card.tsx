/*
 * Draws one pillar of the score as a card. The raw score passes through `levelOf`, and the level
 * then picks the tag, the soft and strong colours, the wording and whether a way to improve is
 * offered; only the printed number and the bar use the rounded score. Without a score the card
 * fades, shows dashes and an empty bar, and may hint at what has to be added. The card holds no
 * state, so the caller decides on `line`, `mayImprove` and `never`.
 */
import { type Href, useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { type HealthPillar, levelOf } from '@/core/health';
import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { Icon } from '@/ui/icon';
import { METRIC_IMAGES } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { levelColor } from './pillars';
import type { PillarLine } from './score-lines';

/**
 * The record type demands a route for each pillar, so a new pillar fails to compile until it has
 * one. The route for resilience is not final: the line 'resilience.unmarked' leads to the holdings
 * instead.
 */
const IMPROVE_ROUTES: Readonly<Record<HealthPillar, Href>> = {
  stability: '/tools/debt-payoff',
  liquidity: '/(tabs)/holdings',
  resilience: '/(tabs)/goals',
  diversification: '/asset/new',
  savings: '/profile/family',
};

/**
 * Keyed by the levels that `levelOf` returns. `as const` keeps each tag a literal, so that `t` can
 * check it as a text key.
 */
const looks = {
  high: { tag: 'health.tagGood', soft: colors.positiveSoft },
  mid: { tag: 'health.tagFair', soft: colors.warningSoft },
  low: { tag: 'health.tagWatch', soft: colors.dangerSoft },
} as const;

type FactorCardProps = {
  pillar: HealthPillar;
  /**
   * Null means not scored, which differs from 0: a score of 0 prints "0", while null prints a dash
   * and fades the card.
   */
  score: number | null;
  /** Whether this person can do something about it. */
  mayImprove: boolean;
  /** What would have to be added is not there to be added. */
  never?: boolean;
  /**
   * Names the sentence to show in place of the usual one. With null the key is built from pillar
   * and level: liquidity at mid gives `health.copy.liquidity.mid`.
   */
  line: PillarLine | null;
};

/** One pillar of the health score with what it says and where to better it. */
export function FactorCard({ pillar, score, mayImprove, never = false, line }: FactorCardProps) {
  const t = useText();
  const router = useRouter();
  const level = levelOf(score);
  // Without a level `look` is empty too, which is what leads to the neutral colour below and the
  // dash in the tag.
  const look = level && looks[level];
  const soft = look?.soft ?? colors.neutral;
  const color = levelColor(level);
  // The level above comes from the unrounded score, so 66.6 prints as 67 but is judged as 66.6.
  // Rounding first could move a score near a limit into another level.
  const shown = score === null ? null : Math.round(score);
  return (
    <Card style={[styles.card, { borderColor: soft }, shown === null && styles.missing]}>
      <View style={styles.head}>
        <Picture source={METRIC_IMAGES[pillar]} style={[styles.picture, shown === null && styles.faded]} />
        <View style={styles.figures}>
          <View style={styles.names}>
            <Text maxFontSizeMultiplier={1.5} style={styles.name}>
              {t(`health.metric.${pillar}`)}
            </Text>
            <View style={[styles.tag, { backgroundColor: soft }]}>
              <Text style={[styles.tagLabel, { color }]}>{look ? t(look.tag) : '—'}</Text>
            </View>
          </View>
          <Text style={styles.of}>
            <Text style={styles.score}>{shown ?? '—'}</Text> /100
          </Text>
        </View>
      </View>
      <View style={styles.bar} aria-hidden>
        <View style={[styles.fill, { width: `${shown ?? 0}%`, backgroundColor: color }]} />
      </View>
      {level && (
        <Text style={text.paragraph}>{t(`health.copy.${line ?? (`${pillar}.${level}` as const)}`)}</Text>
      )}
      {!level && !never && (
        <View style={styles.hint}>
          <Icon name="ArrowRight" size={16} color={colors.slate} />
          <Text style={[text.paragraph, styles.grow]}>{t(`health.missing.${pillar}`)}</Text>
        </View>
      )}
      {level && level !== 'high' && mayImprove && (
        <Pressable
          accessibilityRole="link"
          accessibilityLabel={`${t('health.improve')}: ${t(`health.metric.${pillar}`)}`}
          onPress={() =>
            router.push(line === 'resilience.unmarked' ? '/(tabs)/holdings' : IMPROVE_ROUTES[pillar])
          }
          style={({ pressed }) => [styles.link, pressed && styles.pressed]}
        >
          <Text style={styles.linkLabel}>{t('health.improve')}</Text>
          <Icon name="ArrowRight" size={16} color={colors.forest} />
        </Pressable>
      )}
    </Card>
  );
}

/**
 * Track and fill share this height, and half of it as radius gives both fully round ends.
 */
const BAR = 6;

/**
 * The `auto` margin pushes the link to the bottom when a card is stretched to the height of its
 * neighbour. The link's negative lower margin takes back some of the room that its 44 point touch
 * height adds.
 */
const styles = StyleSheet.create({
  card: { flexGrow: 1, gap: 12 },
  missing: { opacity: 0.7 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: { flexShrink: 1, width: 52, aspectRatio: 1 },
  faded: { opacity: 0.45 },
  // The longest name; in a narrow card the picture gives way to it.
  figures: { flex: 1, minWidth: 116, gap: 2 },
  names: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm, rowGap: 2 },
  name: { ...text.title, lineHeight: 22 },
  tag: { paddingVertical: 2, paddingHorizontal: 10, borderRadius: radius.pill },
  tagLabel: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.bold },
  of: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.tertiary },
  score: { fontSize: font.h3, lineHeight: 28, fontFamily: fontFamily.bold, color: colors.ink },
  bar: { height: BAR, borderRadius: BAR / 2, overflow: 'hidden', backgroundColor: colors.neutral },
  fill: { height: BAR, borderRadius: BAR / 2 },
  grow: { flex: 1 },
  hint: { flexDirection: 'row', gap: spacing.sm },
  link: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    marginTop: 'auto',
    marginBottom: -spacing.sm,
  },
  linkLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  pressed: { opacity: 0.6 },
});
