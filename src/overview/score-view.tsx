import { type ComponentRef, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { type HealthScore, houseRankIndexOf, houseRankOf, LEAST_SAVINGS_RATE } from '@/core/health';
import { useNumberFormat } from '@/core/number-format';
import { shareImage } from '@/core/share-image';
import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { Icon } from '@/ui/icon';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { useDetailColumns } from '@/ui/responsive';
import { DetailSplit } from '@/ui/split';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

import { DeclareNote, FinancialsAge } from './declared-figures';
import { FactorCard } from './factor-card';
import { HealthHero } from './health-hero';
import { HealthShareCard, SHARE_CARD_H, SHARE_CARD_W } from './health-share-card';
import { METRIC_ORDER } from './pillars';
import { lineOf } from './score-lines';
import { ScoreTrend } from './score-trend';

/** The health score of a household that has one, with everything that it is made of. */
export function ScoreView({ score, overall }: { score: HealthScore; overall: number }) {
  const t = useText();
  const { snapshots } = useApp();
  const { twoCol } = useDetailColumns();
  const card = useRef<ComponentRef<typeof View>>(null);
  const { key } = houseRankOf(overall);
  const rankName = t(`ranks.${key}.name`);

  const hero = (
    <HealthHero
      score={score}
      overall={overall}
      shareButton={
        score.is_complete && (
          <ShareButton card={card} message={t('health.shareMsg', { score: overall, name: rankName })} />
        )
      }
    />
  );
  const guide = (
    <KnowledgeLink title={t('health.knowledgeTitle')} sub={t('health.knowledgeSub')} href="/health/guide" />
  );
  const trend = <ScoreTrend score={score} closings={snapshots} />;
  const details = <Details score={score} />;
  const disclaimer = (
    <View style={styles.disclaimer}>
      <Icon name="Info" size={16} color={colors.tertiary} />
      <Text style={styles.fine}>{t('health.disclaimer')}</Text>
    </View>
  );
  return (
    <>
      {score.is_complete && (
        <View aria-hidden style={styles.outOfSight}>
          <HealthShareCard
            ref={card}
            score={overall}
            rankIndex={houseRankIndexOf(overall)}
            rankName={rankName}
            tagline={t(`ranks.${key}.tagline`)}
          />
        </View>
      )}
      <DetailSplit
        contentContainerStyle={styles.column}
        left={
          twoCol ? (
            <>
              {hero}
              {guide}
              {trend}
              {disclaimer}
            </>
          ) : (
            <>
              {guide}
              {hero}
              {trend}
            </>
          )
        }
        right={
          twoCol ? (
            details
          ) : (
            <>
              {details}
              {disclaimer}
            </>
          )
        }
      />
    </>
  );
}

function Details({ score }: { score: HealthScore }) {
  const t = useText();
  const { pct } = useNumberFormat();
  const { canWrite, canManage } = useApp();
  const { twoCol, rightWidth } = useDetailColumns();
  const cell = twoCol && { width: Math.floor((rightWidth - spacing.md) / 2) };
  const { savings_rate: savingsRate } = score.savings;
  return (
    <>
      <View style={!twoCol && styles.below}>
        <Text role="heading" aria-level={2} style={text.h3}>
          {t('health.detailTitle')}
        </Text>
        <Text style={text.fine}>{t('dashboard.withoutWallets')}</Text>
      </View>
      <View style={[styles.cells, twoCol && styles.grid]}>
        {METRIC_ORDER.map((pillar) => (
          <View key={pillar} style={cell}>
            <FactorCard
              pillar={pillar}
              score={score.sub_scores[pillar].score}
              mayImprove={pillar === 'diversification' ? canWrite : pillar === 'savings' ? canManage : true}
              never={pillar === 'savings' && score.savings.monthly_income === 0}
              line={lineOf(pillar, score)}
            />
          </View>
        ))}
        {savingsRate !== null && (
          <Card style={[styles.savings, cell]}>
            <View style={styles.savingsHead}>
              <Text style={styles.savingsLabel}>{t('health.savingsRate')}</Text>
              <Text style={styles.savingsRate}>
                {(savingsRate <= LEAST_SAVINGS_RATE ? '< ' : '') + pct(savingsRate, 0)}
              </Text>
            </View>
            <Text style={text.paragraph}>{t('health.savingsHint')}</Text>
          </Card>
        )}
      </View>
      <FinancialsAge />
      {score.sub_scores.resilience.expense_source === 'none' && (
        <DeclareNote text={t('health.expenseNone')} />
      )}
    </>
  );
}

type ShareButtonProps = { card: React.RefObject<ComponentRef<typeof View> | null>; message: string };

function ShareButton({ card, message }: ShareButtonProps) {
  const t = useText();
  const toast = useToast();
  const errorText = useErrorText();
  const busy = useRef(false); // The second of two quick taps comes before the next drawing.
  const [sharing, setSharing] = useState(false);

  async function share() {
    if (busy.current) return;
    busy.current = true;
    setSharing(true);
    await shareImage({
      view: card,
      fileName: 'halcyra-health',
      title: t('health.shareTitle'),
      message,
    }).catch((error: unknown) => toast(errorText(error, 'errors.unknown'), 'error'));
    busy.current = false;
    setSharing(false);
  }

  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('health.shareTitle')}
      aria-busy={sharing}
      hitSlop={4}
      onPress={() => void share()}
      style={({ pressed }) => [styles.share, (pressed || sharing) && styles.pressed]}
    >
      <Icon name="ShareNetwork" size={20} color={colors.forest} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.md },
  outOfSight: {
    position: 'absolute',
    left: -10_000,
    top: 0,
    width: SHARE_CARD_W,
    height: SHARE_CARD_H,
    pointerEvents: 'none',
  },
  share: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: colors.white,
  },
  pressed: { opacity: 0.6 },
  below: { marginTop: spacing.sm },
  cells: { gap: spacing.md },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  savings: { gap: spacing.sm },
  savingsHead: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    gap: spacing.md,
  },
  savingsLabel: { ...text.title, flexShrink: 1 },
  savingsRate: { fontSize: font.h3, fontFamily: fontFamily.bold, color: colors.ink },
  disclaimer: { flexDirection: 'row', gap: spacing.sm },
  fine: {
    flex: 1,
    fontSize: font.tiny,
    lineHeight: 18,
    fontFamily: fontFamily.regular,
    color: colors.tertiary,
  },
});
