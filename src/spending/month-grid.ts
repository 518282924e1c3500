import { addDays, dateIn, type DateSpan, daysIntoWeek, rangeDays } from '@/core/calendar';

/** The first day of the month so many months away. */
export function shiftMonth(date: string, months: number): string {
  return dateIn(Number(date.slice(0, 4)), Number(date.slice(5, 7)) + months, 1);
}

export function monthOf(date: string): DateSpan {
  return { start: shiftMonth(date, 0), end: addDays(shiftMonth(date, 1), -1) };
}

export function nextMonthOf(date: string): DateSpan {
  return monthOf(shiftMonth(date, 1));
}

/** Null stands for an empty cell. */
function inRows<T>(cells: readonly (T | null)[], width: number): (T | null)[][] {
  return Array.from({ length: Math.ceil(cells.length / width) }, (_, row) =>
    Array.from({ length: width }, (_cell, column) => cells[row * width + column] ?? null),
  );
}

/** The weeks of a month, Monday first. */
export function monthGrid(date: string): (string | null)[][] {
  const month = monthOf(date);
  const before = Array.from({ length: daysIntoWeek(month.start) }, () => null);
  const days = Array.from({ length: rangeDays(month) }, (_, day) => addDays(month.start, day));
  return inRows([...before, ...days], 7);
}

/** A chart's legend in rows of equal width. */
export function legendRows<T>(items: readonly T[], perRow: number): (T | null)[][] {
  return inRows(items, Math.max(1, Math.floor(perRow)));
}
