import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { fetchAssetSnapshots } from '@/closings/closing-requests';
import { useApp } from '@/core/app-state';
import { demoAssetSnapshots } from '@/core/demo-source';
import { useErrorText } from '@/core/errors';
import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { MonthCard, YearCard } from '@/overview/reports/closing-cards';
import { costByClosing, monthItems, yearItems } from '@/overview/reports/closing-items';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { useGradualRows } from '@/ui/gradual-rows';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { SkeletonScreen } from '@/ui/skeleton';
import { TabBar } from '@/ui/tabs';
import { spacing, text } from '@/ui/theme';

export default function Reports() {
  const t = useText();
  const router = useRouter();
  const errorText = useErrorText();
  const { snapshots, canManage, householdKnown, error, refresh } = useApp();
  const [view, setView] = useState<'month' | 'year'>('month');
  const ids = snapshots.map(({ id }) => id);
  const closings = useRead(
    ids.length > 0 ? ids.join() : null,
    () => fetchAssetSnapshots(ids),
    () => ({ rows: demoAssetSnapshots(ids), truncated: false }),
  );
  const costs = costByClosing(closings.data?.rows ?? []);
  const months = useGradualRows(monthItems(snapshots));
  const close = () => router.push('/close-month');

  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {error !== null && <ErrorBanner message={error} onRetry={() => void refresh()} />}
      {!householdKnown ? (
        error === null && <SkeletonScreen parts={['cards']} />
      ) : snapshots.length === 0 ? (
        <EmptyState
          image={SYSTEM.folderEmpty}
          title={t('reports.emptyTitle')}
          sub={t('reports.emptySub')}
          action={canManage && <Button title={t('reports.closeNow')} onPress={close} />}
        />
      ) : (
        <>
          <TabBar
            tabs={[
              { key: 'month', label: t('reports.byMonth') },
              { key: 'year', label: t('reports.byYear') },
            ]}
            active={view}
            onChange={setView}
          />
          <Text style={text.fine}>{t('dashboard.withoutWallets')}</Text>
          {view === 'month' ? (
            <>
              {closings.error && error === null && (
                <ErrorBanner message={errorText(closings.error)} onRetry={() => void closings.reload()} />
              )}
              {months.map((item) => (
                <MonthCard
                  key={item.snapshot.id}
                  item={item}
                  cost={costs.get(item.snapshot.id)}
                  waiting={closings.waiting}
                />
              ))}
              {canManage && <Button variant="ghost" title={t('reports.closeNewPeriod')} onPress={close} />}
            </>
          ) : (
            yearItems(snapshots).map((item) => <YearCard key={item.snapshot.id} item={item} />)
          )}
        </>
      )}
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
});
