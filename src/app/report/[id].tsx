import { Stack, useLocalSearchParams } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { deleteSnapshot, fetchAssetSnapshots, fetchRealizedBetween } from '@/closings/closing-requests';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoAssetSnapshots, demoCashflows } from '@/core/demo-source';
import { useErrorText } from '@/core/errors';
import { isYearOver } from '@/core/final-closings';
import { type Outcome, succeeded } from '@/core/outcome';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import type { AssetSnapshot, Cashflow, Snapshot } from '@/core/records';
import { useText } from '@/i18n/text';
import { realizedByAssetOf } from '@/overview/attribution';
import { Stat } from '@/overview/reports/closing-cards';
import {
  type ClosingPair,
  closingPairOf,
  type PeriodRows,
  periodReportOf,
} from '@/overview/reports/period-change';
import { BridgeCard, ClassTable, Movers } from '@/overview/reports/period-pieces';
import { Badge } from '@/ui/badge';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { FitText } from '@/ui/fit-text';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageScrollView } from '@/ui/page-scroll-view';
import { useDetailColumns } from '@/ui/responsive';
import { SkeletonScreen } from '@/ui/skeleton';
import { DetailSplit } from '@/ui/split';
import { spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

type Realized = Pick<Cashflow, 'asset_id' | 'realized_pnl'>;

const idsOf = ({ closing, previous }: ClosingPair) => [closing.id, ...(previous ? [previous.id] : [])];

function rowsOf(
  { closing, previous }: ClosingPair,
  rows: readonly AssetSnapshot[],
  realized: readonly Realized[],
): PeriodRows {
  const of = (snapshot: Snapshot | null) => rows.filter((row) => row.snapshot_id === snapshot?.id);
  return { closing: of(closing), previous: of(previous), realizedByAsset: realizedByAssetOf(realized) };
}

async function readPeriod(pair: ClosingPair): Promise<Outcome<PeriodRows>> {
  const { data, error } = await fetchAssetSnapshots(idsOf(pair));
  if (error) return { data, error };
  const { closing, previous } = pair;
  if (!previous) return succeeded(rowsOf(pair, data.rows, []));
  const assetIds = [...new Set(data.rows.map((row) => row.asset_id))];
  const realized = await fetchRealizedBetween(assetIds, previous.as_of, closing.as_of);
  return realized.error ? realized : succeeded(rowsOf(pair, data.rows, realized.data));
}

function demoPeriod(pair: ClosingPair): PeriodRows {
  const { closing, previous } = pair;
  const rows = demoAssetSnapshots(idsOf(pair));
  const flows = demoCashflows([...new Set(rows.map((row) => row.asset_id))], { to: closing.as_of });
  return rowsOf(pair, rows, previous ? flows.filter(({ date }) => date > previous.as_of) : []);
}

/** Why the net worth moved between a closing and the one before it. */
export default function ReportDetail() {
  const t = useText();
  const dateText = useDateFormat();
  const { id } = useLocalSearchParams<{ id: string }>();
  const { snapshots, householdKnown, error, refresh } = useApp();
  const pair = closingPairOf(snapshots, id);
  const title = pair
    ? t('reports.detailTitle', { date: dateText(pair.closing.as_of) })
    : t('settings.monthlyReport');
  return (
    <>
      <Stack.Screen options={{ title }} />
      {pair ? (
        <Report pair={pair} />
      ) : (
        <PageScrollView contentContainerStyle={styles.page}>
          {error !== null ? (
            <ErrorBanner message={error} onRetry={() => void refresh()} />
          ) : householdKnown ? (
            <EmptyState image={SYSTEM.folderEmpty} title={t('errors.notFound')} />
          ) : (
            <SkeletonScreen />
          )}
        </PageScrollView>
      )}
    </>
  );
}

function Report({ pair }: { pair: ClosingPair }) {
  const t = useText();
  const errorText = useErrorText();
  const { assets, liabilities } = useApp();
  const { twoCol } = useDetailColumns();
  const { closing, previous } = pair;
  const key = [closing.id, closing.as_of, previous?.id, previous?.as_of].join();
  const { data, error, reload } = useRead(
    key,
    () => readPeriod(pair),
    () => demoPeriod(pair),
  );
  if (!data)
    return (
      <PageScrollView contentContainerStyle={styles.page}>
        {error ? (
          <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />
        ) : (
          <SkeletonScreen />
        )}
      </PageScrollView>
    );

  const { missing, change } = periodReportOf(pair, data, assets, liabilities);
  const movers = change && <Movers {...change} />;
  const end = <ClosingEnd closing={closing} />;
  return (
    <DetailSplit
      contentContainerStyle={styles.column}
      left={
        <>
          <Summary closing={closing} />
          {twoCol && movers}
          {twoCol && end}
        </>
      }
      right={
        <>
          {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
          {missing && (
            <InfoBox tone="warning">
              <Text style={text.note}>{t(`reports.${missing}`)}</Text>
            </InfoBox>
          )}
          {!previous && <Text style={text.muted}>{t('reports.firstPeriodNote')}</Text>}
          {change && <BridgeCard change={change} />}
          {!twoCol && movers}
          {change && <ClassTable rows={change.rows} />}
          {!twoCol && end}
        </>
      }
    />
  );
}

const useLocked = ({ as_of }: Snapshot) => isYearOver(as_of, useToday());

function Summary({ closing }: { closing: Snapshot }) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  const locked = useLocked(closing);
  return (
    <Card style={styles.summary}>
      <View style={styles.head}>
        <Text style={text.muted}>{dateText(closing.as_of)}</Text>
        {locked && <Badge label={t('reports.locked')} />}
      </View>
      <FitText style={text.figure}>{money(closing.net_worth)}</FitText>
      <View style={styles.stats}>
        <Stat label={t('reports.statAssets')} value={money(closing.total_assets)} />
        <Stat label={t('reports.statDebt')} value={money(closing.total_liabilities)} />
      </View>
    </Card>
  );
}

/** Closings of this year can be taken back; earlier ones feed the yearly comparisons. */
function ClosingEnd({ closing }: { closing: Snapshot }) {
  const t = useText();
  const dateText = useDateFormat();
  const confirm = useConfirm();
  const leave = useLeaveScreen();
  const { canManage } = useApp();
  const { busy, write } = useWrite();
  const locked = useLocked(closing);

  async function remove() {
    const agreed = await confirm({
      title: t('reports.deleteTitle'),
      message: t('reports.deleteMsg', { date: dateText(closing.as_of) }),
      image: SYSTEM.warning,
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
      danger: true,
    });
    if (!agreed) return;
    await write(() => deleteSnapshot(closing.id), {
      done: t('reports.deleteOk'),
      then: leave,
      atOnce: true,
      failure: 'reports.deleteFail',
    });
  }

  if (locked)
    return <Text style={text.muted}>{t('reports.lockedNote', { year: closing.as_of.slice(0, 4) })}</Text>;
  if (!canManage) return null;
  return (
    <Button variant="ghost" title={t('reports.deletePeriod')} disabled={busy} onPress={() => void remove()} />
  );
}

const styles = StyleSheet.create({
  page: { padding: spacing.md },
  column: { gap: spacing.md },
  summary: { gap: spacing.sm },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.sm },
  stats: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.sm },
});
