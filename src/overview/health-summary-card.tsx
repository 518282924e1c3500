import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { type HealthScore, houseRankIndexOf, houseRankOf, levelOf } from '@/core/health';
import { useText } from '@/i18n/text';
import { Calculating } from '@/ui/calculating';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon } from '@/ui/icon';
import { rankImage } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { PressScale } from '@/ui/press-scale';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { colors, font, fontFamily, health, radius, spacing, text, tint } from '@/ui/theme';

import { useHealthScore } from './health-score';
import { levelColor, METRIC_ICON, METRIC_ORDER } from './pillars';
import { MiniRing, miniRingHeight } from './score-ring';

type HealthSummaryCardProps = {
  /** Flat, to lie under the card above it. */
  tucked?: boolean;
  /** How much of its top is covered then. */
  tuckTop?: number;
  /** Stacked and larger, for a column of a wide window. */
  fill?: boolean;
};

/** The household's health in short; opens the health screen. */
export function HealthSummaryCard({ tucked = false, tuckTop = 0, fill = false }: HealthSummaryCardProps) {
  const t = useText();
  const router = useRouter();
  const { canWrite } = useApp();
  const { score, loading, error, refetch } = useHealthScore();
  const overall = score?.overall_score ?? null;
  const pictureRow = usePictureRow();
  const ringSize = fill ? 96 : 74;

  const ring = loading ? (
    <View style={[styles.calculating, { width: ringSize, height: miniRingHeight(ringSize) }]}>
      <Calculating compact label={t('health.summaryCalc')} />
    </View>
  ) : (
    <MiniRing score={overall} size={ringSize} />
  );
  const lines = (
    <View style={styles.lines}>
      <Text maxFontSizeMultiplier={1.7} style={text.title}>
        {t('health.title')}
      </Text>
      {loading && <Text style={text.muted}>{t('health.summaryCalc')}</Text>}
      {!loading && overall === null && (
        <Text style={text.muted}>{t(canWrite ? 'health.summaryEmpty' : 'health.emptyTitle')}</Text>
      )}
      {score && overall !== null && <Rank score={score} overall={overall} />}
    </View>
  );
  const pillars = score && overall !== null && <Pillars score={score} fill={fill} />;
  const caret = <Icon name="CaretRight" size={CARET} color={colors.forest} />;

  const shape = [styles.card, tucked && styles.tucked, tucked && { paddingTop: spacing.md + tuckTop }];
  if (error && !score)
    return (
      <View style={shape}>
        <Text style={text.title}>{t('health.title')}</Text>
        <ErrorBanner message={error} onRetry={() => void refetch()} />
      </View>
    );
  return (
    <PressScale accessibilityRole="button" onPress={() => router.push('/health')}>
      <View style={shape}>
        {!tucked && (
          <LinearGradient
            colors={health.heroGradient}
            start={{ x: 0, y: 0 }}
            end={{ x: 1, y: 1 }}
            style={StyleSheet.absoluteFill}
          />
        )}
        <View style={[styles.row, pictureRow]}>
          <RowPicture>{ring}</RowPicture>
          {fill ? (
            lines
          ) : (
            <View style={styles.column}>
              {lines}
              {pillars}
            </View>
          )}
          {caret}
        </View>
        {fill && pillars}
      </View>
    </PressScale>
  );
}

function Rank({ score, overall }: { score: HealthScore; overall: number }) {
  const t = useText();
  return (
    <>
      <View style={styles.rank}>
        <Picture source={rankImage(houseRankIndexOf(overall))} style={styles.house} />
        <Text style={styles.rankName}>{t(`ranks.${houseRankOf(overall).key}.name`)}</Text>
      </View>
      {!score.is_complete && (
        <Text style={styles.note}>
          {t('health.summaryProvisional', {
            available: score.metrics_available,
            total: score.metrics_total,
          })}
        </Text>
      )}
    </>
  );
}

function Pillars({ score, fill }: { score: HealthScore; fill: boolean }) {
  const t = useText();
  return (
    <View style={[styles.pillars, fill && styles.spread]}>
      {METRIC_ORDER.map((pillar) => {
        const value = score.sub_scores[pillar].score;
        const shown = value === null ? '—' : String(Math.round(value));
        const color = levelColor(levelOf(value));
        return (
          <View
            key={pillar}
            accessible
            role="img"
            aria-label={`${t(`health.metric.${pillar}`)} ${shown}`}
            style={[styles.pillar, fill && styles.stacked]}
          >
            <Icon name={METRIC_ICON[pillar]} size={fill ? 18 : 13} color={color} />
            <Text style={[styles.pillarScore, value === null && styles.missing]}>{shown}</Text>
          </View>
        );
      })}
    </View>
  );
}

const CARET = 20;
const ROW_GAP = 10;

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.md, borderRadius: radius.lg, overflow: 'hidden' },
  tucked: {
    borderTopLeftRadius: 0,
    borderTopRightRadius: 0,
    borderBottomLeftRadius: radius.xl,
    borderBottomRightRadius: radius.xl,
    backgroundColor: tint.green100,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: ROW_GAP },
  column: { flex: 1, minWidth: 0, gap: spacing.sm },
  lines: { flexGrow: 1, flexShrink: 1, minWidth: 0, gap: 2 },
  calculating: { alignItems: 'center', justifyContent: 'center' },
  rank: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  house: { width: 26, height: 26 },
  rankName: { ...text.muted, flexShrink: 1, minWidth: 0 },
  note: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  // They stand lower than the caret, so on a narrow phone they may go on below it.
  pillars: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 5,
    rowGap: 4,
    marginRight: -(CARET + ROW_GAP),
  },
  spread: { justifyContent: 'space-between', marginRight: 0 },
  pillar: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  stacked: { flexDirection: 'column', flex: 1, gap: 4 },
  pillarScore: { fontSize: font.tiny, fontFamily: fontFamily.medium, color: colors.slate },
  missing: { color: colors.tertiary },
});
