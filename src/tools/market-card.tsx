/*
 * Lays out one row of market data as a pressable card: icon, names and spark on top, the price
 * below, then the change and the time of the price. The card keeps no state and fetches nothing.
 * Wording comes from the shared market texts, so the card and its accessibility label show the
 * same price string. A press passes the row's key and the display currency to the history screen
 * as route parameters. Metal rows also get a second price line, converted from the ounce price.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useDateFormat } from '@/core/date-pattern';
import { clockOf } from '@/core/dates';
import { formatCurrency, useNumberFormat } from '@/core/number-format';
import { useLanguage, useText } from '@/i18n/text';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useLargeText } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { cardFrame, colors, fontFamily, spacing, text } from '@/ui/theme';

import { perGram, perLuong } from './market-data';
import { MarketIcon } from './market-icon';
import { ChangePill, useMarketTexts } from './market-pieces';
import type { MarketRow } from './market-rows';
import { Spark } from './spark';

/** One price with its change; it opens its history. */
export function MarketCard({ row, display }: { row: MarketRow; display: string }) {
  const t = useText();
  const router = useRouter();
  const dateText = useDateFormat();
  const texts = useMarketTexts();
  const { signedPct } = useNumberFormat();
  const large = useLargeText(); // The name needs the room.
  // `prev` and `changePct` can each be null, and the pill needs both; otherwise the card says that
  // there is no earlier price. In the accessibility label a null change becomes `false`, which the
  // filter drops, so no stray comma is read out.
  const { key, asset, group, prev, changePct, fetchedAt, spark } = row;
  const title = texts.title(row);
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={[
        texts.price(row),
        changePct !== null && signedPct(changePct, 2),
        t('tools.market.openHistory', { name: title }),
      ]
        .filter(Boolean)
        .join(', ')}
      onPress={() => router.push({ pathname: '/tools/market-history', params: { key, ccy: display } })}
      containerStyle={styles.cell}
      style={styles.card}
    >
      <View style={styles.head}>
        <MarketIcon asset={asset} flag={texts.flag(row)} />
        <View style={styles.titles}>
          <Text numberOfLines={2} style={text.title}>
            {title}
          </Text>
          <Text style={text.fine}>{texts.sub(row)}</Text>
        </View>
        {!large && <Spark values={spark} />}
        <Icon name="CaretRight" size={16} color={colors.slate} />
      </View>
      <View>
        <FitText style={styles.value}>{texts.price(row)}</FitText>
        {group === 'metal' && <SmallerUnit row={row} />}
      </View>
      <View style={styles.meta}>
        {prev !== null && changePct !== null ? (
          <ChangePill changePct={changePct} since={prev.day} />
        ) : (
          <Text style={text.fine}>{t('tools.market.noPrev')}</Text>
        )}
        <Text style={text.fine}>
          {`${t('tools.market.updated', { time: clockOf(fetchedAt) })} · ${dateText(fetchedAt)}`}
        </Text>
      </View>
    </PressScale>
  );
}

/** Vietnamese families count gold by the lượng, others by the gram. */
function SmallerUnit({ row }: { row: MarketRow }) {
  const t = useText();
  // The language picks the unit while the locale only shapes the number, so the two are read
  // separately.
  const language = useLanguage();
  const { locale } = useNumberFormat();
  // Both texts take the amount under the same placeholder, `v`. `row.value` has to be the price of
  // an ounce: 3110.34768 gives 100 for a gram and 3750 for a lượng.
  const price = (value: number) => ({ v: formatCurrency(value, row.to, locale) });
  return (
    <Text style={text.fine}>
      {language === 'vi'
        ? t('tools.market.perLuong', price(perLuong(row.value)))
        : t('tools.market.perGram', price(perGram(row.value)))}
    </Text>
  );
}

/**
 * The titles take the width left over, and their `minWidth` of 0 lets a long name wrap instead of
 * pushing the caret out.
 */
const styles = StyleSheet.create({
  /** Two stand side by side where there is room. */
  cell: { flexBasis: 340, flexGrow: 1, flexShrink: 1 },
  card: {
    gap: 12,
    padding: spacing.md,
    ...cardFrame,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flex: 1, minWidth: 0 },
  value: { fontSize: 20, fontFamily: fontFamily.bold, color: colors.ink },
  meta: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10, rowGap: 6 },
});
