/*
 * Sets the debts against each other in two ways, good beside bad and secured beside unsecured.
 * Both exported components work out the shares of their two totals in a single call and pass each
 * slice with its share to the same private card, which does the formatting. The split by security
 * also draws a bar above its cards and drops a group that has no debt, whereas the split by
 * quality keeps both cards even at zero. Nothing is stored here: the slices come in as props, and
 * a new render follows from new ones.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { roundedShares } from '@/core/shares';
import { useText } from '@/i18n/text';
import { FitText } from '@/ui/fit-text';
import { DEBT_IMAGES } from '@/ui/illustrations';
import { useFontScale } from '@/ui/large-text';
import { Picture } from '@/ui/picture';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import type { DebtSlice } from './debt-report';

type SliceCardProps = {
  label: string;
  /**
   * `total` is the amount shown, and `rated` is compared with it to choose the wording about the
   * average rate.
   */
  slice: DebtSlice;
  /** Whole percent. */
  share: number;
  color: string;
  ground: string;
  mark: ReactNode;
};

/**
 * The line about the rate is left out at a total of 0. Otherwise a null average says that there is
 * no rate; a total of 500 with 300 rated takes the wording 'avgRateOf', as 300 < 500, and 500
 * rated of 500 takes 'avgRate'. The basis grows with the font scale, 110 becoming 165 at 1.5, so
 * that the row wraps sooner when the text is large.
 */
function SliceCard({ label, slice, share, color, ground, mark }: SliceCardProps) {
  const t = useText();
  const { money } = useApp();
  const { num, pct } = useNumberFormat();
  return (
    <View style={[styles.card, { flexBasis: LEAST_WIDTH * useFontScale(), backgroundColor: ground }]}>
      {mark}
      <Text style={[styles.label, { color }]}>{label}</Text>
      <Text style={[styles.share, { color }]}>{pct(share, 0)}</Text>
      <FitText style={text.title}>{money(slice.total)}</FitText>
      {slice.total > 0 && (
        <Text style={text.fine}>
          {slice.avgRate === null
            ? t('debtReport.noRate')
            : t(slice.rated < slice.total ? 'debtReport.avgRateOf' : 'debtReport.avgRate', {
                rate: num(slice.avgRate, 1),
                amount: money(slice.rated),
              })}
        </Text>
      )}
    </View>
  );
}

export function QualitySplit({ good, bad }: { good: DebtSlice; bad: DebtSlice }) {
  const t = useText();
  // The shares come back in the order of the totals passed in. The defaults step in for an
  // undefined entry, so that a card gets a number in any case.
  const [goodShare = 0, badShare = 0] = roundedShares([good.total, bad.total]);
  return (
    <View style={styles.split}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('debtReport.qualityLabel')}
      </Text>
      <View style={styles.cards}>
        <SliceCard
          label={t('debtReport.good')}
          slice={good}
          share={goodShare}
          color={colors.positive}
          ground={colors.positiveSoft}
          mark={<Picture source={DEBT_IMAGES.good} style={styles.picture} />}
        />
        <SliceCard
          label={t('debtReport.bad')}
          slice={bad}
          share={badShare}
          color={colors.danger}
          ground={colors.dangerSoft}
          mark={<Picture source={DEBT_IMAGES.bad} style={styles.picture} />}
        />
      </View>
    </View>
  );
}

export function SecuritySplit({ secured, unsecured }: { secured: DebtSlice; unsecured: DebtSlice }) {
  const t = useText();
  // Taken before the empty groups are filtered out, since the shares are matched to the two totals
  // by position.
  const [securedShare = 0, unsecuredShare = 0] = roundedShares([secured.total, unsecured.total]);
  // Label, slice, share and colour travel together, so the bar and the cards below it agree in
  // order and colour. With both totals at 0 the list is empty, and the heading and note stand
  // above a bar without segments.
  const groups = [
    { label: t('debtReport.secured'), slice: secured, share: securedShare, color: colors.forest },
    { label: t('debtReport.unsecured'), slice: unsecured, share: unsecuredShare, color: colors.slate },
  ].filter(({ slice }) => slice.total > 0);
  // A segment has a flex of at least 1 and so stays visible: percentages of 99.7 and 0.3 are drawn
  // as 99.7 to 1. The cards print the rounded share instead.
  return (
    <View style={styles.split}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('debtReport.securityLabel')}
      </Text>
      <Text style={text.fine}>{t('debtReport.securityNote')}</Text>
      <View style={styles.bar}>
        {groups.map(({ label, slice, color }) => (
          <View key={label} style={{ flex: Math.max(1, slice.pct), backgroundColor: color }} />
        ))}
      </View>
      <View style={styles.cards}>
        {groups.map((group) => (
          <SliceCard
            key={group.label}
            {...group}
            ground={colors.neutral}
            mark={<View style={[styles.dot, { backgroundColor: group.color }]} />}
          />
        ))}
      </View>
    </View>
  );
}

/** Of a card beside another; in large text they stand one below the other. */
const LEAST_WIDTH = 110;

const styles = StyleSheet.create({
  split: { gap: spacing.sm },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  card: { flexGrow: 1, flexShrink: 1, minWidth: 0, gap: 4, padding: spacing.md, borderRadius: radius.lg },
  picture: { width: 56, height: 56 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  label: { fontSize: font.small, fontFamily: fontFamily.semibold },
  share: { fontSize: font.h2, fontFamily: fontFamily.bold },
  bar: { flexDirection: 'row', gap: 2, height: 10, borderRadius: 5, overflow: 'hidden' },
});
