import { useApp } from '@/core/app-state';
import type { DateSpan } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { ownSince } from '@/spending/totals';

/** Why nothing is said of changes since an earlier period; null when the wallets in view tell of all its days. */
export function useBeganNote(before: DateSpan): string | null {
  const t = useText();
  const formatDate = useDateFormat();
  const { session } = useApp();
  const { scope, txnWindow } = useHf();
  if (scope.length === 0) return null;
  // All entries held: the first one within the period may have others before it.
  const since = ownSince(scope, txnWindow?.rows ?? [], session?.user.id ?? '');
  return since > before.start ? t('flow.overview.insBegan', { date: formatDate(since) }) : null;
}
