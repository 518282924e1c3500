import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';

import { CollapsingHeader } from '@/ui/collapsing-header';
import { ScreenBackground } from '@/ui/section';
import type { SkeletonPart } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

import { LedgerGate } from './ledger-gate';

type FlowPageProps = ComponentProps<typeof CollapsingHeader> & {
  /** What stands in place of the content until the ledger has been read. */
  skeleton: readonly SkeletonPart[];
};

/** A tab over the spending ledger: shows it, or that it still loads or could not be loaded. */
export function FlowPage({ children, skeleton, ...header }: FlowPageProps) {
  return (
    <ScreenBackground>
      <CollapsingHeader contentContainerStyle={styles.content} {...header}>
        <LedgerGate skeleton={skeleton}>{children}</LedgerGate>
      </CollapsingHeader>
    </ScreenBackground>
  );
}

const styles = StyleSheet.create({
  // The lower end is free for the floating tab bar.
  content: { gap: spacing.lg, paddingHorizontal: spacing.md, paddingBottom: 128 },
});
