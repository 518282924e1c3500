import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';

import { useErrorText } from '@/core/errors';
import { useHf } from '@/spending/hf-provider';
import { CollapsingHeader } from '@/ui/collapsing-header';
import { ErrorBanner } from '@/ui/notices';
import { ScreenBackground } from '@/ui/section';
import { SkeletonScreen, type SkeletonPart } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

type FlowPageProps = ComponentProps<typeof CollapsingHeader> & {
  /** What stands in place of the content until the ledger has been read. */
  skeleton: readonly SkeletonPart[];
};

/** A tab over the spending ledger: shows it, or that it still loads or could not be loaded. */
export function FlowPage({ children, skeleton, ...header }: FlowPageProps) {
  const errorText = useErrorText();
  const { wallets, categories, currencyPending, loading, error, reload } = useHf();
  // What was never read would show as nothing, and amounts of another currency under the wrong sign.
  const unread =
    loading || currencyPending === undefined || (error !== null && !(wallets.length && categories.length));
  return (
    <ScreenBackground>
      <CollapsingHeader contentContainerStyle={styles.content} {...header}>
        {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
        {unread ? !error && <SkeletonScreen parts={skeleton} /> : children}
      </CollapsingHeader>
    </ScreenBackground>
  );
}

const styles = StyleSheet.create({
  // The lower end is free for the floating tab bar.
  content: { gap: spacing.lg, paddingHorizontal: spacing.md, paddingBottom: 128 },
});
