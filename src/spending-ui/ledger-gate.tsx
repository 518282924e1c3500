import type { ReactNode } from 'react';

import { useErrorText } from '@/core/errors';
import { useHf } from '@/spending/hf-provider';
import { ErrorBanner } from '@/ui/notices';
import { SkeletonScreen, type SkeletonPart } from '@/ui/skeleton';

type LedgerGateProps = {
  /** What stands for the content until the ledger has been read. */
  skeleton: readonly SkeletonPart[];
  count?: number;
  children: ReactNode;
};

/** In front of whatever shows the ledger, which still loads or could not be loaded. */
export function LedgerGate({ skeleton, count, children }: LedgerGateProps) {
  const errorText = useErrorText();
  const { wallets, categories, currencyPending, loading, error, reload } = useHf();
  // What was never read would show as nothing, and amounts of another currency under the wrong sign.
  const unread =
    loading || currencyPending === undefined || (error !== null && !(wallets.length && categories.length));
  return (
    <>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {unread ? !error && <SkeletonScreen parts={skeleton} count={count} /> : children}
    </>
  );
}
