import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { onWeekdays } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { usePeriodTxns } from '@/spending/period-txns';
import { rangeForPreset } from '@/spending/periods';
import { EntriesGate } from '@/spending-ui/entries-gate';
import { WalletChip } from '@/spending-ui/flow-header';
import { LedgerGate } from '@/spending-ui/ledger-gate';
import { LedgerScreen } from '@/spending-ui/ledger-screen';
import { PeriodFilter } from '@/spending-ui/period-filter';
import { CategoryBreakdown } from '@/spending-ui/reports/category-breakdown';
import { periodOf, type PeriodParams } from '@/spending-ui/reports/period-params';
import { TransferBreakdown } from '@/spending-ui/reports/transfer-breakdown';
import { WalletSheet } from '@/spending-ui/wallets/wallet-sheet';
import { allDays, daysIn, daysText, useWeekdayHeaderFilter } from '@/spending-ui/weekday-filter';
import { useBackUndoes } from '@/ui/back-undoes';
import { usePageScroll } from '@/ui/page-scroll';
import { PageScrollView } from '@/ui/page-scroll-view';
import { TabBar } from '@/ui/tabs';
import { spacing } from '@/ui/theme';

const SKELETON = ['chart', 'list'] as const;

/** What is looked at stands in the address: a reload, and Back from wherever it leads, come to the same figures. */
type Params = PeriodParams & { kind?: string; cat?: string; days?: string };

const KINDS = ['expense', 'income', 'transfer'] as const;

export default function FlowBreakdownScreen() {
  return (
    <LedgerScreen>
      <BreakdownPage />
    </LedgerScreen>
  );
}

function BreakdownPage() {
  const t = useText();
  const today = useToday();
  const router = useRouter();
  const params = useLocalSearchParams<Params>();
  const show = (change: Params) => router.setParams(change);
  const { payday, categoryById } = useHf();
  const range = periodOf(params, today, payday) ?? rangeForPreset('cur', today, payday);
  const tab = KINDS.find((kind) => kind === params.kind) ?? 'expense';
  const selected = categoryById.get(params.cat ?? '')?.kind === tab ? (params.cat ?? null) : null;
  const select = (category: string | null) => show({ cat: category ?? undefined });
  const days = params.days ? daysIn(params.days) : allDays();
  const [choosingWallets, setChoosingWallets] = useState(false);
  const scroll = usePageScroll(selected ?? undefined, 0, tab);
  const weekdays = useWeekdayHeaderFilter(days, (chosen) => show({ days: daysText(chosen) || undefined }));
  const back = useBackUndoes(selected !== null, () => select(null));

  const window = usePeriodTxns(range.start, range.end);
  const rows = window.rows.filter((row) => onWeekdays(row.occurred_on, days));
  const note = weekdays.on ? weekdays.summary : null;

  return (
    <>
      <Stack.Screen
        options={{
          headerRight: () => (
            <View style={styles.actions}>
              <WalletChip crowded onPress={() => setChoosingWallets(true)} />
              {weekdays.button}
            </View>
          ),
          ...back,
        }}
      />
      <PageScrollView {...scroll} contentContainerStyle={styles.page}>
        <PeriodFilter
          value={range}
          onChange={({ start: from, end: to, preset }) => show({ from, to, preset })}
          payday={payday}
          defaultPreset="cur"
        />
        <TabBar
          tabs={[
            { key: 'expense', label: t('flow.overview.tabExpense') },
            { key: 'income', label: t('flow.overview.tabIncome') },
            { key: 'transfer', label: t('flow.breakdown.tabTransfer') },
          ]}
          active={tab}
          onChange={(kind) => show({ kind, cat: undefined })}
        />
        <LedgerGate skeleton={SKELETON} count={6}>
          <EntriesGate entries={window} skeleton={SKELETON} count={6}>
            {tab === 'transfer' ? (
              <TransferBreakdown rows={rows} range={range} note={note} />
            ) : (
              <CategoryBreakdown
                rows={rows}
                range={range}
                note={note}
                kind={tab}
                weekdays={days}
                selected={selected}
                onSelect={select}
              />
            )}
          </EntriesGate>
        </LedgerGate>
      </PageScrollView>
      <WalletSheet visible={choosingWallets} onClose={() => setChoosingWallets(false)} />
      {weekdays.sheet}
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: spacing.sm },
});
