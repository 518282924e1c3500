import { addDays, daysIntoWeek, rangeDays } from '@/core/calendar';
import { monthOf } from '@/core/months';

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
