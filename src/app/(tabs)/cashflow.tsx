import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import {
  type CashflowFilter,
  cashflowFilterCount,
  CashflowFilterSheet,
  NO_CASHFLOW_FILTER,
} from '@/assets/cashflow-filter-sheet';
import { fetchCashflows } from '@/assets/cashflow-requests';
import { covers } from '@/assets/monthly-movement';
import { MonthlyMovement } from '@/assets/monthly-movement-section';
import { noteOf } from '@/assets/txn-rights';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflows } from '@/core/demo-source';
import { dotted } from '@/core/dotted';
import { useErrorText } from '@/core/errors';
import { succeeded } from '@/core/outcome';
import { MAX_ROWS } from '@/core/paging';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { Cashflow } from '@/core/records';
import { FILTER_ALL, presentHolder } from '@/household/owner-selection';
import { RoleNotice } from '@/household/role-notice';
import { useText } from '@/i18n/text';
import { useChosenRange } from '@/ledger/chosen-range';
import { type DateRange, holds } from '@/ledger/date-range';
import { DateRangeField } from '@/ledger/date-range-field';
import { isMoneyMoved, monthlyFlowBars } from '@/ledger/monthly-flows';
import { EmptyHistory, TxnHistory } from '@/ledger/txn-history';
import { BalancesButton } from '@/overview/balances-button';
import { WealthPage } from '@/overview/wealth-page';
import { ProfileAvatarButton } from '@/shell/profile-avatar-button';
import { Button } from '@/ui/button';
import { ErrorBanner } from '@/ui/error-banner';
import { FilterIconButton } from '@/ui/filters';
import { useResetOnBlur } from '@/ui/reset-on-blur';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing, text } from '@/ui/theme';

export default function CashflowScreen() {
  const t = useText();
  const { members, assets } = useApp();
  const [chosen, setFilter] = useState(NO_CASHFLOW_FILTER);
  const filter = {
    assetId: assets.some(({ id }) => id === chosen.assetId) ? chosen.assetId : FILTER_ALL,
    memberId: presentHolder(chosen.memberId, members),
  };
  const [filtering, setFiltering] = useState(false);
  const { range, setRange, resetRange } = useChosenRange(12);
  useResetOnBlur(() => {
    setFilter(NO_CASHFLOW_FILTER);
    resetRange();
  });
  return (
    <>
      <WealthPage
        title={t('tabs.cashflow')}
        right={
          <>
            <BalancesButton on="header" />
            <FilterIconButton count={cashflowFilterCount(filter)} onPress={() => setFiltering(true)} />
            <ProfileAvatarButton />
          </>
        }
        skeleton={['chart', 'list']}
      >
        <Cashflows filter={filter} range={range} onRange={setRange} />
      </WealthPage>
      {filtering && (
        <CashflowFilterSheet filter={filter} onChange={setFilter} onClose={() => setFiltering(false)} />
      )}
    </>
  );
}

type CashflowsProps = { filter: CashflowFilter; range: DateRange; onRange: (range: DateRange) => void };

function Cashflows({ filter, range, onRange }: CashflowsProps) {
  const t = useText();
  const errorText = useErrorText();
  const day = useToday();
  const { error: householdError } = useApp();
  const { data, error, waiting, reload } = useCashflows(range);
  // Before a wider range is read, its months would look empty.
  const known = data !== undefined && covers(data.range, range);
  return (
    <>
      <RoleNotice />
      {data?.truncated && <ErrorBanner message={t('cashflowSheet.truncated', { n: MAX_ROWS })} />}
      {error && !householdError && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      <View style={styles.section}>
        <View style={styles.heading}>
          <Text role="heading" aria-level={2} style={text.h3}>
            {t('cashflow.monthlyFlow')}
          </Text>
          <Text style={text.muted}>{t('cashflow.monthlyFlowSub')}</Text>
        </View>
        <DateRangeField value={range} onChange={onRange} defaultPreset="12m" bleed={spacing.md} />
        {known ? (
          <MonthlyMovement
            range={range}
            months={monthlyFlowBars(data.rows, {
              range,
              today: day,
              assetId: filter.assetId === FILTER_ALL ? null : filter.assetId,
              memberId: filter.memberId === FILTER_ALL ? null : filter.memberId,
            })}
          />
        ) : (
          !error && <SkeletonScreen parts={['chart']} />
        )}
      </View>
      {waiting ? (
        <SkeletonScreen parts={['list']} />
      ) : (
        data && (
          <History rows={data.rows} filter={filter} range={range} reading={!known && !error} known={known} />
        )
      )}
    </>
  );
}

/** The entries of all assets, with the range they were read for; they stay while another one is read. */
function useCashflows(range: DateRange) {
  const { assets } = useApp();
  const ids = assets.map(({ id }) => id);
  return useRead(
    'cashflows',
    async () => {
      const answer = await fetchCashflows(ids, range);
      return answer.error ? answer : succeeded({ ...answer.data, range });
    },
    () => ({ rows: demoCashflows(ids, range), truncated: false, range }),
    `${range.from} ${range.to}`,
  );
}

type HistoryProps = {
  rows: readonly Cashflow[];
  filter: CashflowFilter;
  range: DateRange;
  /** Whether the rows are all those of the range. */
  known: boolean;
  /** They are still on their way. */
  reading: boolean;
};

function History({ rows, filter, range, known, reading }: HistoryProps) {
  const t = useText();
  const router = useRouter();
  const dateText = useDateFormat();
  const { assets, liabilities, members, canWrite } = useApp();
  const day = useToday();
  const listed = rows.filter(
    (row) =>
      holds(range, row, day) &&
      (filter.assetId === FILTER_ALL || row.asset_id === filter.assetId) &&
      (filter.memberId === FILTER_ALL || row.contributor_id === filter.memberId),
  );
  if (listed.length === 0 && !known) return reading ? <SkeletonScreen parts={['list']} /> : null;
  if (listed.length === 0) {
    const inTime = range.from ? t('txn.emptyInRange') : undefined;
    const label = cashflowFilterCount(filter) > 0 ? t('txn.emptyFiltered') : inTime;
    const begins = assets.length === 0 && canWrite;
    return (
      <EmptyHistory
        searched={label !== undefined}
        label={label}
        sub={begins ? t('txn.noAssetsSub') : undefined}
        action={begins && <Button title={t('txn.createAsset')} onPress={() => router.push('/asset/new')} />}
      />
    );
  }
  const assetNames = new Map(assets.map(({ id, name }) => [id, name]));
  const memberNames = new Map(members.map(({ id, name }) => [id, name]));
  const debtNames = new Map(liabilities.map(({ id, name }) => [id, name]));
  return (
    <>
      {listed.some(({ is_opening, began }) => is_opening || began) && (
        <Text style={text.fine}>{t('cashflow.initialNote')}</Text>
      )}
      <TxnHistory
        flows={listed}
        counts={isMoneyMoved}
        titleFor={({ asset_id }) => assetNames.get(asset_id) ?? t('cashflow.assetFallback')}
        subtitleFor={({ date, contributor_id }) =>
          dotted(dateText(date), contributor_id && memberNames.get(contributor_id))
        }
        line3For={(entry) =>
          dotted(noteOf(entry, t), entry.liability_id && debtNames.get(entry.liability_id))
        }
        onPress={({ id }) => router.push({ pathname: '/txn/[id]', params: { id } })}
      />
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  heading: { gap: 2 },
});
