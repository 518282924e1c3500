import { addDays, dayNum, daysIntoWeek, weekdayOf } from '@/core/calendar';
import { type DateOrder, isCalendarDate } from '@/core/dates';
import { shiftYm, ymOf } from '@/core/months';
import { foldForSearch } from '@/core/search';

import { CURRENCY_AFTER } from './sentence-currency';
import { type Hearing, listenFor, listenLike, phrases } from './sentence-hearing';
import { eastern, type Found } from './sentence-typed';
import { QUICK_CONNECTORS, QUICK_MONTHS, QUICK_WALLET_WORDS, QUICK_WEEKDAYS } from './sentence-words';

export type FoundDate = Found & { date: string };

type Rule = (sentence: string, today: string, order: DateOrder) => FoundDate | null;

type Groups = Readonly<Record<string, string | undefined>>;

const nth = String.raw`(?<day>\d{1,2})(?:st|nd|rd|th)?`;
const two = (part: string | number) => String(part).padStart(2, '0');

/** A date that a pattern with named groups writes, when there is one. */
const written =
  (pattern: RegExp, dateOf: (groups: Groups, today: string, order: DateOrder) => string | null): Rule =>
  (sentence, today, order) => {
    const found = pattern.exec(sentence);
    const date = found && dateOf(found.groups ?? {}, today, order);
    return date && isCalendarDate(date) ? { match: found[0], at: found.index, date } : null;
  };

const daysAgo = (pattern: RegExp, days: number) => written(pattern, (_, today) => addDays(today, -days));

/** Without a year the latest such day, up to a month ahead: in January "rent on 1 Feb" is still to be paid. */
function dayIn(today: string, day: string | number, month: string | number, year?: string): string | null {
  const dateOf = (full: string | number) => `${full}-${two(month)}-${two(day)}`;
  if (year) return dateOf(year.padStart(4, '20'));
  const thisYear = Number(today.slice(0, 4));
  const latest = addDays(today, 31);
  return [thisYear + 1, thisYear, thisYear - 1].map(dateOf).find((date) => date <= latest) ?? null;
}

/** Of the last year's day nobody speaks any more. */
const isToCome = (date: string, today: string) => date > today || date < addDays(today, -183);

const feasts = ['3/2', '14/2', '8/3', '30/4', '1/5', '1/6', '2/9', '20/10', '20/11', '24/12'];

/**
 * "Quà 20/10" is bought before that day, "phở 3/2" in the street of that name, and nobody records the last year's. But on
 * the first the rent is due.
 */
function unlessFeast(date: string | null, written: string, today: string): string | null {
  if (!date || !feasts.includes(written)) return date;
  return isToCome(date, today) && !(date > today && written.startsWith('1/')) ? null : date;
}

const isDayFirst = (order: DateOrder) => order === 'dmy' || order === 'either';

/**
 * The day first or the month, as the person reads dates, else as it can be. Who may read them either way means the day that
 * is nearer.
 */
function dayAndMonth({ one = '', other = '', year }: Groups, today: string, order: DateOrder): string | null {
  const dates = [dayIn(today, one, other, year), dayIn(today, other, one, year)].filter(isCalendarDate);
  const daysOff = (date: string) => Math.abs(dayNum(date) - dayNum(today));
  if (!isDayFirst(order)) dates.reverse();
  else if (order === 'either' && !year) dates.sort((a, b) => daysOff(a) - daysOff(b));
  const [date = null] = dates;
  return year || !isDayFirst(order) ? date : unlessFeast(date, `${one}/${other}`, today);
}

export const monthNames = QUICK_MONTHS.map((name) => `${name.slice(0, 3)}(?:${name.slice(3)})?`).join('|');
/** "20 Dec", "Dec 20, 2026" */
const [dayAndName, nameAndDay] = [
  `${nth}(?: of)? (?<month>${monthNames}|sept)`,
  `(?<month>${monthNames}|sept) ${nth}`,
].map((pattern) =>
  written(
    new RegExp(String.raw`(?<![\w/.,-])${pattern}(?:,? (?<year>20[1-4]\d))?(?![\w/]|[.,]\d)`),
    ({ day = '', month = '', year }, today) =>
      dayIn(today, day, QUICK_MONTHS.findIndex((name) => name.startsWith(month.slice(0, 3))) + 1, year),
  ),
) as [Rule, Rule];

