import { type HoldingDuration, holdingDuration } from '@/core/dates';
import { useToday } from '@/core/present-day';
import { type Translate, useText } from '@/i18n/text';

export function holdingText(held: HoldingDuration, t: Translate): string {
  switch (held.kind) {
    case 'invalid':
      return '—';
    case 'notStarted':
      return t('holding.notStarted');
    case 'today':
      return t('holding.today');
    case 'days':
      return t('holding.days', { count: held.days });
    case 'months':
      return t('holding.months', { count: held.months });
    case 'years': {
      const { years, months } = held;
      return months > 0 ? t('holding.yearsMonths', { years, months }) : t('holding.years', { count: years });
    }
  }
}

/** How long something has been held, as text; without an end date until today. */
export function useHoldingDuration(): (start: string, end?: string) => string {
  const t = useText();
  const today = useToday();
  return (start, end = today) => holdingText(holdingDuration(start, end), t);
}
