// Days and pay cycles on dates "YYYY-MM-DD". Days are counted on the UTC calendar, where each has 24
// hours; only the question what day it is today depends on where the person is.

import { dateIn, daysInMonth } from './months';

/** From one date to another, both included. */
export type DateSpan = { start: string; end: string };

/** From a payday to the day before the next one: what the spending screens call a month. */
export type PayCycle = DateSpan;

const DAY_MS = 86_400_000;

/** Days since 1970-01-01. */
export function dayNum(date: string): number {
  return Date.UTC(+date.slice(0, 4), +date.slice(5, 7) - 1, +date.slice(8, 10)) / DAY_MS;
}

/** Days end with the year 9999: a date has four digits for it, here and in the database. */
const lastDay = Date.UTC(9999, 11, 31) / DAY_MS;

export function isoOfDay(day: number): string {
  return new Date(Math.min(day, lastDay) * DAY_MS).toISOString().slice(0, 10);
}

export function addDays(date: string, days: number): string {
  return isoOfDay(dayNum(date) + days);
}

export function rangeDays({ start, end }: DateSpan): number {
  return dayNum(end) - dayNum(start) + 1;
}

export function isWithin({ start, end }: DateSpan, date: string): boolean {
  return start <= date && date <= end;
}

/** 0 is Sunday. */
export function weekdayOf(date: string): number {
  // The first day of the count was a Thursday; the remainder of an earlier day is negative.
  return (((dayNum(date) + 4) % 7) + 7) % 7;
}

/** Days since the last Monday. */
export function daysIntoWeek(date: string): number {
  return (weekdayOf(date) + 6) % 7;
}

/** The week of a date, Monday to Sunday. */
export function weekOf(date: string): DateSpan {
  const start = addDays(date, -daysIntoWeek(date));
  return { start, end: addDays(start, 6) };
}

export const WEEKDAY_PRESETS = {
  all: [1, 2, 3, 4, 5, 6, 0],
  workdays: [1, 2, 3, 4, 5],
  weekend: [6, 0],
} as const;

/** Choosing no weekday is the same as choosing all. */
export const areSomeDays = (weekdays: ReadonlySet<number>) => weekdays.size > 0 && weekdays.size < 7;

export function onWeekdays(date: string, weekdays: ReadonlySet<number>): boolean {
  return !areSomeDays(weekdays) || weekdays.has(weekdayOf(date));
}

type DateParts = { year: number; month: number; day: number };

/** The parts of a real calendar date, or null. */
export function datePartsOf(date: string): DateParts | null {
  const [, year, month, day] = (/^(\d{4})-(\d{2})-(\d{2})$/.exec(date) ?? []).map(Number);
  if (!year || !month || !day || month > 12 || day > daysInMonth(year, month)) return null;
  return { year, month, day };
}

function partsOf(date: string): DateParts {
  const parts = datePartsOf(date);
  if (!parts) throw new RangeError(`Invalid date: ${date}`);
  return parts;
}

/** The day of the month that a person is paid on, 1 to 31; whatever else was stored counts as 1. */
export function normalizePayday(value: unknown): number {
  const day = typeof value === 'string' ? Number(value) : value;
  return typeof day === 'number' && Number.isInteger(day) && day >= 1 && day <= 31 ? day : 1;
}

function cycleFrom(year: number, month: number, payday: number): PayCycle {
  const [start, next] = [dateIn(year, month, payday), dateIn(year, month + 1, payday)];
  // A year of five digits begins with a plus.
  return { start, end: next < start ? isoOfDay(lastDay) : addDays(next, -1) };
}

/** The pay cycle of a date. In a month without the payday the cycle starts on the month's last day. */
export function payCycleOf(date: string, payday: number): PayCycle {
  const { year, month, day } = partsOf(date);
  const paidOn = normalizePayday(payday);
  const begun = day >= Math.min(paidOn, daysInMonth(year, month));
  return cycleFrom(year, begun ? month : month - 1, paidOn);
}

/** So many cycles later, or earlier. */
export function shiftPayCycle(cycle: PayCycle, cycles: number, payday: number): PayCycle {
  const { year, month } = partsOf(cycle.start);
  return cycleFrom(year, month + cycles, normalizePayday(payday));
}

/** The cycle of a date between those before and after it, oldest first. */
export function payCyclesAround(date: string, payday: number, before = 3, after = 3): PayCycle[] {
  const present = payCycleOf(date, payday);
  return Array.from({ length: before + after + 1 }, (_, index) =>
    shiftPayCycle(present, index - before, payday),
  );
}

export function cycleLength({ start, end }: DateSpan): number {
  partsOf(start);
  partsOf(end);
  return rangeDays({ start, end });
}

/** The date itself counts; outside the cycle no day is left. */
export function daysLeftInCycle(cycle: DateSpan, date: string): number {
  partsOf(date);
  return isWithin(cycle, date) ? cycleLength({ start: date, end: cycle.end }) : 0;
}
