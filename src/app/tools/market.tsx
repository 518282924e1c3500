import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { MarketCard } from '@/tools/market-card';
import { MarketDisclaimer, MarketPage } from '@/tools/market-pieces';
import { useMarketCurrency, useMarketQuotes } from '@/tools/market-quotes';
import { type MarketRow, marketRows } from '@/tools/market-rows';
import { CurrencySelectField } from '@/ui/currency-select-field';
import { DemoWall } from '@/ui/demo';
import { Field } from '@/ui/field';
import { TabBar } from '@/ui/tabs';
import { spacing, text } from '@/ui/theme';

export default function MarketTool() {
  const t = useText();
  const { demo, assets } = useApp();
  const [display, setDisplay] = useMarketCurrency();
  const [tab, setTab] = useState<MarketRow['group']>('fx');
  const quotes = useMarketQuotes();
  const { data } = quotes;
  if (demo) return <DemoWall body={t('demo.toolsBody')} />;

  // The currencies that the household holds come first.
  const owned = assets.flatMap(({ currency }) => currency || []);
  const rows = data ? marketRows(data, display, owned).filter(({ group }) => group === tab) : [];

  return (
    <MarketPage
      quotes={quotes}
      skeleton={['cards']}
      head={
        <>
          <MarketDisclaimer />
          <Field label={t('tools.market.showIn')}>
            <CurrencySelectField value={display} onChange={setDisplay} />
          </Field>
          <TabBar
            tabs={[
              { key: 'fx', label: t('tools.market.tabFx') },
              { key: 'metal', label: t('tools.market.tabMetal') },
              { key: 'crypto', label: t('tools.market.tabCrypto') },
            ]}
            active={tab}
            onChange={setTab}
          />
        </>
      }
    >
      {data?.partial && <Text style={text.fine}>{t('tools.market.partial')}</Text>}
      {tab === 'metal' && rows.length > 0 && <Text style={text.fine}>{t('tools.market.goldNote')}</Text>}
      <View style={styles.cards}>
        {rows.map((row) => (
          <MarketCard key={row.key} row={row} display={display} />
        ))}
      </View>
      {rows.length === 0 && <Text style={text.muted}>{t('tools.market.empty')}</Text>}
    </MarketPage>
  );
}

const styles = StyleSheet.create({ cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md } });
