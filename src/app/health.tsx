import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useHealthScore } from '@/overview/health-score';
import { ScoreView } from '@/overview/score-view';
import { Button } from '@/ui/button';
import { Calculating } from '@/ui/calculating';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { spacing } from '@/ui/theme';

export default function Health() {
  const t = useText();
  const { family, householdKnown, error: householdError, refresh } = useApp();
  const { score, loading, error, refetch } = useHealthScore();

  // Opened by its address, the screen is there before the household, and also when that cannot be read.
  if (!family && householdError)
    return (
      <Page>
        <ErrorBanner message={householdError} onRetry={() => void refresh()} />
      </Page>
    );
  if (loading || (!family && !householdKnown))
    return (
      <Page centred>
        <Calculating label={t('health.calculating')} />
      </Page>
    );
  if (error)
    return (
      <Page>
        <ErrorBanner message={error} onRetry={() => void refetch()} />
      </Page>
    );
  if (score && score.overall_score !== null) return <ScoreView score={score} overall={score.overall_score} />;
  return (
    <Page centred>
      <HealthEmpty />
    </Page>
  );
}

function Page({ children, centred = false }: { children: ReactNode; centred?: boolean }) {
  return (
    <PageScrollView contentContainerStyle={[styles.page, centred && styles.centred]}>
      {children}
    </PageScrollView>
  );
}

function HealthEmpty() {
  const t = useText();
  const router = useRouter();
  const { assets, canWrite } = useApp();
  const add = assets.length > 0 ? 'assetForm.newTitle' : 'health.addFirstAsset';
  return (
    <EmptyState
      image={SYSTEM.folderEmpty}
      title={t('health.emptyTitle')}
      sub={canWrite ? t('health.emptySub') : undefined}
      action={canWrite && <Button title={t(add)} onPress={() => router.push('/asset/new')} />}
    />
  );
}

const styles = StyleSheet.create({
  page: { padding: spacing.md },
  centred: { flexGrow: 1, justifyContent: 'center' },
});
