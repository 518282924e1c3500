import { BILLIONS, MILLIONS, THOUSANDS } from '@/core/amount-units';
import { dayNum } from '@/core/calendar';
import { isCalendarDate } from '@/core/dates';
import { foldForSearch } from '@/core/search';
import { compareCode } from '@/core/sorting';

/**
 * How a file writes its dates; an ambiguous one is read day first. In one with "ydm" a spreadsheet of East Asia took the
 * days up to the 12th for months: "05/12/2024" became "2024/5/12", while "25/12/2024" stayed.
 */
export type DateOrder = 'ymd' | 'ydm' | 'dmy' | 'mdy' | 'ambiguous';

/** The three numbers of a date; a time after it does not matter. */
function numbersIn(cell: string): [string, string, string] | null {
  const [, first = '', second = '', third = ''] =
    /^(\d{1,4})[/.-](\d{1,2})[/.-](\d{1,4})(?: |$)/.exec(cell) ?? [];
  return first ? [first, second, third] : null;
}

/** What speaks against reading dates in an order: days to come, steps back and forth, and how far they lie apart. */
function doubtsOf(cells: readonly string[], order: DateOrder, today: string): number[] {
  const dates = cells.flatMap((cell) => parseMoneyLoverDate(cell, order) ?? []);
  const steps = dates.slice(1).map((date, at) => compareCode(date, dates[at] ?? ''));
  const days = dates.map(dayNum);
  const [first, last] = days.reduce(([a, b], day) => [Math.min(a, day), Math.max(b, day)], [Infinity, 0]);
  return [
    dates.filter((date) => date > today).length,
    Math.min(...[1, -1].map((way) => steps.filter((step) => step === way).length)),
    last - first,
  ];
}

/** A short file in which every day could be a month: "12/10, 12/09, 12/07" are days of December. */
function isMonthFirst(cells: readonly string[], today: string): boolean {
  const dayFirst = doubtsOf(cells, 'dmy', today);
  const [doubt = 0] = doubtsOf(cells, 'mdy', today)
    .map((count, at) => count - (dayFirst[at] ?? 0))
    .filter((difference) => difference !== 0);
  return doubt < 0;
}

export function detectDateOrder(cells: readonly string[], today: string): DateOrder {
  let [dayFirst, monthFirst, yearFirst] = [false, false, false];
  for (const cell of cells) {
    const [first, second, third] = numbersIn(cell) ?? [];
    if (!first || !second) continue;
    if (first.length === 4) {
      if (Number(third) > 12) return 'ymd';
      yearFirst = true;
      continue;
    }
    dayFirst ||= Number(first) > 12 && Number(second) <= 12;
    monthFirst ||= Number(second) > 12 && Number(first) <= 12;
  }
  if (yearFirst) return dayFirst && !monthFirst ? 'ydm' : 'ymd';
  if (dayFirst !== monthFirst) return dayFirst ? 'dmy' : 'mdy';
  return !dayFirst && isMonthFirst(cells, today) ? 'mdy' : 'ambiguous';
}

export function parseMoneyLoverDate(cell: string, order: DateOrder): string | null {
  const numbers = numbersIn(cell);
  if (!numbers) return null;
  const [first, second, third] = numbers;
  const yearFirst = order === 'ydm' ? ([second, third, first] as const) : ([third, second, first] as const);
  const yearLast = order === 'mdy' ? ([second, first, third] as const) : ([first, second, third] as const);
  const [day, month, year] = first.length === 4 ? yearFirst : yearLast;
  const date = [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-');
  return /^(?:19|2\d)\d\d-/.test(date) && isCalendarDate(date) ? date : null;
}

const minus = /[-\u2010-\u2015\u2212\ufe63\uff0d]/;
/** One number with whatever stands before and after it; "1.5E+07" and "10:30" are none. */
const singleNumber = /^([^\d.,]*)([.,]?\d[\d.,]*)([^\d.,]\D*)?$/;

const shortened = new RegExp(`^(?:${THOUSANDS}|${MILLIONS}|${BILLIONS})$`);

/** The digits before and after the decimal point, or null when the separators make no sense. */
function splitNumber(text: string): [whole: string, decimals: string] | null {
  const last = Math.max(text.lastIndexOf('.'), text.lastIndexOf(','));
  const [separator, after] = [text.charAt(last), text.length - last - 1];
  const isMixed = text.includes('.') && text.includes(',');
  const isOnly = last >= 0 && text.indexOf(separator) === last;
  // "0.125" and "1234.567" cannot be groups of thousands.
  const isPoint = isMixed || (isOnly && (after !== 3 || /^(?:0+|\d{4,})$/.test(text.slice(0, last))));
  if (isPoint && !isOnly) return null;
  const [whole, decimals] = isPoint ? [text.slice(0, last), text.slice(last + 1)] : [text, ''];
  return /^\d*$|^\d+(?:[.,]\d{3})+$/.test(whole) ? [whole.replace(/[.,]/g, ''), decimals] : null;
}

/** Money out is negative, also in parentheses; null when the cell is not clearly one number. */
export function parseMoneyLoverAmount(cell: string): number | null {
  const text = cell
    .trim()
    // Groups of thousands: "1 000", "1'000"
    .replace(/(?<=\d)[\s'’](?=\d{3}(?!\d))/g, '')
    // The points of "Rs." and "kr."
    .replace(/(?<=\p{L})\./gu, '');
  const [, before = '', digits = '', after = ''] = singleNumber.exec(text) ?? [];
  const parts = digits ? splitNumber(digits) : null;
  const inParentheses = before.includes('(');
  // One parenthesis or a stray quote: the line was cut in the wrong places.
  if (!parts || inParentheses !== after.includes(')') || after.includes('"')) return null;
  // "45k", "2 triệu"
  if (shortened.test(foldForSearch(after))) return null;
  const amount = Number(`${parts[0] || '0'}.${parts[1] || '0'}`);
  if (!Number.isFinite(amount)) return null;
  return minus.test(before + after) === inParentheses ? amount : -amount;
}

/**
 * Whether a spreadsheet took thousands for decimals: "45.000" and "120.500" became 45 and 120.5, while "1.250.000" stayed. Then
 * no amount ends in the 0 that most have, and there is no other decimal point.
 */
export function hasLostThousands(cells: readonly string[]): boolean {
  const points = new Set(cells.join(' ').match(/[.,](?=\d)/g));
  const has = (shape: RegExp) => cells.some((cell) => shape.test(cell));
  return points.size === 1 && has(/\d([.,])\d{3}\1\d{3}/) && !has(/^[^.,]*\d[.,]\d\d0(?!\d)[^.,]*$/);
}
