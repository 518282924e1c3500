import { addDays, weekdayOf } from '@/core/calendar';
import { isCalendarDate } from '@/core/dates';

import type { Found } from './sentence-amount';
import { QUICK_WEEKDAYS } from './sentence-words';

export type FoundDate = Found & { date: string };

type Rule = (sentence: string, today: string) => FoundDate | null;

const two = (part: string | number) => String(part).padStart(2, '0');

/** So many days ago, when the pattern occurs. */
const daysAgo =
  (pattern: RegExp, daysOf: (today: string) => number): Rule =>
  (sentence, today) => {
    const found = pattern.exec(sentence);
    return found && { match: found[0], at: found.index, date: addDays(today, -daysOf(today)) };
  };

const writtenDate =
  /(?:\bngay )?(?<![\w/])(\d{1,2})\/(\d{1,2})(?:\/(\d{4}|\d{2}))?(?![\w/])|\bngay (\d{1,2}) thang (\d{1,2})(?: nam (\d{4}))?(?!\w)/;

/** "12/3", "12/3/25", "ngày 12 tháng 3"; without a year the latest one that is not to come. */
const dayAndMonth: Rule = (sentence, today) => {
  const found = writtenDate.exec(sentence);
  if (!found) return null;
  const [match, day = found[4] ?? '', month = found[5] ?? '', year = found[6]] = found;
  const dateIn = (full: string | number) => `${full}-${two(month)}-${two(day)}`;
  const thisYear = today.slice(0, 4);
  let date = dateIn(year ? year.padStart(4, '20') : thisYear);
  if (!isCalendarDate(date)) return null;
  if (!year && date > today) date = dateIn(Number(thisYear) - 1);
  return isCalendarDate(date) ? { match, at: found.index, date } : null;
};

/** "ngày 15": of this month, or of the last one when it is still to come. */
const dayOfMonth: Rule = (sentence, today) => {
  const found = /\bngay (\d{1,2})(?![\w/]| thang\b)/.exec(sentence);
  if (!found) return null;
  const month = today.slice(0, 7);
  const lastMonth = addDays(`${month}-01`, -1).slice(0, 7);
  const date = [month, lastMonth]
    .map((each) => `${each}-${two(found[1] ?? '')}`)
    .find((each) => isCalendarDate(each) && each <= today);
  return date ? { match: found[0], at: found.index, date } : null;
};

const periods = 'nam|quy|thang|tuan|ngay|dem|gio';

const rules: readonly Rule[] = [
  daysAgo(/\b(?:hom nay|today)\b/, () => 0),
  daysAgo(/\b(?:hom kia|day before yesterday)\b/, () => 2),
  daysAgo(/\b(?:hom qua|yesterday)\b/, () => 1),
  dayAndMonth,
  dayOfMonth,
  // "Thu 5.000" and "thu 3 tháng tiền nhà" are money received, "thứ 3 tuần trước" is a day.
  ...QUICK_WEEKDAYS.map((forms, weekday) =>
    daysAgo(
      new RegExp(
        String.raw`\b(?:${forms.join('|')})\b(?![.,/]\d|(?<=\d) (?:${periods})\b(?! (?:qua|truoc|nay|\d)))`,
      ),
      (today) => (weekdayOf(today) - weekday + 7) % 7,
    ),
  ),
];

/** The day that a folded sentence names. */
export function parseDate(sentence: string, today: string): FoundDate | null {
  for (const rule of rules) {
    const found = rule(sentence, today);
    if (found) return found;
  }
  return null;
}
