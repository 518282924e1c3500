import { Stack, useLocalSearchParams } from 'expo-router';
import { type ComponentRef, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { onWeekdays } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import { presentRange, rangeForPreset } from '@/spending/periods';
import { EntriesGate } from '@/spending-ui/entries-gate';
import { WalletChip } from '@/spending-ui/flow-header';
import { LedgerGate } from '@/spending-ui/ledger-gate';
import { LedgerScreen } from '@/spending-ui/ledger-screen';
import { PeriodFilter } from '@/spending-ui/period-filter';
import { CategoryBreakdown } from '@/spending-ui/reports/category-breakdown';
import { periodOf, type PeriodParams } from '@/spending-ui/reports/period-params';
import { TransferBreakdown } from '@/spending-ui/reports/transfer-breakdown';
import { WalletSheet } from '@/spending-ui/wallets/wallet-sheet';
import { allDays, useWeekdayHeaderFilter } from '@/spending-ui/weekday-filter';
import { useBackUndoes } from '@/ui/back-undoes';
import { TabBar } from '@/ui/tabs';
import { spacing } from '@/ui/theme';

const SKELETON = ['chart', 'list'] as const;

type Params = PeriodParams & { kind?: string };

export default function FlowBreakdownScreen() {
  return (
    <LedgerScreen title="flow.overview.byCategory">
      <BreakdownPage />
    </LedgerScreen>
  );
}

function BreakdownPage() {
  const t = useText();
  const today = useToday();
  const params = useLocalSearchParams<Params>();
  const { payday } = useHf();
  const [chosen, setChosen] = useState(
    () => periodOf(params, today, payday) ?? rangeForPreset('cur', today, payday),
  );
  const [tab, setTab] = useState<'expense' | 'income' | 'transfer'>(
    params.kind === 'income' ? 'income' : 'expense',
  );
  const [selected, setSelected] = useState<string | null>(null);
  const [days, setDays] = useState(allDays);
  const [choosingWallets, setChoosingWallets] = useState(false);
  const page = useRef<ComponentRef<typeof ScrollView>>(null);
  const weekdays = useWeekdayHeaderFilter(days, setDays);
  const back = useBackUndoes(selected !== null, () => setSelected(null));

  const range = presentRange(chosen, today, payday);
  const window = useHfTxns(range.start, range.end);
  const rows = window.rows.filter((row) => onWeekdays(row.occurred_on, days));
  const note = weekdays.on ? weekdays.summary : null;

  return (
    <>
      <Stack.Screen
        options={{
          title: t('flow.overview.byCategory'),
          headerRight: () => (
            <View style={styles.actions}>
              <WalletChip compact crowded onPress={() => setChoosingWallets(true)} />
              {weekdays.button}
            </View>
          ),
          ...back,
        }}
      />
      <ScrollView ref={page} contentContainerStyle={styles.page}>
        <PeriodFilter value={range} onChange={setChosen} payday={payday} defaultPreset="cur" />
        <TabBar
          tabs={[
            { key: 'expense', label: t('flow.overview.tabExpense') },
            { key: 'income', label: t('flow.overview.tabIncome') },
            { key: 'transfer', label: t('flow.breakdown.tabTransfer') },
          ]}
          active={tab}
          onChange={(next) => {
            setTab(next);
            setSelected(null);
          }}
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
                selected={selected}
                onSelect={(category) => {
                  setSelected(category);
                  if (category !== null) page.current?.scrollTo({ y: 0, animated: true });
                }}
              />
            )}
          </EntriesGate>
        </LedgerGate>
      </ScrollView>
      <WalletSheet visible={choosingWallets} onClose={() => setChoosingWallets(false)} />
      {weekdays.sheet}
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: spacing.sm },
});
