import { BILLIONS, MILLIONS, THOUSANDS } from './amount-units';
import { CURRENCY_LIST } from './currencies';
import { decimalSeparatorOf, groupSeparatorOf, type NumberLocale } from './language';
import { foldForSearch } from './search';
import { formatMoneyTyping, moneyInputFromNumber, parseMoneyTyping, plain } from './typed-numbers';

export type MoneyField = {
  /** Canonical. */
  value: string;
  /** The same with zeros at its front, which wait there for another digit in place of a deleted one. */
  text: string;
  /** Its point was typed as a grouping sign, and a third digit after it makes a group of it. */
  doubtful: boolean;
};

export const moneyField = (value: string): MoneyField => ({ value, text: value, doubtful: false });

/** What somebody did to the text that a field shows. */
export type MoneyEdit = {
  /** The text afterwards. */
  typed: string;
  /** The text after the edit before. On a phone the next key can be faster than the text that the field is to show. */
  lastTyped?: string;
  /** Where what they put in begins and ends; phones don't tell the first, and an iPhone neither. */
  from?: number;
  caret?: number;
  /** What they pasted, with the line breaks that no field shows. */
  pasted?: string;
};

export type MoneyRules = {
  decimals: number;
  locale: NumberLocale;
  /** A sign that may group digits beside the language's own. */
  deviceGroup?: string | null;
  /** Takes a minus. */
  signed?: boolean;
};

/** More are not kept exactly. */
const MAX_DIGITS = 15;
const digitsOf = (canonical: string) => canonical.replace(/\D/g, '').length;
const MINUS = /[-−]/g;
/** The dash of "45.-" is no minus: it stands for the cents, of which there are none. */
const BELOW_ZERO = /(?<![.,\-−])[-−]/;
const NO_CENTS = /(?<=\d[.,])[-−—]+(?=\D*$)/;
/** Calculators and banks' pages wrap amounts in marks of the writing direction. */
const UNSEEN = /\p{Cf}/gu;

/** Spreadsheets write amounts below zero in brackets. Every sign keeps its place. */
const withMinus = (text: string) => plain(text).replace(/^(\D*)\(([^()]*)\)(\D*)$/, '$1-$2 $3');

/** The text before what was put in, that itself, and the text after it. */
type Parts = [before: string, put: string, after: string];

function partsOf(shown: string, { typed, from, caret }: MoneyEdit): Parts {
  const putBetween = (start: number, end: number): Parts => [
    typed.slice(0, start),
    typed.slice(start, end),
    typed.slice(end),
  ];
  if (from !== undefined && caret !== undefined) return putBetween(Math.min(from, caret), caret);

  const behind = typed.length - (caret ?? typed.length);
  const most = Math.min(shown.length, typed.length) - behind;
  let start = 0;
  while (start < most && shown[start] === typed[start]) start += 1;
  if (caret !== undefined) return putBetween(start, caret);
  let end = 0;
  while (end < most - start && shown.at(-1 - end) === typed.at(-1 - end)) end += 1;
  return putBetween(start, typed.length - end);
}

/** How sure it is that a text became another by these parts: by one key, by one in place of a selected sign, or by more. */
function sureness(text: string, [before, put, after]: Parts): number {
  const removed = text.length - before.length - after.length;
  if (put.length > 1 || removed > 1) return 0;
  return put.length + removed > 1 ? 1 : 2;
}

/** What an edit changed: the text that the field should show or, where that is surer, what was typed last. */
function changedParts({ text, doubtful }: MoneyField, edit: MoneyEdit, locale: NumberLocale): Parts {
  const shown = formatMoneyTyping(text, locale);
  const parts = partsOf(shown, edit);
  if (edit.lastTyped === undefined || edit.from !== undefined) return parts;
  const late = partsOf(edit.lastTyped, edit);
  if (sureness(edit.lastTyped, late) <= sureness(shown, parts)) return parts;
  const [before, ...rest] = late;
  // A doubtful point still stands there as the grouping sign that was typed.
  const point = doubtful ? edit.lastTyped.lastIndexOf(groupSeparatorOf(locale)) : -1;
  if (point < 0 || point >= before.length) return late;
  return [before.slice(0, point) + decimalSeparatorOf(locale) + before.slice(point + 1), ...rest];
}

