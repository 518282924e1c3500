import { addDays, dayNum } from '@/core/calendar';
import { calendarDayOf, isCalendarDate } from '@/core/dates';
import { sumOf } from '@/core/money-sums';
import type { Asset, Cashflow } from '@/core/records';
import { ACCOUNTS } from '@/ledger/value-rules';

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

type PaidIn = Pick<Cashflow, 'date' | 'cost_basis_delta' | 'is_opening' | 'began'>;

/**
 * The day since which the money in an asset has been there on average: what came later had less time to grow. What no entry
 * accounts for was there from the start.
 */
export function investedSince(start: string, principal: number, newestFirst: readonly PaidIn[]): string {
  const first = dayNum(start);
  let cost = 0;
  /** The days that each part of the cost came after the start, times its amount. */
  let late = 0;
  for (const { date, cost_basis_delta, is_opening, began } of [...newestFirst].reverse()) {
    const change = cost_basis_delta ?? 0;
    if (change > 0 && !is_opening) late += change * Math.max(0, dayNum(began ?? date) - first);
    // A sale takes from all that was put in alike.
    if (change < 0) late *= cost + change > 0 ? (cost + change) / cost : 0;
    cost = Math.max(0, cost + change);
  }
  return late > 0 ? addDays(start, Math.round(late / Math.max(cost, principal))) : start;
}

/** Corrections and converted entries may be off by so much. */
const ABOUT = 1 / 100;

/**
 * Whether it is known since when the money has been in an asset. Not where the start is the day of its recording and it had cost
 * something else than was recorded: then it was there before. Nor where an account's new balances said that money was put in,
 * for nobody knows when.
 */
export function isStartKnown(
  { category, principal, start_date, created_at }: Asset,
  entries: readonly Pick<Cashflow, 'cost_basis_delta'>[],
): boolean {
  const unrecorded = principal - sumOf(entries, ({ cost_basis_delta }) => cost_basis_delta ?? 0);
  const isAbout = (difference: number) => difference <= principal * ABOUT;
  if (ACCOUNTS.includes(category)) return isAbout(unrecorded);
  return start_date !== calendarDayOf(created_at) || isAbout(Math.abs(unrecorded));
}
