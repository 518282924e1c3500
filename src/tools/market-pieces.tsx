/*
 * Shared parts of the market screens: the page frame, the wording of a row, the pill for a change
 * and the disclaimer. The frame turns the state of the quotes hook into a skeleton, an empty
 * state, or prices with an optional error banner. Pulling down and the banner's retry call the
 * same `refresh`. The row texts and the pill format numbers with the person's locale and hold no
 * state of their own.
 */
import type { ReactNode } from 'react';
import { RefreshControl, StyleSheet, Text, View } from 'react-native';

import { currencyMeta, currencyName } from '@/core/currencies';
import { useDateFormat } from '@/core/date-pattern';
import { formatCurrency, formatNumber, roundTo, useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { SkeletonScreen, type SkeletonPart } from '@/ui/skeleton';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { rateDigits } from './market-data';
import type { MarketQuotes } from './market-quotes';
import type { MarketRow } from './market-rows';
import { NoticeBox } from './notice-box';

type MarketPageProps = {
  quotes: MarketQuotes;
  /** Above whatever the prices are up to. */
  head?: ReactNode;
  /** The shape of what comes. */
  skeleton: readonly SkeletonPart[];
  /**
   * The caller creates these elements even while they are not shown, so its code must cope with
   * `data` being null.
   */
  children: ReactNode;
};

/** A page of prices: what it says while there are none, and that new ones could not be had. */
export function MarketPage({ quotes, head, skeleton, children }: MarketPageProps) {
  const t = useText();
  // `data` and `fail` can both be set, since old prices outlive a failed refresh. Loading is
  // tested first, and `not_configured` takes over the page only when there are no prices to keep.
  // An `error` puts the banner above whatever prices are still held.
  const { data, loading, refreshing, fail, refresh } = quotes;
  return (
    <PageScrollView
      refreshControl={
        <RefreshControl
          refreshing={refreshing}
          onRefresh={refresh}
          tintColor={colors.green}
          colors={[colors.green]}
        />
      }
      style={styles.page}
      contentContainerStyle={styles.content}
    >
      {head}
      {loading ? (
        <SkeletonScreen parts={skeleton} />
      ) : !data && fail === 'not_configured' ? (
        <EmptyState
          image={SYSTEM.maintenance}
          title={t('tools.market.offTitle')}
          sub={t('tools.market.offBody')}
        />
      ) : (
        <>
          {fail === 'error' && <ErrorBanner message={t('tools.market.error')} onRetry={refresh} />}
          {data && children}
        </>
      )}
    </PageScrollView>
  );
}

/** How a row reads in the person's language. */
export function useMarketTexts() {
  const t = useText();
  const { locale } = useNumberFormat();

  // The size of the rate decides its decimals: 25000 shows none, 151.2 shows two and 1.0842 shows
  // four.
  const rate = (value: number) => formatNumber(value, rateDigits(value), locale);
  // This object is new on every render, so an effect or memo that depends on it would run each
  // time.
  return {
    // An asset's id is part of its text key, so each new asset needs a text under that key.
    title: ({ currency, asset }: MarketRow) => (asset ? t(`tools.market.asset.${asset}`) : (currency ?? '')),
    sub: ({ currency, group }: MarketRow) => {
      if (group === 'metal') return t('tools.market.perOunce');
      return group === 'crypto' ? t('tools.market.perCoin') : currencyName(t, currency ?? '');
    },
    flag: ({ currency }: MarketRow) => (currency ? currencyMeta(currency).flag : undefined),
    /** A rate without its pair, or an asset's price. */
    value: ({ asset, to }: MarketRow, value: number) =>
      asset ? formatCurrency(value, to, locale) : rate(value),
    // A currency row spells out its pair, as in `1 USD = 25000 VND` before the locale groups the
    // digits; an asset's price needs only its currency.
    price: ({ asset, from, to, value }: MarketRow) =>
      asset ? formatCurrency(value, to, locale) : `1 ${from} = ${rate(value)} ${to}`,
  };
}

/** How far a price has moved since a day. */
export function ChangePill({ changePct, since }: { changePct: number; since: string }) {
  const t = useText();
  const dateText = useDateFormat();
  const { signedPct } = useNumberFormat();
  // What reads as 0.00% is no change.
  const shown = roundTo(changePct, 2);
  // The direction comes from the rounded figure: 0.004 and −0.004 both count as still and get no
  // caret. The rounding here and the text below must use the same two decimals, or a caret could
  // stand beside a zero.
  const way = shown === 0 ? 'still' : shown > 0 ? 'up' : 'down';
  const { ground, ink } = pills[way];
  return (
    <View style={[styles.pill, { backgroundColor: ground }]}>
      {way !== 'still' && (
        <Icon name={way === 'up' ? 'CaretUp' : 'CaretDown'} weight="bold" size={12} color={ink} />
      )}
      <Text style={[styles.pillText, { color: ink }]}>
        {`${signedPct(changePct, 2)} ${t('tools.market.vsDay', { date: dateText(since) })}`}
      </Text>
    </View>
  );
}

/**
 * Keyed by the three directions that `ChangePill` works out. It may stand below the component
 * because it is read only at render, after the module has loaded.
 */
const pills = {
  up: { ground: colors.positiveSoft, ink: colors.positive },
  down: { ground: colors.dangerSoft, ink: colors.danger },
  still: { ground: colors.neutral, ink: colors.slate },
} as const;

/** What these prices are not. */
export function MarketDisclaimer() {
  const t = useText();
  return <NoticeBox tone="neutral" text={t('tools.market.disclaimer')} />;
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  content: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  pill: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 3,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  pillText: { flexShrink: 1, fontSize: font.tiny, fontFamily: fontFamily.semibold },
});
