import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoDebtPayments } from '@/core/demo-source';
import { useErrorText } from '@/core/errors';
import { type Outcome, succeeded } from '@/core/outcome';
import { MAX_ROWS } from '@/core/paging';
import { useRead } from '@/core/read';
import type { Cashflow, DebtPayment } from '@/core/records';
import { today } from '@/core/today';
import { useText } from '@/i18n/text';
import { type DateRange, defaultRange, inRange, movedOn } from '@/ledger/date-range';
import { DateRangeField } from '@/ledger/date-range-field';
import type { RowList } from '@/ledger/ledger-rows';
import { EmptyHistory, TxnHistory } from '@/ledger/txn-history';
import { fetchDebtPaymentFlowIds } from '@/spending/wealth-requests';
import { InfoBox } from '@/ui/info-box';
import { ErrorBanner } from '@/ui/notices';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing, text } from '@/ui/theme';

import { fetchDebtPayments } from './debt-requests';
import { debtPaymentsToCashflows } from './payments';

type History = RowList<DebtPayment> & {
  range: DateRange;
  /** The movements that were made from spending entries. */
  fromSpending: ReadonlySet<string>;
};

async function readHistory(liabilityId: string, range: DateRange): Promise<Outcome<History>> {
  const [movements, links] = await Promise.all([
    fetchDebtPayments(liabilityId, range),
    fetchDebtPaymentFlowIds(liabilityId),
  ]);
  if (movements.error) return movements;
  return succeeded({ ...movements.data, range, fromSpending: links.data ?? new Set<string>() });
}

/** The last year until another range is chosen; it ends today also once a new day has come. */
function useRange(): [DateRange, (range: DateRange) => void] {
  const now = today();
  const [{ range, day }, setChosen] = useState(() => ({ range: defaultRange(), day: now }));
  if (day !== now) setChosen({ range: movedOn(range, day, now), day: now });
  return [range, (chosen) => setChosen({ range: chosen, day: now })];
}

/** A debt's repayments and charges, month by month. */
export function DebtHistory({ liabilityId }: { liabilityId: string }) {
  const t = useText();
  const errorText = useErrorText();
  const [range, setRange] = useRange();
  // While another range is read, the rows at hand stay.
  const { data, error, reload } = useRead(
    liabilityId,
    () => readHistory(liabilityId, range),
    () => ({
      rows: demoDebtPayments(liabilityId, range),
      truncated: false,
      range,
      fromSpending: new Set<string>(),
    }),
    `${range.from} ${range.to}`,
  );
  const rows = data?.rows.filter(({ date }) => inRange(date, range)) ?? [];
  const readFor = data && data.range.from === range.from && data.range.to === range.to;
  return (
    <View style={styles.history}>
      <Text role="heading" style={text.h3}>
        {t('liabilityDetail.payHistory')}
      </Text>
      <DateRangeField value={range} onChange={setRange} defaultPreset="12m" />
      {data?.truncated && (
        <InfoBox tone="warning">
          <Text style={text.fine}>{t('cashflowSheet.truncated', { n: MAX_ROWS })}</Text>
        </InfoBox>
      )}
      {error ? (
        <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />
      ) : data && rows.length > 0 ? (
        <Movements liabilityId={liabilityId} rows={rows} fromSpending={data.fromSpending} />
      ) : readFor ? (
        <EmptyHistory label={t('liabilityDetail.emptyPayTitle')} sub={t('liabilityDetail.emptyPaySub')} />
      ) : (
        <SkeletonScreen parts={['list']} />
      )}
    </View>
  );
}

type MovementsProps = Pick<History, 'rows' | 'fromSpending'> & { liabilityId: string };

function Movements({ liabilityId, rows, fromSpending }: MovementsProps) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { liveAssets } = useApp();

  const assetName = (assetId: string) =>
    liveAssets.find(({ id }) => id === assetId)?.name ?? t('liabilityDetail.assetLower');

  function titleFor({ id, type, asset_id: assetId, note }: Cashflow) {
    const charge = type === 'In';
    if (assetId)
      return t(charge ? 'liabilityDetail.borrowTo' : 'liabilityDetail.payFrom', {
        asset: assetName(assetId),
      });
    if (fromSpending.has(id))
      return t(charge ? 'liabilityDetail.chargeFromFlow' : 'liabilityDetail.payFromFlow');
    return charge ? note || t('liabilityDetail.chargeGeneric') : t('liabilityDetail.payCash');
  }

  return (
    <TxnHistory
      debtMode
      flows={debtPaymentsToCashflows(rows, liabilityId)}
      titleFor={titleFor}
      subtitleFor={({ type, note, date }) => (type === 'Out' && note) || formatDate(date)}
      onPress={({ id }) => router.push({ pathname: '/debt-payment/[id]', params: { id } })}
    />
  );
}

const styles = StyleSheet.create({ history: { gap: spacing.md } });
