import type { DateSpan } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { knownSince } from '@/spending/totals';

/** Why nothing is said of changes since an earlier period; null when the wallets in view tell of all its days. */
export function useBeganNote(before: DateSpan): string | null {
  const t = useText();
  const formatDate = useDateFormat();
  const { scope, txnWindow } = useHf();
  if (scope.length === 0) return null;
  // All entries there are: the first one within the period may have others before it.
  const since = knownSince(scope, txnWindow?.rows ?? []);
  return since > before.start ? t('flow.overview.insBegan', { date: formatDate(since) }) : null;
}