/** How many weeks or months are to come until the one that is meant. */
const stepsTo = (which: string) => (/nay|this/.test(which) ? 0 : /sau|toi|next/.test(which) ? 1 : -1);

/** "ngày 5 tháng trước" */
const dayOfNamedMonth = ({ day = '', which = '' }: Groups, today: string) =>
  `${shiftYm(ymOf(today), -stepsTo(which))}-${two(day)}`;

const periods = 'nam|quy|thang|tuan|ngay|dem|gio';
const bills = 'nha|tro|phong|dien|nuoc|mang|hoc';
/** "Lương t2", "tiền nhà t3" and "hụi t5" are those of a month. */
const monthly = String.raw`(?<!\b(?:luong|hui|wifi|internet|tra gop|(?:phi|cuoc)(?: [a-z_]+){0,2}|tien (?:${bills})(?: [a-z_]+)?) (?=t\d))`;

/** Only Vietnamese shortens its days so: "虹桥T2停车45" and "uber to T2 30" name an airport's terminals. */
const notTerminal = String.raw`(?<!${eastern}.*(?=t\d))(?!t\d.*${eastern})(?<!\b(?:heathrow|airport|terminal|at|from|(?:taxi|uber|cab|lyft|bus|train) to) (?=t\d))`;

/**
 * "On sat", "sun night", "sat lunch 15", "lunch sat 15", "lunch 15 sat": a sat nav and sun cream are no days, "thu 7" is
 * a Saturday ("thứ 7") and "thu" at the end may be a friend.
 */
const shortened = (forms: readonly string[]) => {
  const short = forms.at(-1)?.slice(0, 3);
  const beside = String.raw`(?= \d{1,3}(?:[.,]\d\d?)?[| ]*$|$(?<=^[^|\d]*(?:[|\d.,]+|[|\d., ]*\|) ${short})| (?:morning|breakfast|brunch|lunch|dinner|drinks|coffee|groceries)\b)`;
  return String.raw`${short} night|(?<=\b(?:on|last|this|next) )${short}|(?!thu(?: [2-7]\b|$))${short}${beside}`;
};

/** In the week that is named with it, before today, or the latest one. */
const weekdayRule = (forms: readonly string[], weekday: number) =>
  written(
    // "Thu 5.000" and "thu 3 tháng tiền nhà" are money received, "thứ 3 tuần trước" is a day, "lần thứ 2" none.
    new RegExp(
      String.raw`${monthly}${notTerminal}(?<!\b(?:black|cyber|thang(?: luong)?|(?:lan|mui|dot)(?= thu [23]\b)) )\b(?:(?<last>last )|(?<which>(?:next|this) ))?(?:${[...forms, shortened(forms)].join('|')})\b(?![.,/]\d|(?<=\d) (?:${periods})\b(?! (?:qua|truoc|nay|sau|toi|roi|next|\d)))(?: (?<week>tuan (?:truoc|qua|roi|nay|sau|toi|next)|(?:last|this|next) week|nay)\b| (?<before>truoc|vua roi|vua qua)\b| (?<coming>next)\b)?`,
      'u',
    ),
    ({ last, which, week = which, before, coming }, today) => {
      if (week) return addDays(today, stepsTo(week) * 7 - daysIntoWeek(today) + ((weekday + 6) % 7));
      const days = (weekdayOf(today) - weekday + 7) % 7;
      if (coming) return addDays(today, 7 - days);
      return addDays(today, -(days === 0 && (last ?? before) ? 7 : days));
    },
  );

/** "Ăn tối qua MoMo" is a dinner, "cơm trưa qua Grab" a lunch. */
const partOfDay = String.raw`(?<!\b(?:an|com|bua|tra) )\b(?:sang|trua|chieu|toi|dem)`;

