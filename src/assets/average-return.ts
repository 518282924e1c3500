import { dayNum } from '@/core/calendar';
import { isCalendarDate } from '@/core/dates';

/** A shorter holding says little about a whole year. */
const MIN_YEARS_FOR_AVERAGE = 1;

/** `pct` is percent a year, `years` counts 365 days each; neither is rounded. */
type AverageReturn = { pct: number; years: number };

/** The unrealised gain in percent, spread evenly over the years held and not compounded. */
export function averageAnnualReturn(
  gainPct: number | null,
  startDate: string | null,
  asOf: string,
): AverageReturn | null {
  if (gainPct === null || !Number.isFinite(gainPct)) return null;
  if (!isCalendarDate(startDate) || !isCalendarDate(asOf)) return null;
  const years = (dayNum(asOf) - dayNum(startDate)) / 365;
  return years >= MIN_YEARS_FOR_AVERAGE ? { pct: gainPct / years, years } : null;
}
