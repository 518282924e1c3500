import { useApp } from '@/core/app-state';
import type { DateSpan } from '@/core/calendar';
import { dotted } from '@/core/dotted';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import type { Txn } from '@/spending/records';
import { scheduledSummary } from '@/spending/totals';

/** Why the sums of a period say more than the wallets do; null when nothing in it is still to come. */
export function useComingNote(
  rows: readonly Txn[],
  wallets: ReadonlySet<string>,
  range: DateSpan,
): string | null {
  const t = useText();
  const today = useToday();
  const { money } = useApp();
  const { count, spent, earned } = scheduledSummary(rows, wallets, range, today);
  if (count === 0) return null;
  const parts = [
    spent > 0 && t('flow.scheduled.partSpent', { amount: money(spent) }),
    earned > 0 && t('flow.scheduled.partEarned', { amount: money(earned) }),
  ];
  return t('flow.scheduled.heroNote', { count, parts: dotted(...parts) });
}