const connectors = [...QUICK_CONNECTORS, ...QUICK_WALLET_WORDS].map(foldForSearch).join('|');
/** Only the amount and a wallet follow, which is blotted out. */
const saysNoMore = String.raw`(?=(?:[^a-z_]|\d${CURRENCY_AFTER}|\b(?:${connectors})\b)*$)`;

/** What is to come is named first, or only the amount and a wallet follow: a ticket "for tomorrow" is bought today. */
const ahead = (words: string, days: number) =>
  daysAgo(new RegExp(String.raw`^(?:${words})\b(?!['’])|(?<!\bafter )\b(?:${words})\b${saysNoMore}`), -days);

const counts = ['a|one|mot', 'a couple of|a couple|two|hai', 'three|ba', 'four|bon', 'five|nam', 'six|sau'];
/** "Thứ 3 tuần trước" is a Tuesday, "ba tuần trước" and "Nam hôm trước" tell what father and a friend did. */
const count = String.raw`(?<![\w/.,-]|\bthu |\b(?:anh|chi) (?=hai\b))(?!(?:ba|bon|nam|sau) (?:hom|tuan))(?<count>\d{1,2}|${counts.join('|')})`;
const countedAgo = (pattern: string) =>
  written(new RegExp(pattern), ({ count: said = '', unit = '' }, today) => {
    const units = Number(said) || counts.findIndex((words) => words.split('|').includes(said)) + 1;
    return addDays(today, -units * (/tuan|week/.test(unit) ? 7 : 1));
  });

/** "9 tháng 3"; among other words "6 tháng 2 hộp" is how long and how many. */
const dayOfMonth = String.raw`(?<day>\d{1,2}) thang (?<month>\d{1,2})(?: nam (?<year>\d{4}))?(?!\w|[.,]\d)`;

/** "Mai đóng tiền nhà" is tomorrow, "Mai trả lại 200k" and "chị Mai mua áo" tell of a friend. */
const due = (word: string, days: number) =>
  daysAgo(
    new RegExp(String.raw`(?<=^|\| )${word}(?= (?:dong|nop|phai|di|mua|do|tra gop|tra tien (?:${bills}))\b)`),
    -days,
  );