const UNITS: readonly (readonly [names: RegExp, size: number])[] = [
  [new RegExp(`^(?:${THOUSANDS}|thousand)d?$`), 1e3],
  [new RegExp(`^(?:${MILLIONS}|m|million)d?$`), 1e6],
  [new RegExp(`^(?:${BILLIONS}|b|billion)d?$`), 1e9],
];
const codes = CURRENCY_LIST.map(({ code }) => code.toLowerCase()).join('|');
/** Folding takes Korean letters apart. */
const WON = '원'.normalize('NFKD');
const CURRENCY = new RegExp(
  `(?<![a-z])(?:${codes}|dong|d)(?![a-z])|(?:us|hk|a|c|s)?\\$|[€£¥₩₫円元]|${WON}`,
  'g',
);
/** A grouped number, or one without groups. */
const NUMBER =
  /^[-+−]?\s*(\d{1,3}(?:([., '])\d{3}(?:\2\d{3})*(?:(?!\2)[.,]\d+)?)|\d*[.,]?\d+|\d+[.,])\s*([a-z]*)$/;

/** The canonical text of a pasted amount; null where it is not one number, or has a unit that is not known. */
function readPasted(pasted: string, { decimals, locale, deviceGroup }: MoneyRules): string | null {
  if (/[\t\n\r]/.test(pasted.trim())) return null; // Several lines or cells.
  const [, number, , unit] = NUMBER.exec(foldForSearch(pasted).replace(CURRENCY, '').trim()) ?? [];
  if (number === undefined) return null;
  const digits = number.replace(/[ ']/g, '');
  const oneGroup = /^[1-9]\d{0,2}[.,]\d{3}$/.test(digits) && digits.at(-4) === deviceGroup;
  if (!unit) return oneGroup ? digits.replace(/[.,]/, '') : parseMoneyTyping(digits, decimals, locale);
  const size = UNITS.find(([names]) => names.test(unit))?.[1];
  if (!size) return null;
  const grouped = /^[1-9]\d{0,2}(?:[.,]\d{3})+$/.test(digits);
  const count = Number(grouped ? digits.replace(/[.,]/g, '') : digits.replace(',', '.'));
  return Number.isFinite(count)
    ? moneyInputFromNumber(Number((count * size).toPrecision(15)), decimals)
    : null;
}

const withZeros = (text: string, doubtful: boolean): MoneyField => ({
  value: text.replace(/^0+(?=\d)/, ''),
  text,
  doubtful,
});

/** An amount, without its sign, after a key was put between two parts of it; null where the field does not take that. */
function withKey(
  key: string,
  [before, after]: readonly [string, string],
  doubtful: boolean,
  { decimals, locale, deviceGroup }: MoneyRules,
): MoneyField | null {
  if (/^\d?$/.test(key)) {
    const start = (before + key).replace(/^0+(?=\d)/, '');
    const text = (start === '0' && /^\d/.test(after) ? '' : start) + after;
    if (doubtful && /^[1-9]\d*\.\d{3}$/.test(text)) return moneyField(text.replace('.', ''));
    const [whole = '', fraction] = text.split('.');
    if (fraction === undefined || decimals === 0) return withZeros(whole, false);
    return fraction.length > decimals ? null : withZeros(`${whole || '0'}.${fraction}`, doubtful);
  }
  const mayGroup = key === groupSeparatorOf(locale) || key === deviceGroup;
  if (!/^[.,]$/.test(key) || decimals === 0 || (before + after).includes('.')) return null;
  // A grouping sign before three digits is nothing else.
  if (after.length > (mayGroup ? 2 : decimals)) return null;
  return withZeros(`${before || '0'}.${after}`, mayGroup);
}

function withKeys(
  keys: string,
  [before, after]: readonly [string, string],
  doubtful: boolean,
  rules: MoneyRules,
): MoneyField | null {
  let front = before;
  let taken: MoneyField | null = null;
  for (const key of keys === '' ? [''] : keys) {
    const next = withKey(key, [front, after], taken?.doubtful ?? doubtful, rules);
    if (!next) continue;
    taken = next;
    front = next.text.slice(0, next.text.length - after.length);
  }
  return taken;
}

/** Where the caret stands before the last `count` digits and points; `over` a separator in front of them, or not. */
function caretBefore(count: number, shown: string, group: string, over: boolean): number {
  let place = shown.length;
  for (let left = count; left > 0 && place > 0; place -= 1) if (shown[place - 1] !== group) left -= 1;
  return !over && shown[place - 1] === group ? place - 1 : place;
}

/** What a money field holds after an edit, and where its caret stands. What it does not take leaves it as it was. */
export function editMoney(field: MoneyField, edit: MoneyEdit, rules: MoneyRules) {
  const { locale, signed = false } = rules;
  const group = groupSeparatorOf(locale);
  const typed = withMinus(edit.typed);
  const lastTyped = edit.lastTyped && withMinus(edit.lastTyped);
  const [before, put, after] = changedParts(field, { ...edit, typed, lastTyped }, locale);
  // Separators that the field wrote itself never become decimal points.
  const own = (part: string) =>
    part.replace(MINUS, '').replaceAll(group, '').replaceAll(decimalSeparatorOf(locale), '.');
  // A second point that was not taken can still stand on a phone.
  const around = [own(before).replace(/(?<=\..*)\./g, ''), own(after)] as const;

  const isPasted = edit.pasted !== undefined || (edit.from === undefined && put.length > 1);
  const added = withMinus(edit.pasted ?? put)
    .replace(UNSEEN, '')
    .replace(NO_CENTS, '00')
    .trim();
  const keys = signed && !isPasted ? added.replace(MINUS, '') : added;
  // An input method puts in several keys at once, and may have made words of them.
  const areKeys = isPasted ? /^\d*$/ : /^([\d.,]*|.)$/;

  function amount(): MoneyField | null {
    if (added === '' && put !== '') return null; // A space deletes nothing, selected or not.
    if (areKeys.test(keys)) return withKeys(keys, around, field.doubtful, rules);
    const read = readPasted(before.replace(MINUS, '') + keys + after, rules);
    return read === null ? null : moneyField(read);
  }
  const next = amount();
  const tooLong =
    next !== null && digitsOf(next.value) > MAX_DIGITS && digitsOf(next.value) > digitsOf(field.value);
  const sign = signed && BELOW_ZERO.test(typed) ? '-' : '';
  const held =
    next === null || tooLong ? field : { ...next, value: sign + next.value, text: sign + next.text };
  const shown = formatMoneyTyping(held.text, locale);
  const steppedOver = added === '' && edit.from === edit.caret; // By the Delete key.
  const caret = caretBefore(around[1].length, shown, group, steppedOver);
  return { field: held, caret: Math.max(caret, held.text.startsWith('-') ? 1 : 0), tooLong, isPasted };
}
