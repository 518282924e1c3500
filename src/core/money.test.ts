/*
 * Pins how amounts are written and read back, each case a row of input and expected text or
 * number. The formatting tables come first, then the parsers, and between them a round trip ties
 * the two together: a number becomes canonical text with a point, that text is formatted for a
 * language, and both parsing it and typing it key by key must lead back to where it began.
 * Expected strings are exact, so no-break spaces and the minus sign U+2212 count.
 */
import { CURRENCY_LIST, currencyMeta, defaultTargetCurrency } from './currencies';
import type { NumberLocale } from './language';
import {
  formatCompact,
  formatCurrency,
  formatForeign,
  formatNumber,
  formatNumberUpTo,
  formatPct,
  formatRate,
  formatRateInput,
} from './number-format';
import { editMoney, moneyField } from './money-edit';
import {
  formatMoneyTyping,
  moneyInputFromNumber,
  moneyInputToNumber,
  parseDecimalInput,
  parseMoneyTyping,
  signedInputToNumber,
  parsePercentInput,
  parseRateInput,
} from './typed-numbers';

const locales: NumberLocale[] = ['vi', 'en'];

// Columns are amount, currency, Vietnamese and English text. Halves round upwards, so 2.5 gives 3
// but −0.5 gives 0, without a minus. 2.005 gives $2 because its binary value times 100 falls just
// under 200.5.
it.each<[number, string, string, string]>([
  [1234567, 'VND', '1.234.567\u00a0₫', '1,234,567\u00a0₫'],
  [-98000.4, 'VND', '−98.000\u00a0₫', '−98,000\u00a0₫'],
  [-0.5, 'VND', '0\u00a0₫', '0\u00a0₫'],
  [-0.6, 'VND', '−1\u00a0₫', '−1\u00a0₫'],
  [2.5, 'VND', '3\u00a0₫', '3\u00a0₫'],
  [1234.5, 'USD', '$1.234,5', '$1,234.5'],
  [1234.567, 'EUR', '€1.234,57', '€1,234.57'],
  [0.1 + 0.2, 'GBP', '£0,3', '£0.3'],
  [2.005, 'USD', '$2', '$2'],
  [-0.004, 'USD', '$0', '$0'],
  [-12, 'SGD', '−S$12', '−S$12'],
  [1500, 'JPY', '¥1.500', '¥1,500'],
  [12, 'XYZ', '12\u00a0₫', '12\u00a0₫'],
  [1e21, 'VND', '—', '—'],
])('writes %p %s as money', (amount, code, vi, en) => {
  expect(formatCurrency(amount, code, 'vi')).toBe(vi);
  expect(formatCurrency(amount, code, 'en')).toBe(en);
});

// Below 10 of a unit one decimal is kept, from 10 on none. Rounding can lift an amount into the
// next unit: 999,950 would be 1,000K and so becomes 1M. Yet 999.6 becomes 1,000, not 1K.
it.each<[number, string, string]>([
  [1e12, '1.000\u00a0tỷ', '1,000B'],
  [9_960_000_000, '10\u00a0tỷ', '10B'],
  [1_500_000_000, '1,5\u00a0tỷ', '1.5B'],
  [25_400_000, '25\u00a0tr', '25M'],
  [-2_500_000, '−2,5\u00a0tr', '−2.5M'],
  [2_345_678, '2,3\u00a0tr', '2.3M'],
  [999_950, '1\u00a0tr', '1M'],
  [999_499, '999k', '999K'],
  [99_950, '100k', '100K'],
  [12_500, '13k', '13K'],
  [1_450, '1,5k', '1.5K'],
  [1_000, '1k', '1K'],
  [999.6, '1.000', '1,000'],
  [87.4, '87', '87'],
  [-0.3, '0', '0'],
  [Number.NaN, '—', '—'],
])('shortens %p', (amount, vi, en) => {
  expect(formatCompact(amount, 'vi')).toBe(vi);
  expect(formatCompact(amount, 'en')).toBe(en);
});