const rules: readonly Rule[] = [
  daysAgo(
    new RegExp(String.raw`(?:^|\b(?:h(?:[ou]m )?|bua ))nay\b|\b(?:today|this morning)\b|${partOfDay} nay\b`),
    0,
  ),
  daysAgo(new RegExp(String.raw`(?:${partOfDay} )?\b(?:hom|bua) kia\b|\bday before yesterday\b`), 2),
  daysAgo(
    new RegExp(
      String.raw`${partOfDay} (?:hom )?qua\b|\b(?:(?:h(?:[ou]m )?|bua )(?:qua|wa)|yesterday|yest|yday|last night)\b`,
    ),
    1,
  ),
  countedAgo(String.raw`${count} (?<unit>ngay|hom|bua|tuan|days?|weeks?) (?:truoc|ago)\b`),
  countedAgo(String.raw`\bcach day ${count} (?<unit>ngay|hom|tuan)\b`),
  ahead('ngay (?:mot|kia)|(?:the )?day after tomorrow', 2),
  ahead('ngay mai|tomorrow', 1),
  daysAgo(new RegExp(String.raw`^${partOfDay} mai\b`), -1),
  due('mai', 1),
  due('mot', 2),
  written(
    /(?<![\w/.,-])(?<year>\d{4})(?<sign>[-/.])(?<month>\d{1,2})\k<sign>(?<day>\d{1,2})(?![\w/]|[-.]\d)/,
    ({ year, month = '', day = '' }, today) => dayIn(today, day, month, year),
  ),
  written(
    /(?<![\w/.,-])(?<one>\d{1,2})(?<sign>[-.])(?<other>\d{1,2})\k<sign>(?<year>\d{4})(?![\w/]|[-.]\d)/,
    dayAndMonth,
  ),
  // "Học phí đợt 1/2" and "trả góp tháng 3/12" are the first and the third part; "2 ký 24/12" were bought on that day.
  written(
    /(?:\bngay )?(?<![\w/]|(?<!\d )\b(?:dot|ky|thang|buoi) )(?<one>\d{1,2})\/(?<other>\d{1,2})(?:\/(?<year>\d{4}|\d{2}))?(?![\w/]| (?:kg|ky|lbs?|gallon|dozen|off|of|price)\b)/,
    dayAndMonth,
  ),
  // "ngày 5-11", "20-11"; but "3-4 người" are people
  written(
    /(?:\b(?:ngay|hom) (?=\d)|(?<![\w/.,-])(?=(?:1[3-9]|2\d|3[01])-))(?<one>\d{1,2})[-.](?<other>0?[1-9]|1[0-2])(?![\w/]|[-.,]\d)/,
    dayAndMonth,
  ),
  ...[
    String.raw`(?:^|\b(?:ngay|mung|mong) )${dayOfMonth}`,
    String.raw`(?<![\w/.,-])${dayOfMonth}${saysNoMore}`,
  ].map((pattern) =>
    written(new RegExp(pattern), ({ day = '', month = '', year }, today) => {
      const date = dayIn(today, day, month, year);
      return year ? date : unlessFeast(date, `${day}/${month}`, today);
    }),
  ),
  (sentence, today, order) => {
    const [first, second] = isDayFirst(order) ? [dayAndName, nameAndDay] : [nameAndDay, dayAndName];
    return first(sentence, today, order) ?? second(sentence, today, order);
  },
  written(/\bngay (?<day>\d{1,2}) thang (?<which>truoc|nay|roi|qua|sau|toi|next)\b/, dayOfNamedMonth),
  written(/\b(?<day>\d{1,2})(?:st|nd|rd|th)(?: of)? (?<which>last|this|next) month\b/, dayOfNamedMonth),
  // "ngày 15", "hôm 15", "hôm mùng 5", "on the 15th": of this month, or of the last one when it is still to come; but "3 ngày
  // 2 đêm" is how long
  written(
    /\b(?:ngay |(?:hom|ngay) m[uo]ng (?!1\b)|(?:hom|bua) (?=\d\d)|on (?:the )?(?=\d+[a-z])|(?:the )?(?=\d+(?:st|nd|rd|th)[^a-z]*$))(?<day>\d{1,2})(?:st|nd|rd|th)?(?![\w/]|[.,]\d| (?:thang|tet|dem|avenue|ave|street|st|floor)\b)/,
    ({ day = '' }, today) => {
      const dates = [0, 1].map((months) => `${shiftYm(ymOf(today), months)}-${two(day)}`);
      return dates.find((date) => isCalendarDate(date) && date <= today) ?? null;
    },
  ),
  ...QUICK_WEEKDAYS.map(weekdayRule),
  // "Ba tuần trước" may be father or three weeks, its beginning and end are other days, and its wages are paid today.
  daysAgo(
    /(?<!\b(?:\d|hai|ba|bon|vai|ca|dau|giua|cuoi|luong|cong|wages) )\b(?:tuan (?:truoc|roi)|last week)\b(?!['’]| nua\b)/,
    7,
  ),
];

/** But "di cho t7" and "cho hom qua" go to the market. */
const endsInFor = listenLike(String.raw`(?<!\b(?:di|tien) )(?:\bfor|(?<!^)\bcho)(?: the| ngày)? $`);
const bookingIn = listenFor(
  phrases(
    'vé, khách sạn, homestay, resort, đặt phòng, đặt bàn, tour, ticket, tickets, flight, flights, train, hotel, airbnb, concert',
  ),
);

const withYear = /20\d\d|\/\d+\//;

/** A cake "for Saturday" and a ticket "28/1" are bought before that day. */
export const isForLater = (hear: Hearing, { at, date, match }: FoundDate, today: string) =>
  endsInFor((vocabulary) => hear(vocabulary).slice(0, at)) !== null ||
  ((withYear.test(match) ? date > today : isToCome(date, today)) && bookingIn(hear) >= 0);

/** The day that a folded sentence names; `order` is that in which the person reads dates. */
export function parseDate(sentence: string, today: string, order: DateOrder = 'dmy'): FoundDate | null {
  for (const rule of rules) {
    const found = rule(sentence, today, order);
    if (found) return found;
  }
  return null;
}
