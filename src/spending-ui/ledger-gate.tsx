import type { ReactNode } from 'react';

import { useErrorText } from '@/core/errors';
import { useHf } from '@/spending/hf-provider';
import { ErrorBanner } from '@/ui/notices';
import { SkeletonScreen, type SkeletonPart } from '@/ui/skeleton';

import { useLedgerUnread } from './use-ledger-unread';

type LedgerGateProps = {
  /** What stands for the content until the ledger has been read. */
  skeleton: readonly SkeletonPart[];
  count?: number;
  children: ReactNode;
};

/** In front of whatever shows the ledger, which still loads or could not be loaded. */
export function LedgerGate({ skeleton, count, children }: LedgerGateProps) {
  const errorText = useErrorText();
  const { error, reload } = useHf();
  const unread = useLedgerUnread();
  return (
    <>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {unread ? !error && <SkeletonScreen parts={skeleton} count={count} /> : children}
    </>
  );
}