// The third argument adds decimals only under 100: −87.25 keeps its cents, 100.4 loses them, and
// 1,234 is shortened as usual.
it('keeps the cents of small short amounts', () => {
  expect([0.4, -87.25, 100.4, 1_234].map((amount) => formatCompact(amount, 'en', 2))).toEqual([
    '0.4',
    '−87.25',
    '100',
    '1.2K',
  ]);
});

it('writes plain numbers, rates and changes', () => {
  expect(formatNumber(1234.5, 2, 'en')).toBe('1,234.50');
  expect(formatNumber(-0.04, 1, 'en')).toBe('0.0');
  // The double nearest 4.35 lies slightly below it, so plain toFixed(1) would give 4.3.
  expect(formatNumber(4.35, 1, 'vi')).toBe('4,4');
  // The minus here is an ordinary hyphen, unlike the one that money and percentages get.
  expect(formatNumberUpTo(-1234.5, 2, 'vi')).toBe('-1.234,5');
  expect(formatForeign(1234.567, 'USD', 'vi')).toBe('1.234,57 USD');
  expect(formatRate(25432.5, 'en')).toBe('25,432.5');
  expect(formatRate(0.0000393, 'vi')).toBe('0,0000393');
  expect(formatRate(1 / 3, 'en')).toBe('0.3333333333');
  // Ten significant digits are kept, not ten decimals, so tiny rates stay precise.
  expect(formatRate(1 / 25432.5, 'en')).toBe('0.00003931976801');
  expect(formatRateInput(25432.5, 'vi')).toBe('25432,5');
  expect(formatRateInput(0, 'vi')).toBe('');
  expect(formatPct(12.345, 1, 'vi')).toBe('+12,3%');
  expect(formatPct(-3, 0, 'en')).toBe('−3%');
  // The sign follows the rounded value: 0.04 rounds to zero and gets no plus, while 0.05 rounds to
  // 0.1 and does.
  expect(formatPct(0.04, 1, 'en')).toBe('0.0%');
  expect(formatPct(-0.06, 1, 'en')).toBe('−0.1%');
  expect(formatPct(0.05, 1, 'en')).toBe('+0.1%');
});

// Surplus decimals are cut, not rounded: 12.3456 gives 12.34. The language's grouping sign still
// serves as a decimal point when the digits after it make no group, as in "1,5" in English. A
// trailing point survives, since more digits may follow.
it.each<[string, number, NumberLocale, string]>([
  ['1.234.567', 0, 'vi', '1234567'],
  ['1.234', 0, 'vi', '1234'],
  ['1.234', 2, 'en', '1.23'],
  ['1.234', 2, 'vi', '1234'],
  ['1,234', 2, 'vi', '1.23'],
  ['1,234', 2, 'en', '1234'],
  ['1,5', 2, 'en', '1.5'],
  ['12,', 2, 'vi', '12.'],
  ['0012,50', 2, 'vi', '12.50'],
  ['1.234,5', 2, 'vi', '1234.5'],
  ['$ 12.3456', 2, 'en', '12.34'],
  [',5', 2, 'vi', '0.5'],
  ['5.5', 0, 'en', '5'],
  ['000', 0, 'vi', '0'],
  ['abc', 2, 'en', ''],
  ['１，２３４．５', 2, 'en', '1234.5'],
  ['\u0661\u066c\u0662\u0663\u0664\u066b\u06f5', 2, 'en', '1234.5'], // As an Arabic phone writes it, with a Persian 5.
])('reads the typed amount %p (%p decimals, %s) as %p', (typed, decimals, locale, canonical) => {
  expect(parseMoneyTyping(typed, decimals, locale)).toBe(canonical);
});

