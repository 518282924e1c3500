import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { DemoWall } from '@/ui/demo';
import { SYSTEM } from '@/ui/illustrations';
import { EmptyState, ErrorBanner } from '@/ui/notices';
import { colors, spacing } from '@/ui/theme';

/** Shows its screen to the household's owner; the database refuses everybody else anyway. */
export function OwnerOnly({ children }: { children: ReactNode }) {
  const t = useText();
  const { demo, isOwner, householdKnown, error, refresh } = useApp();
  if (demo) return <DemoWall />;
  if (isOwner) return children;
  if (!householdKnown && error !== null)
    return (
      <View style={styles.failure}>
        <ErrorBanner message={error} onRetry={() => void refresh()} />
      </View>
    );
  return (
    <View style={styles.page}>
      {householdKnown ? (
        <EmptyState image={SYSTEM.warning} title={t('roles.blockedTitle')} sub={t('roles.needOwner')} />
      ) : (
        <ActivityIndicator color={colors.green} accessibilityLabel={t('common.loading')} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center', paddingBottom: 80 },
  failure: { padding: spacing.md },
});
