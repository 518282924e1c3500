import { Stack, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { marketCurrencyOf } from '@/tools/market-data';
import { MarketIcon } from '@/tools/market-icon';
import { ChangePill, MarketDisclaimer, MarketPage, useMarketTexts } from '@/tools/market-pieces';
import { MARKET_HISTORY_REQUEST_DAYS, useMarketQuotes } from '@/tools/market-quotes';
import {
  DEFAULT_MARKET_RANGE,
  MARKET_RANGES,
  type MarketRange,
  type MarketSeries,
  marketSeries,
  pointsInRange,
  rangeStats,
} from '@/tools/market-rows';
import { Chip } from '@/ui/badge';
import { Card } from '@/ui/card';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { DemoWall } from '@/ui/demo';
import { FitText } from '@/ui/fit-text';
import { InfoRows } from '@/ui/info-rows';
import { useChartWidth } from '@/ui/responsive';
import { chart, colors, spacing, text } from '@/ui/theme';

export default function MarketHistory() {
  const t = useText();
  const { demo, baseCurrency } = useApp();
  const { key = '', ccy } = useLocalSearchParams<{ key?: string; ccy?: string }>();
  const quotes = useMarketQuotes(MARKET_HISTORY_REQUEST_DAYS);
  const title = t('tools.market.historyTitle');
  if (demo) return <DemoWall screenTitle={title} body={t('demo.toolsBody')} />;

  const display = marketCurrencyOf(ccy) ?? baseCurrency;
  const series = quotes.data && marketSeries(quotes.data, key, display);
  return (
    <>
      <Stack.Screen options={{ title }} />
      <MarketPage quotes={quotes} skeleton={['summary', 'chart']}>
        {series ? (
          <History series={series} display={display} />
        ) : (
          <Text style={text.muted}>{t('tools.market.empty')}</Text>
        )}
      </MarketPage>
    </>
  );
}

/** The page's and the card's padding on both sides, and the card's borders. */
const AROUND_CHART = 66;

function History({ series, display }: { series: MarketSeries; display: string }) {
  const { row, points } = series;
  const t = useText();
  const dateText = useDateFormat();
  const texts = useMarketTexts();
  const width = useChartWidth(AROUND_CHART);
  const [range, setRange] = useState<MarketRange>(DEFAULT_MARKET_RANGE);
  const shown = pointsInRange(points, range);
  const stats = rangeStats(shown);
  const value = (amount: number) => texts.value(row, amount);
  const label = row.currency ? `${row.currency} · ${texts.sub(row)}` : texts.title(row);

  function rangeLabel(days: MarketRange): string {
    if (days === 'all') return t('tools.market.rangeAll');
    return days === 365 ? t('tools.market.range1y') : t('tools.market.rangeDays', { n: days });
  }

  return (
    <>
      <View style={styles.head}>
        <MarketIcon asset={row.asset} flag={texts.flag(row)} size={48} />
        <View style={styles.titles}>
          <Text role="heading" aria-level={2} style={text.title}>
            {label}
          </Text>
          <Text style={text.fine}>
            {row.group === 'fx' ? t('tools.market.showInValue', { ccy: display }) : texts.sub(row)}
          </Text>
        </View>
      </View>
      <View style={styles.price}>
        <FitText style={text.figure}>{texts.price(row)}</FitText>
        {stats && <ChangePill changePct={stats.changePct} since={stats.first.day} />}
      </View>
      <View style={styles.chips}>
        {MARKET_RANGES.map((days) => (
          <Chip key={days} label={rangeLabel(days)} active={days === range} onPress={() => setRange(days)} />
        ))}
      </View>
      <Card>
        {stats ? (
          <InteractiveTrendChart
            series={[{ label, color: chart.netWorth, values: shown.map((point) => point.value) }]}
            dates={shown.map(({ day }) => day)}
            width={width}
            height={180}
            padTop={16}
            format={value}
            dateFormat={dateText}
            axisColor={colors.tertiary}
            cursorColor={colors.border}
          />
        ) : (
          <Text style={text.muted}>{t('tools.market.historyCollecting')}</Text>
        )}
      </Card>
      {stats && (
        <Card>
          <InfoRows
            rows={[
              {
                label: t('tools.market.statFirst', { date: dateText(stats.first.day) }),
                value: value(stats.first.value),
                figure: true,
              },
              { label: t('tools.market.statHigh'), value: value(stats.high), figure: true },
              { label: t('tools.market.statLow'), value: value(stats.low), figure: true },
            ]}
          />
        </Card>
      )}
      <Text style={text.fine}>{t('tools.market.historyNote')}</Text>
      {row.group === 'metal' && <Text style={text.fine}>{t('tools.market.goldNote')}</Text>}
      <MarketDisclaimer />
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flex: 1, gap: 2 },
  price: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
