import { type DateSpan, isWithin } from '@/core/calendar';
import { useDateFormat, useSpanFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useOwnSince } from '@/spending/known-since';
import type { AlignedComparison } from '@/spending/periods';
import type { Txn } from '@/spending/records';

/** That the books begin too late for an earlier period; null when the wallets in view tell of all its days. */
export function useBeganNote(before: DateSpan): string | null {
  const t = useText();
  const formatDate = useDateFormat();
  const { scope } = useHf();
  const since = useOwnSince(scope);
  if (scope.length === 0) return null;
  return since > before.start ? t('flow.overview.insBegan', { date: formatDate(since) }) : null;
}

/** Why nothing is said of changes between two periods; null when they can be compared. `began` is the note above. */
export function useNoChangesNote(
  spending: readonly Txn[],
  { now, before, days, tooEarly }: AlignedComparison,
  began: string | null,
): string | null {
  const t = useText();
  const formatSpan = useSpanFormat();
  const { scopeIds } = useHf();
  const isEmpty = (span: DateSpan) =>
    !spending.some(
      (row) => row.kind === 'expense' && scopeIds.has(row.wallet_id) && isWithin(span, row.occurred_on),
    );
  if (began) return began;
  if (tooEarly) return t('flow.overview.insTooEarly', { n: days });
  // Who stopped recording has not saved 100 %.
  if (isEmpty(now)) return t('flow.overview.noExpense');
  return isEmpty(before) ? t('flow.overview.insNoBefore', { span: formatSpan(before) }) : null;
}