it('keeps the minus of a balance', () => {
  expect(formatMoneyTyping('-1234.5', 'vi')).toBe('−1.234,5');
  expect(['-1234.5', '12', '-', ''].map(signedInputToNumber)).toEqual([-1234.5, 12, null, null]);
});

// What a field shows for any amount reads back as that amount, in every currency and both formats; so
// does typing it key by key.
it.each(CURRENCY_LIST.map(({ code, decimals }) => [code, decimals] as const))(
  'takes %s amounts there and back',
  (_, decimals) => {
    const amounts = [
      0,
      7,
      1000,
      1234,
      1_000_000,
      123_456_789_012,
      ...(decimals ? [0.01, 0.5, 1.23, 1234.5, 99_999.99] : []),
    ];
    for (const locale of locales) {
      for (const amount of amounts) {
        const canonical = moneyInputFromNumber(amount, decimals);
        const shown = formatMoneyTyping(canonical, locale);
        expect(moneyInputToNumber(parseMoneyTyping(shown, decimals, locale))).toBe(amount);
        // Typing "1.234" in Vietnamese with two decimals passes through "1.", "1.2" and "1.23" as
        // doubtful texts; the third digit then turns the point into a group, giving "1234".
        let field = moneyField('');
        for (const key of shown) {
          // Each key is added to what the field shows by then, not to the keys typed so far. With
          // no caret given, editMoney has to find the key by comparing the texts.
          const typed = formatMoneyTyping(field.text, locale) + key;
          field = editMoney(field, { typed }, { decimals, locale }).field;
        }
        expect(formatMoneyTyping(field.text, locale)).toBe(shown);
      }
    }
  },
);

// Reading never fails: text without digits gives 0, a minus is dropped, and 400 nines, too large
// for a finite number, give 0 as well.
it.each<[string, number]>([
  ['12.', 12],
  ['.5', 0.5],
  ['.', 0],
  ['', 0],
  ['007', 7],
  ['-15', 15],
  ['1,234', 1234],
  ['9'.repeat(400), 0],
])('saves the field %p as %p', (typed, amount) => {
  expect(moneyInputToNumber(typed)).toBe(amount);
});

// Either sign before exactly three digits groups them, unless a zero or nothing stands in front:
// "1,234" is 1234, but "0,125" is 0.125.
it.each<[string, number | null]>([
  ['1.234', 1234],
  ['1,234', 1234],
  ['1,5', 1.5],
  ['1.234,56', 1234.56],
  ['1,234.56', 1234.56],
  ['1.2345', 1.2345],
  ['1.23.45', 12345],
  ['0,125', 0.125],
  ['0.001', 0.001],
  ['.500', 0.5],
  ['12.', 12],
  ['-5', 5],
  ['x', null],
])('reads the quantity %p as %p', (typed, value) => {
  expect(parseDecimalInput(typed)).toBe(value);
});

it('reads percentages and rates', () => {
  expect(parsePercentInput('7,25')).toBe(7.25);
  // Unlike a quantity, a percentage takes a lone point before three digits as decimal.
  expect(parsePercentInput('1.000')).toBe(1);
  expect(parsePercentInput('1.234,5')).toBe(1234.5);
  expect(parsePercentInput('%')).toBeNull();
  // A rate that could be read both ways keeps the decimal reading as its value and offers the
  // grouped one in `alt`.
  expect(parseRateInput('25.000')).toEqual({ value: 25, ambiguous: true, alt: 25000 });
  expect(parseRateInput('0,865')).toEqual({ value: 0.865, ambiguous: false, alt: null });
  expect(parseRateInput('25.000,5')).toEqual({ value: 25000.5, ambiguous: false, alt: null });
  expect(parseRateInput('')).toEqual({ value: null, ambiguous: false, alt: null });
});

it('falls back to đồng', () => {
  expect(currencyMeta('').code).toBe('VND');
  expect(defaultTargetCurrency('VND')).toBe('USD');
  expect(defaultTargetCurrency('KRW')).toBe('VND');
});
