import { type DateSpan, isWithin } from '@/core/calendar';
import { useDateFormat, useSpanFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useOwnSince } from '@/spending/known-since';
import type { Txn } from '@/spending/records';

/** Why nothing is said of changes since an earlier period; null when the wallets in view tell of all its days. */
export function useBeganNote(before: DateSpan): string | null {
  const t = useText();
  const formatDate = useDateFormat();
  const { scope } = useHf();
  const since = useOwnSince(scope);
  if (scope.length === 0) return null;
  return since > before.start ? t('flow.overview.insBegan', { date: formatDate(since) }) : null;
}

/** The same where one of two periods has none of the spending to compare: who stopped recording has not saved 100 %. */
export function useEmptyNote(spending: readonly Txn[], now: DateSpan, before: DateSpan): string | null {
  const t = useText();
  const formatSpan = useSpanFormat();
  const { scopeIds } = useHf();
  const isEmpty = (span: DateSpan) =>
    !spending.some(
      (row) => row.kind === 'expense' && scopeIds.has(row.wallet_id) && isWithin(span, row.occurred_on),
    );
  if (isEmpty(now)) return t('flow.overview.noExpense');
  return isEmpty(before) ? t('flow.overview.insNoBefore', { span: formatSpan(before) }) : null;
}
