import { Stack } from 'expo-router';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { HOUSE_RANKS, houseRankIndexOf } from '@/core/health';
import { useText } from '@/i18n/text';
import { useHealthScore } from '@/overview/health-score';
import { isSpendingKnown } from '@/overview/score-lines';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon, type IconName } from '@/ui/icon';
import { rankImage } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { pageColumn } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

const FACTS = [
  { icon: 'CalendarBlank', label: 'ranks.labelWhen', fact: 'when' },
  { icon: 'Question', label: 'ranks.labelWhy', fact: 'why' },
  { icon: 'SmileyWink', label: 'ranks.labelLife', fact: 'life' },
  { icon: 'Coins', label: 'ranks.labelAssets', fact: 'assets' },
] as const;

export default function Ranks() {
  const t = useText();
  const { score, error, refetch } = useHealthScore();
  const [picked, setPicked] = useState<number | null>(null);
  const overall = score?.overall_score ?? null;
  const current = overall === null ? null : houseRankIndexOf(overall);
  const shown = picked ?? current ?? 0;
  const { key, color } = HOUSE_RANKS[shown] ?? HOUSE_RANKS[0];
  const panel = `${color}14`;
  const promises = !score || shown !== current || isSpendingKnown(score);
  // Two figures of five are no reason to praise or to blame.
  const said = { when: true, why: score?.is_complete, life: promises, assets: true };
  const facts = FACTS.filter(({ fact }) => said[fact]);
  return (
    <>
      <Stack.Screen
        options={{
          headerStyle: { backgroundColor: panel },
          headerShadowVisible: false,
          contentStyle: { backgroundColor: colors.white },
        }}
      />
      <ScrollView contentContainerStyle={styles.page}>
        <View style={{ backgroundColor: panel }}>
          <View style={[styles.panel, pageColumn]}>
            {error && <ErrorBanner message={error} onRetry={() => void refetch()} />}
            <Text style={styles.centred}>{t('ranks.intro')}</Text>
            <Timeline shown={shown} current={current} onPick={setPicked} />
            <Picture source={rankImage(shown)} style={styles.house} />
            <View style={styles.here}>
              {shown === current && <Pill icon="MapPin" label={t('ranks.youAreHere')} color={color} />}
            </View>
            {shown === current && score?.is_provisional && (
              <Text style={text.fine}>
                {t('health.provisional', { available: score.metrics_available, total: score.metrics_total })}
              </Text>
            )}
            <View style={styles.names}>
              <Text role="heading" aria-level={2} style={styles.name}>
                {t(`ranks.${key}.name`)}
              </Text>
              {promises && <Text style={styles.centred}>{t(`ranks.${key}.tagline`)}</Text>}
            </View>
          </View>
        </View>
        <View style={[styles.body, pageColumn]}>
          <View style={styles.facts}>
            {facts.map(({ icon, label, fact }, place) => (
              <InfoRow
                key={fact}
                icon={icon}
                label={t(label)}
                text={t(`ranks.${key}.${fact}`)}
                color={color}
                last={place === facts.length - 1}
              />
            ))}
          </View>
          <View style={[styles.tip, { backgroundColor: panel, borderColor: `${color}33` }]}>
            <Pill icon="Lightbulb" label={t('ranks.tipLabel')} color={color} />
            <Text style={text.paragraph}>{t(`ranks.${key}.tip`)}</Text>
          </View>
          <Text style={styles.fine}>{t('ranks.disclaimer')}</Text>
        </View>
      </ScrollView>
    </>
  );
}

type TimelineProps = { shown: number; current: number | null; onPick: (rank: number) => void };

/** The five houses, lowest first. */
function Timeline({ shown, current, onPick }: TimelineProps) {
  const t = useText();
  return (
    <View style={styles.timeline}>
      <View style={styles.line} />
      {HOUSE_RANKS.map(({ key, color }, rank) => (
        <Pressable
          key={key}
          {...toggled(rank === shown)}
          accessibilityLabel={t(`ranks.${key}.name`)}
          hitSlop={4}
          onPress={() => onPick(rank)}
          style={({ pressed }) => [styles.ground, pressed && styles.pressed]}
        >
          <View
            style={[styles.frame, rank === shown && { borderColor: color, backgroundColor: `${color}22` }]}
          >
            <Picture source={rankImage(rank)} style={styles.small} />
          </View>
          {rank === current && <View style={[styles.dot, { backgroundColor: color }]} />}
        </Pressable>
      ))}
    </View>
  );
}

/** Dark letters on the colour: the colours themselves are too light to read. */
function Pill({ icon, label, color }: { icon: IconName; label: string; color: string }) {
  return (
    <View style={[styles.pill, { backgroundColor: color }]}>
      <Icon name={icon} size={16} color={colors.ink} />
      <Text style={styles.pillLabel}>{label}</Text>
    </View>
  );
}

type InfoRowProps = { icon: IconName; label: string; text: string; color: string; last: boolean };

function InfoRow({ icon, label, text: fact, color, last }: InfoRowProps) {
  return (
    <View style={[styles.row, !last && styles.ruled]}>
      <View style={[styles.tile, { backgroundColor: `${color}1A` }]}>
        <Icon name={icon} size={20} color={color} />
      </View>
      <View style={styles.fact}>
        <Text style={styles.label}>{label}</Text>
        <Text style={text.paragraph}>{fact}</Text>
      </View>
    </View>
  );
}

const FRAME = 54;
const DOT = 13;

const styles = StyleSheet.create({
  page: { paddingBottom: spacing.xxl },
  panel: { alignItems: 'center', gap: spacing.md, padding: spacing.md, paddingBottom: spacing.lg },
  centred: { ...text.paragraph, textAlign: 'center' },
  timeline: { alignSelf: 'stretch', flexDirection: 'row', justifyContent: 'space-between' },
  line: {
    position: 'absolute',
    top: FRAME / 2,
    left: FRAME / 2,
    right: FRAME / 2,
    height: 1,
    backgroundColor: colors.border,
  },
  pressed: { opacity: 0.6 },
  // The line behind must not show through the tinted frame.
  ground: { borderRadius: FRAME / 2, backgroundColor: colors.white },
  frame: {
    width: FRAME,
    height: FRAME,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: 'transparent',
    borderRadius: FRAME / 2,
  },
  small: { width: 46, height: 46 },
  dot: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: DOT,
    height: DOT,
    borderWidth: 2,
    borderColor: colors.white,
    borderRadius: DOT / 2,
  },
  house: { width: 176, height: 176 },
  // Its place stays free on the other ranks, so that nothing below moves from one to the next.
  here: { minHeight: 26 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 4,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
  },
  pillLabel: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.bold, color: colors.ink },
  names: { alignItems: 'center', gap: 4 },
  name: {
    fontSize: font.h2,
    lineHeight: 34,
    fontFamily: fontFamily.displaySemibold,
    color: colors.ink,
    textAlign: 'center',
  },
  body: { gap: spacing.md, padding: spacing.md },
  facts: {
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
  },
  row: { flexDirection: 'row', gap: 12, paddingVertical: spacing.md },
  ruled: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
  tile: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.sm,
  },
  fact: { flex: 1, gap: 2 },
  label: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.semibold, color: colors.ink },
  tip: {
    alignItems: 'flex-start',
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  fine: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: colors.tertiary },
});
