import { decimalSeparatorOf, type NumberLocale } from './language';
import { groupThousands } from './number-format';

// Money fields hold canonical text: digits with at most one "." as the decimal point, no grouping and, but for those
// that ask for a balance, no sign. While typing it may end in ".". An empty text means no amount.

const FOREIGN = '．。，、－ー–\u066b\u066c';
const PLAIN = '..,,---.,';
/**
 * East Asian keyboards write digits, separators and the minus as wide as their letters, and many pages a dash for it. An
 * Arabic or Persian phone offers its own digits for every amount. The last four bits of each tell its value.
 */
export const plain = (text: string) =>
  text
    .replace(/[０-９\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) & 15))
    .replace(/[．。，、－ー–\u066b\u066c]/g, (sign) => PLAIN[FOREIGN.indexOf(sign)] ?? '');

/** What a field for a plain number keeps of what is typed. */
export const onlyNumeric = (text: string) => plain(text).replace(/[^\d.,]/g, '');
/** The same of a field for a whole number. */
export const onlyDigits = (text: string) => plain(text).replace(/\D/g, '');
const withoutLeadingZeros = (digits: string) => digits.replace(/^0+(?=\d)/, '');

type Separators = { count: number; last: number; mixed: boolean; after: number };

function separatorsIn(text: string): Separators {
  const last = Math.max(text.lastIndexOf('.'), text.lastIndexOf(','));
  return {
    count: text.length - onlyDigits(text).length,
    last,
    mixed: text.includes('.') && text.includes(','),
    after: text.length - last - 1,
  };
}

/** Where the decimal point of a typed amount stands, or -1: groups have three digits each, and one to three before them. */
function decimalPointOf(text: string, decimals: number, locale: NumberLocale): number {
  const { count, last, mixed, after } = separatorsIn(text);
  if (count === 0) return -1;
  if (mixed || after === 0) return last;
  if (count > 1) return -1;
  if (after !== 3 || !/^[1-9]\d{0,2}$/.test(text.slice(0, last))) return last;
  return decimals > 0 && text[last] === decimalSeparatorOf(locale) ? last : -1;
}

/** The canonical text of what stands in a money field. */
export function parseMoneyTyping(typed: string, decimals: number, locale: NumberLocale): string {
  const text = onlyNumeric(typed);
  const point = decimalPointOf(text, decimals, locale);
  if (point < 0) return withoutLeadingZeros(onlyDigits(text));
  const whole = withoutLeadingZeros(onlyDigits(text.slice(0, point)));
  if (decimals === 0) return whole;
  return `${whole || '0'}.${text.slice(point + 1, point + 1 + decimals)}`;
}

/** What a money field shows for its canonical text. */
export function formatMoneyTyping(canonical: string, locale: NumberLocale): string {
  if (canonical.startsWith('-')) return `−${formatMoneyTyping(canonical.slice(1), locale)}`;
  const [whole = '', fraction] = canonical.split('.');
  const grouped = groupThousands(whole, locale);
  return fraction === undefined ? grouped : grouped + decimalSeparatorOf(locale) + fraction;
}

/** The amount to save; 0 when there is none. */
export function moneyInputToNumber(typed: string): number {
  const text = plain(typed).trim();
  const amount = Number(/^\d*\.?\d*$/.test(text) && text !== '.' ? text : onlyDigits(text));
  return Number.isFinite(amount) ? amount : 0;
}

/** What a field with a sign holds, or null until there is an amount. */
export function signedInputToNumber(canonical: string): number | null {
  if (!/\d/.test(canonical)) return null;
  const amount = moneyInputToNumber(canonical.replace('-', ''));
  return canonical.startsWith('-') ? -amount : amount;
}

/** The canonical text that prefills a money field. */
export function moneyInputFromNumber(amount: number | null | undefined, decimals: number): string {
  if (amount == null || !Number.isFinite(amount)) return '';
  if (decimals === 0) return String(Math.round(amount));
  return amount.toFixed(decimals).replace(/\.?0+$/, '');
}

function numberWithPoint(text: string, point: number): number | null {
  const value = Number(`${onlyDigits(text.slice(0, point)) || '0'}.${text.slice(point + 1) || '0'}`);
  return Number.isFinite(value) ? value : null;
}

function wholeNumber(text: string): number | null {
  const value = Number(onlyDigits(text));
  return Number.isFinite(value) ? value : null;
}

/** Prices, quantities and foreign amounts: 1.234 and 1,234 are both 1234, 0.125 is an eighth. */
export function parseDecimalInput(typed: string): number | null {
  const text = onlyNumeric(typed);
  if (!/\d/.test(text)) return null;
  const { count, last, mixed, after } = separatorsIn(text);
  if (count === 0) return wholeNumber(text);
  if (count === 1 && /^0*$/.test(text.slice(0, last))) return numberWithPoint(text, last);
  return !mixed && (count > 1 || after === 3) ? wholeNumber(text) : numberWithPoint(text, last);
}

export function parseDecimalOrZero(typed: string): number {
  return parseDecimalInput(typed) ?? 0;
}

/** Interest, returns, inflation: the last separator is always the decimal point. */
export function parsePercentInput(typed: string): number | null {
  const text = onlyNumeric(typed);
  if (!/\d/.test(text)) return null;
  const { count, last } = separatorsIn(text);
  return count === 0 ? wholeNumber(text) : numberWithPoint(text, last);
}

export function parsePercentOrZero(typed: string): number {
  return parsePercentInput(typed) ?? 0;
}

export type RateReading = {
  value: number | null;
  /** "25.000" can be 25 or 25000: the person picks. */
  ambiguous: boolean;
  /** The reading as a grouped number. */
  alt: number | null;
};

/** An exchange rate that converts a whole household's data. */
export function parseRateInput(typed: string): RateReading {
  const text = onlyNumeric(typed);
  const ambiguous = /^[1-9]\d*[.,]\d{3}$/.test(text);
  return { value: parsePercentInput(text), ambiguous, alt: ambiguous ? wholeNumber(text) : null };
}
