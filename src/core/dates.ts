import type { Language } from '@/i18n/text';

import { addDays, datePartsOf, dayNum } from './calendar';
import { wholeMonthsBetween } from './months';
import { localISODate, today } from './today';

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

export const DATE_PATTERNS = ['auto', 'dmy', 'mdy', 'ymd'] as const;

/** How dates are shown: in the interface language's own form, or in a fixed order. */
export type DatePattern = (typeof DATE_PATTERNS)[number];

export type DateOrder = Exclude<DatePattern, 'auto'> | 'either';

/** In which order somebody reads "12/8". Of English readers Americans put the month first, all others the day. */
export function dateOrderOf(pattern: DatePattern, locale: Language): DateOrder {
  if (pattern !== 'auto') return pattern;
  if (locale === 'en') return 'either';
  return locale === 'vi' ? 'dmy' : 'ymd';
}

/** The local calendar date of a timestamp; any other text stays as it is. */
export function calendarDayOf<T extends string | null | undefined>(text: T): T | string {
  if (!text || !/^\d{4}-\d{2}-\d{2}T/.test(text)) return text;
  const moment = Date.parse(text);
  return Number.isNaN(moment) ? text.slice(0, 10) : localISODate(moment);
}

/**
 * A date or timestamp in the language's own form: "31/12/2026", "31 Dec 2026", "2026年12月31日". No line break parts a
 * day from its month.
 */
export function formatDate(text: string | null | undefined, locale: Language): string {
  const [year, month, day] = (calendarDayOf(text) ?? '').split('-');
  if (!year || !month || !day) return text ?? '';
  if (locale === 'vi') return `${day}/${month}/${year}`;
  const monthNumber = Number(month);
  const name = months[monthNumber - 1];
  if (!name) return text ?? '';
  if (locale === 'en') return `${Number(day)}\u00a0${name} ${year}`;
  return locale === 'ko'
    ? `${year}년 ${monthNumber}월\u00a0${Number(day)}일`
    : `${year}年${monthNumber}月${Number(day)}日`;
}

export function formatDateAs(
  text: string | null | undefined,
  pattern: DatePattern,
  locale: Language,
): string {
  if (pattern === 'auto') return formatDate(text, locale);
  const [year, month, rest] = (calendarDayOf(text) ?? '').split('-');
  if (!year || !month || !rest) return text ?? '';
  const day = rest.slice(0, 2);
  if (pattern === 'dmy') return `${day}/${month}/${year}`;
  return pattern === 'mdy' ? `${month}/${day}/${year}` : `${year}-${month}-${day}`;
}

export type HoldingDuration =
  | { kind: 'invalid' | 'notStarted' | 'today' }
  | { kind: 'days'; days: number }
  | { kind: 'months'; months: number }
  | { kind: 'years'; years: number; months: number };

/** Real calendar dates only; texts from links and from outside are asked this first. */
export function isCalendarDate(text: unknown): text is string {
  return typeof text === 'string' && datePartsOf(text) !== null;
}

/** How long something has been held, in whole units; without an end it is held until today. */
export function holdingDuration(start: string, end: string = today()): HoldingDuration {
  if (!isCalendarDate(start.slice(0, 10)) || !isCalendarDate(end.slice(0, 10))) return { kind: 'invalid' };
  const months = wholeMonthsBetween(start, end);
  if (months < 0) return { kind: 'notStarted' };
  if (months >= 12) return { kind: 'years', years: Math.floor(months / 12), months: months % 12 };
  if (months > 0) return { kind: 'months', months };
  const days = dayNum(end) - dayNum(start);
  return days > 1 ? { kind: 'days', days } : { kind: 'today' };
}

/** Whole months since a moment, never below 0; null when there is none. */
export function monthsSince(text: string | null | undefined, now: Date | number = Date.now()): number | null {
  const since = Date.parse(text ?? '');
  return Number.isNaN(since) ? null : Math.max(0, wholeMonthsBetween(localISODate(since), localISODate(now)));
}

export type NotifWhen =
  { kind: 'today' | 'yesterday'; time: string } | { kind: 'older'; time: string; dateIso: string };

/** The day bucket of a notification, counted in calendar days. */
export function notifWhen(text: string, day: string = today()): NotifWhen | null {
  const moment = new Date(text);
  if (Number.isNaN(moment.getTime())) return null;
  const time = clockOf(text);
  const dateIso = localISODate(moment);
  if (dateIso >= day) return { kind: 'today', time };
  return dateIso === addDays(day, -1) ? { kind: 'yesterday', time } : { kind: 'older', time, dateIso };
}

/** Local time "HH:MM"; empty when the text is no moment. */
export function clockOf(text: string): string {
  const moment = new Date(text);
  if (Number.isNaN(moment.getTime())) return '';
  return [moment.getHours(), moment.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
}
