import { useState } from 'react';

import { groupedBy } from '@/core/grouped';

type DatedRow = { id: string; occurred_on: string };

export type DayGroup<T> = { day: string; items: T[] };

const DAY_ROWS_PER_PAGE = 60;
const MONTHS_PER_PAGE = 6;

/** Days in the order in which each first occurs; their rows keep their order. */
export function groupByDay<T extends DatedRow>(rows: readonly T[]): DayGroup<T>[] {
  return [...groupedBy(rows, (row) => row.occurred_on)].map(([day, items]) => ({ day, items }));
}

type Group = { items: readonly unknown[] };

function rowsIn(groups: readonly Group[]): number {
  return groups.reduce((sum, { items }) => sum + items.length, 0);
}

/** Whole groups until so many rows are reached; the last one may go beyond them. */
export function takeWhole<T extends Group>(groups: readonly T[], limit: number): readonly T[] {
  let taken = 0;
  let rows = 0;
  for (const { items } of groups) {
    if (rows >= limit) break;
    rows += items.length;
    taken += 1;
  }
  return groups.slice(0, taken);
}

export function takeDayPages<T extends Group>(days: readonly T[], page: number) {
  const visible = takeWhole(days, Math.max(1, page) * DAY_ROWS_PER_PAGE);
  const hidden = days.slice(visible.length);
  return { visible, hiddenDays: hidden.length, hiddenItems: rowsIn(hidden) };
}

export function takeMonthPages<T extends Group>(months: readonly T[], page: number) {
  const shown = Math.max(1, page) * MONTHS_PER_PAGE;
  const hidden = months.slice(shown);
  return { visible: months.slice(0, shown), hiddenMonths: hidden.length, hiddenItems: rowsIn(hidden) };
}

/** Changes when rows come or go at either end, or another filter applies; paging then starts again. */
export function listIdentity(rows: readonly { id: string }[]): string {
  return rows.length === 0 ? '0' : [rows.length, rows[0]?.id, rows.at(-1)?.id].join(':');
}

/** How many pages of a list are open. */
export function usePages(rows: readonly { id: string }[]) {
  const identity = listIdentity(rows);
  const [{ pages, of }, setPaging] = useState({ pages: 1, of: identity });
  if (of !== identity) setPaging({ pages: 1, of: identity });
  return { pages, showMore: () => setPaging({ pages: pages + 1, of: identity }) };
}
