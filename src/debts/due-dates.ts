import { addDays, dayNum } from '@/core/calendar';
import { monthsBetween, monthsLater } from '@/core/months';
import type { Liability } from '@/core/records';
import { compareCode } from '@/core/sorting';

import { isOwed } from './payments';

/** A loan is due monthly on the day it began, for as many months as its term has; null when none is left. */
export function nextDebtDue(start: string | null, termMonths: number | null, today: string): string | null {
  if (!start || !termMonths) return null;
  for (let count = Math.max(1, monthsBetween(start, today)); count <= termMonths; count++) {
    const due = monthsLater(start, count);
    if (due >= today) return due;
  }
  return null;
}

/**
 * An instalment may be paid so many days early, as before a weekend. What comes earlier may be an extra repayment, and to miss
 * the instalment itself costs money.
 */
const EARLY_DAYS = 3;

/** The next due date that nobody has paid yet. */
function nextOpenDue({ start_date: start, term_months: term, paid_on: paid }: Liability, today: string) {
  const due = nextDebtDue(start, term, today);
  return due && paid && paid >= addDays(due, -EARLY_DAYS) ? nextDebtDue(start, term, addDays(due, 1)) : due;
}

/** `days` from today; 0 when due today, below 0 when the term ended with money still owed. */
type DebtDue = { id: string; due: string; days: number };

/** The open debts with a term that are due within so many days, the next one first, after those whose term is over. */
export function upcomingDebtDues(liabilities: readonly Liability[], today: string, horizon = 31): DebtDue[] {
  const limit = addDays(today, horizon);
  return liabilities
    .filter(isOwed)
    .flatMap((liability) => {
      const { id, start_date: start, term_months: term } = liability;
      if (!start || !term) return [];
      const due = nextOpenDue(liability, today) ?? monthsLater(start, Math.floor(term));
      return due <= limit ? { id, due, days: dayNum(due) - dayNum(today) } : [];
    })
    .sort((a, b) => compareCode(a.due, b.due));
}
