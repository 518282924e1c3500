import { Redirect } from 'expo-router';
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';

import { useApp } from '@/core/app-state';
import { CollapsingHeader } from '@/ui/collapsing-header';
import { ErrorBanner } from '@/ui/error-banner';
import { ScreenBackground } from '@/ui/section';
import { SkeletonScreen } from '@/ui/skeleton';
import type { SkeletonPart } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

type WealthPageProps = ComponentProps<typeof CollapsingHeader> & {
  /** What stands in place of the content until the household has been read. */
  skeleton: readonly SkeletonPart[];
};

/** A tab over the household's records: shows them, or that they still load or could not be loaded. */
export function WealthPage({ children, skeleton, ...header }: WealthPageProps) {
  const { family, householdKnown, error, refresh } = useApp();
  // Also for somebody whose account is removed while the tab is open: the first tab holds the way in.
  if (householdKnown && !family) return <Redirect href="/(tabs)/dashboard" />;
  return (
    <ScreenBackground>
      <CollapsingHeader contentContainerStyle={styles.content} {...header}>
        {error && <ErrorBanner message={error} onRetry={() => void refresh()} />}
        {householdKnown ? children : !error && <SkeletonScreen parts={skeleton} />}
      </CollapsingHeader>
    </ScreenBackground>
  );
}

const styles = StyleSheet.create({
  // The lower end is free for the floating tab bar.
  content: { gap: spacing.lg, paddingHorizontal: spacing.md, paddingBottom: 128 },
});
