import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';

import { useApp } from '@/core/app-state';
import { ErrorBanner, SkeletonScreen } from '@/ui';
import { CollapsingHeader } from '@/ui/collapsing-header';
import { ScreenBackground } from '@/ui/section';
import type { SkeletonPart } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

type WealthPageProps = ComponentProps<typeof CollapsingHeader> & {
  /** What stands in place of the content until the household has been read. */
  skeleton: readonly SkeletonPart[];
};

/** A tab over the household's records: shows them, or that they still load or could not be loaded. */
export function WealthPage({ children, skeleton, ...header }: WealthPageProps) {
  const { householdKnown, error, refresh } = useApp();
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
