import { useMemo } from 'react';

import { currencyMeta } from './currencies';
import { decimalSeparatorOf, groupSeparatorOf, type NumberLocale, useNumberLocale } from './language';

const minus = '−';
const nothing = '—';

/** Stands for an amount that is not to be read. */
export const HIDDEN_AMOUNT = '••••••••';

/** Rounds halves away from zero. */
export function roundTo(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  const rounded = Math.round(Math.abs(value) * scale) / scale;
  return value < 0 ? -rounded : rounded;
}

/** Rounds a positive value down, for what must not look complete before it is. */
export function roundDown(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  return Math.floor(value * scale + 1e-9) / scale;
}

/** Rounds a positive amount up, for what has to be enough when it is paid month by month. */
export function roundUp(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  return Math.ceil(value * scale - 1e-6) / scale;
}

// The digits are written here and not by the platform's formatter: phones, browsers and Node round
// differently, and long lists format thousands of amounts.
function digitsOf(value: number, least: number, most: number, locale: NumberLocale, grouped = true): string {
  const [whole = '', fraction = ''] = Math.abs(value).toFixed(most).split('.');
  let end = fraction.length;
  while (end > least && fraction[end - 1] === '0') end--;
  const integer = grouped ? groupThousands(whole, locale) : whole;
  return end > 0 ? integer + decimalSeparatorOf(locale) + fraction.slice(0, end) : integer;
}

/** Groups a row of digits in threes. */
export function groupThousands(digits: string, locale: NumberLocale): string {
  return digits.replace(/\B(?=(\d{3})+$)/g, groupSeparatorOf(locale));
}

/** From here on digits turn into powers of ten, which read as small amounts. */
const UNWRITABLE = 1e21;
const isWritable = (value: number) => Math.abs(value) < UNWRITABLE;

const showsMore = (digits: string) => /[1-9]/.test(digits);

/** An amount with its currency's symbol, which no line break parts from it: "1.234.567 ₫", "−$12.5". */
export function formatCurrency(amount: number, code: string, locale: NumberLocale): string {
  if (!isWritable(amount)) return nothing;
  const { before, decimals, symbol } = currencyMeta(code);
  const digits = digitsOf(decimals === 0 ? Math.round(amount) : amount, 0, decimals, locale);
  const text = before ? symbol + digits : `${digits}\u00a0${symbol}`;
  return amount < 0 && showsMore(digits) ? minus + text : text;
}

const units: Record<NumberLocale, readonly { size: number; suffix: string }[]> = {
  vi: [
    { size: 1e9, suffix: '\u00a0tỷ' },
    { size: 1e6, suffix: '\u00a0tr' },
    { size: 1e3, suffix: 'k' },
  ],
  en: [
    { size: 1e9, suffix: 'B' },
    { size: 1e6, suffix: 'M' },
    { size: 1e3, suffix: 'K' },
  ],
};

/** Up to here a short amount keeps the decimals of its currency, where they are a share of it that counts. */
const SMALL = 100;

/** A short amount without a symbol: "2,3 tr", "2.3M". `decimals` are its currency's. */
export function formatCompact(amount: number, locale: NumberLocale, decimals = 0): string {
  if (!Number.isFinite(amount)) return nothing;
  const size = Math.abs(amount);
  const sign = amount < 0 ? minus : '';
  const index = units[locale].findIndex((unit) => unit.size <= size);
  const unit = units[locale][index];
  if (!unit) {
    const digits = digitsOf(size, 0, size < SMALL ? decimals : 0, locale);
    return showsMore(digits) ? sign + digits : digits;
  }
  const tenths = size / unit.size < 10 ? 1 : 0;
  // Dividing by a tenth of the unit keeps a half exact: 1,450 is 1.5K.
  const quotient = tenths ? Math.round(size / (unit.size / 10)) / 10 : Math.round(size / unit.size);
  const larger = units[locale][index - 1];
  if (quotient >= 1000 && larger) return `${sign}1${larger.suffix}`;
  return sign + digitsOf(quotient, 0, tenths, locale) + unit.suffix;
}

function formatPlain(value: number, least: number, most: number, locale: NumberLocale): string {
  if (!isWritable(value)) return nothing;
  const digits = digitsOf(roundTo(value, most), least, most, locale);
  return value < 0 && showsMore(digits) ? `-${digits}` : digits;
}

/** Exactly so many decimals. */
export function formatNumber(value: number, decimals: number, locale: NumberLocale): string {
  return formatPlain(value, decimals, decimals, locale);
}

/** At most so many decimals. */
export function formatNumberUpTo(value: number, decimals: number, locale: NumberLocale): string {
  return formatPlain(value, 0, decimals, locale);
}

function rateDigits(rate: number, locale: NumberLocale, grouped: boolean): string {
  const rounded = Number(rate.toPrecision(10));
  const leading = rounded === 0 ? 0 : Math.floor(Math.log10(Math.abs(rounded)));
  return digitsOf(rounded, 0, Math.min(100, Math.max(0, 9 - leading)), locale, grouped);
}

/** An exchange rate with up to 10 significant digits. */
export function formatRate(rate: number, locale: NumberLocale): string {
  if (!Number.isFinite(rate)) return nothing;
  return (rate < 0 ? '-' : '') + rateDigits(rate, locale, true);
}

/** The same for an editable box: ungrouped, and empty when there is no rate. */
export function formatRateInput(rate: number, locale: NumberLocale): string {
  return Number.isFinite(rate) && rate > 0 ? rateDigits(rate, locale, false) : '';
}

/** A change in percent with its sign: "+12.3%", "−3%". */
export function formatPct(value: number, decimals: number, locale: NumberLocale): string {
  if (!Number.isFinite(value)) return nothing;
  const digits = digitsOf(roundTo(value, decimals), decimals, decimals, locale);
  const sign = showsMore(digits) ? (value < 0 ? minus : '+') : '';
  return `${sign}${digits}%`;
}

/** A foreign amount beside its base amount: "1,234.57 USD". */
export function formatForeign(amount: number, code: string, locale: NumberLocale): string {
  return `${formatNumberUpTo(amount, 2, locale)} ${code}`;
}

export type NumberFormat = {
  locale: NumberLocale;
  num: (value: number, decimals?: number) => string;
  /** Without a sign. */
  pct: (value: number, decimals?: number) => string;
  signedPct: (value: number, decimals?: number) => string;
  numUpTo: (value: number, decimals?: number) => string;
  pctUpTo: (value: number, decimals?: number) => string;
  /** The worked examples of guides are always in đồng. */
  exampleMoney: (amount: number) => string;
};

export function numberFormatOf(locale: NumberLocale): NumberFormat {
  return {
    locale,
    num: (value, decimals = 1) => formatNumber(value, decimals, locale),
    pct: (value, decimals = 1) => `${formatNumber(value, decimals, locale)}%`,
    signedPct: (value, decimals = 1) => formatPct(value, decimals, locale),
    numUpTo: (value, decimals = 2) => formatNumberUpTo(value, decimals, locale),
    pctUpTo: (value, decimals = 2) => `${formatNumberUpTo(value, decimals, locale)}%`,
    exampleMoney: (amount) => formatCurrency(Math.round(amount), 'VND', locale),
  };
}

/** The formatters of the interface language, the same object as long as the number locale stays. */
export function useNumberFormat(): NumberFormat {
  const locale = useNumberLocale();
  return useMemo(() => numberFormatOf(locale), [locale]);
}
