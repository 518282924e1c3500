import { BILLIONS, MILLIONS, THOUSANDS } from './amount-units';
import { CURRENCY_LIST } from './currencies';
import { decimalSeparatorOf, groupSeparatorOf, type NumberLocale } from './language';
import { foldForSearch } from './search';
import { moneyInputFromNumber, parseMoneyTyping, plain } from './typed-numbers';

/** What a money field holds. */
export type MoneyText = {
  /** Canonical. */
  text: string;
  /** Its point was typed as a grouping sign, and a third digit after it makes a group of it. */
  doubtful: boolean;
};

const MAX_DIGITS = 15;

/** Whether an amount has more digits than the ledger keeps exactly. */
export const isTooLong = (canonical: string) => canonical.replace('.', '').length > MAX_DIGITS;

/** What an edit put between the beginning and the end that are left of the old text. */
function editOf(old: string, next: string) {
  let before = 0;
  while (before < old.length && before < next.length && old[before] === next[before]) before += 1;
  let after = 0;
  const most = Math.min(old.length, next.length) - before;
  while (after < most && old.at(-1 - after) === next.at(-1 - after)) after += 1;
  return {
    before: next.slice(0, before),
    added: next.slice(before, next.length - after),
    after: next.slice(next.length - after),
  };
}

const UNITS: readonly (readonly [names: RegExp, size: number])[] = [
  [new RegExp(`^(?:${THOUSANDS}|thousand)d?$`), 1e3],
  [new RegExp(`^(?:${MILLIONS}|m|million)d?$`), 1e6],
  [new RegExp(`^(?:${BILLIONS}|b|billion)d?$`), 1e9],
];
const codes = CURRENCY_LIST.map(({ code }) => code.toLowerCase()).join('|');
const CURRENCY = new RegExp(`(?<![a-z])(?:${codes}|dong|d)(?![a-z])|(?:us|hk|a|c|s)?\\$|[€£¥₩₫円元]`, 'g');
/** A grouped number, or one without groups. */
const NUMBER =
  /^[-+−]?\s*(\d{1,3}(?:([., ])\d{3}(?:\2\d{3})*(?:(?!\2)[.,]\d+)?)|\d*[.,]?\d+|\d+[.,])\s*([a-z]*)$/;

/** The canonical text of a pasted amount; null where it is not one number, or has a unit that is not known. */
function readPasted(pasted: string, decimals: number, locale: NumberLocale): string | null {
  const [, number, , unit] = NUMBER.exec(foldForSearch(plain(pasted)).replace(CURRENCY, '').trim()) ?? [];
  if (number === undefined) return null;
  const digits = number.replaceAll(' ', '');
  if (!unit) return parseMoneyTyping(digits, decimals, locale);
  const size = UNITS.find(([names]) => names.test(unit))?.[1];
  if (!size) return null;
  const grouped = /^[1-9]\d{0,2}(?:[.,]\d{3})+$/.test(digits);
  const count = Number(grouped ? digits.replace(/[.,]/g, '') : digits.replace(',', '.'));
  return Number.isFinite(count)
    ? moneyInputFromNumber(Number((count * size).toPrecision(15)), decimals)
    : null;
}

/**
 * What a money field holds after an edit of the text that it showed. Separators that the field wrote itself never become
 * decimal points.
 */
export function parseMoneyEdit(
  { text, doubtful }: MoneyText,
  shown: string,
  typed: string,
  { decimals, locale, pasted = false }: { decimals: number; locale: NumberLocale; pasted?: boolean },
): MoneyText {
  const group = groupSeparatorOf(locale);
  const next = plain(typed);
  const { before, added, after } = editOf(shown, next);
  const own = (part: string) => part.replaceAll(group, '').replace(decimalSeparatorOf(locale), '.');
  const canonical = (whole: string) => parseMoneyTyping(whole, decimals, 'en');

  // What is pasted can look like the old text with something taken away.
  if (/^\d+$/.test(added) || (added === '' && !pasted)) {
    const whole = own(before) + added + own(after);
    if (doubtful && /\.\d{3}$/.test(whole))
      return { text: canonical(whole.replace('.', '')), doubtful: false };
    return { text: canonical(whole), doubtful: doubtful && whole.includes('.') };
  }
  const kept = { text, doubtful };
  if (pasted || added.length > 1) {
    const read = readPasted(next, decimals, locale);
    return read === null ? kept : { text: read, doubtful: false };
  }
  const rest = [own(before), own(after)] as const;
  // Typed where the field has a group already, or will have one.
  const isGroup = added === group && /^\d{3}/.test(rest[1]);
  if (!/[.,]/.test(added) || rest.join('').includes('.') || isGroup || decimals === 0) return kept;
  return { text: canonical(rest.join('.')), doubtful: added === group };
}
