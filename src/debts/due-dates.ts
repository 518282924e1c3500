import { addDays, dayNum } from '@/core/calendar';
import { dateIn, monthsBetween } from '@/core/months';
import type { Liability } from '@/core/records';
import { compareCode } from '@/core/sorting';

import { isOwed } from './payments';

/** A loan is due monthly on the day it began, for as many months as its term has; null when none is left. */
export function nextDebtDue(start: string | null, termMonths: number | null, today: string): string | null {
  if (!start || !termMonths) return null;
  const [year = 0, month = 0, day = 0] = start.slice(0, 10).split('-').map(Number);
  for (let count = Math.max(1, monthsBetween(start, today)); count <= termMonths; count++) {
    const due = dateIn(year, month + count, day);
    if (due >= today) return due;
  }
  return null;
}

/** `days` from today; 0 when due today, below 0 when the term ended with money still owed. */
type DebtDue = { id: string; due: string; days: number };

/** The last day of a loan's term; null for one without. */
function termEnd(start: string | null, termMonths: number | null): string | null {
  if (!start || !termMonths) return null;
  const [year = 0, month = 0, day = 0] = start.slice(0, 10).split('-').map(Number);
  return dateIn(year, month + Math.floor(termMonths), day);
}

/** The open debts with a term that are due within so many days, the next one first, after those whose term is over. */
export function upcomingDebtDues(liabilities: readonly Liability[], today: string, horizon = 31): DebtDue[] {
  const limit = addDays(today, horizon);
  return liabilities
    .filter(isOwed)
    .flatMap(({ id, start_date, term_months }) => {
      const due = nextDebtDue(start_date, term_months, today) ?? termEnd(start_date, term_months);
      return due && due <= limit ? { id, due, days: dayNum(due) - dayNum(today) } : [];
    })
    .sort((a, b) => compareCode(a.due, b.due));
}
