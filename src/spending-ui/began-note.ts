import type { DateSpan } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useOwnSince } from '@/spending/known-since';

/** Why nothing is said of changes since an earlier period; null when the wallets in view tell of all its days. */
export function useBeganNote(before: DateSpan): string | null {
  const t = useText();
  const formatDate = useDateFormat();
  const { scope } = useHf();
  const since = useOwnSince(scope);
  if (scope.length === 0) return null;
  return since > before.start ? t('flow.overview.insBegan', { date: formatDate(since) }) : null;
}
