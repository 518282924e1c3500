import type { NumberLocale } from './language';
import { isTooLong, parseMoneyEdit } from './money-edit';
import { formatMoneyTyping } from './typed-numbers';

const edited = (text: string, typed: string, decimals: number, locale: NumberLocale, pasted = false) =>
  parseMoneyEdit({ text, doubtful: false }, formatMoneyTyping(text, locale), typed, {
    decimals,
    locale,
    pasted,
  }).text;

test.each<[string, string, number, NumberLocale, string]>([
  // Taken away
  ['1234', '1.23', 0, 'vi', '123'],
  ['1234', '1234', 0, 'vi', '1234'],
  ['1234.5', '1,2345', 2, 'en', '12345'],
  // A part replaced
  ['25000', '25,500', 0, 'en', '25500'],
  ['1000000', '1.250.000', 0, 'vi', '1250000'],
  ['1234.5', '1.934,5', 2, 'vi', '1934.5'],
  // Another keyboard
  ['', '２５００００', 0, 'en', '250000'],
  ['12', '12。', 2, 'en', '12.'],
  // Signs that no amount has
  ['12', '12k', 0, 'en', '12'],
  ['1.5', '1.5.', 2, 'en', '1.5'],
  ['1.5', '.', 2, 'en', '0.'],
])('an edit of %p to "%s" (%i decimals, %s) gives %p', (text, typed, decimals, locale, result) => {
  expect(edited(text, typed, decimals, locale)).toBe(result);
});

test.each<[string, string, number, NumberLocale, string]>([
  ['', '33333.3333333', 0, 'vi', '33333'],
  ['', '1234.567', 2, 'vi', '1234.56'],
  ['1000000', '12.50', 2, 'vi', '12.50'],
  ['1250000', '1.25', 2, 'vi', '1.25'],
  ['', '1 234 567,89 €', 2, 'vi', '1234567.89'],
  ['50', '50k', 0, 'vi', '50000'],
  ['', '1,5 triệu', 0, 'vi', '1500000'],
  ['', '500.000đ', 0, 'en', '500000'],
  ['', '-US$ 12.30', 2, 'en', '12.30'],
  ['', '$1,250', 2, 'en', '1250'],
  ['', 'VND 2 tỷ', 0, 'en', '2000000000'],
  // Not one number, or one of something else: the field stays as it was.
  ['70', '12/12 500.000', 0, 'vi', '70'],
  ['70', '1.234.56', 2, 'en', '70'],
  ['70', '5 kg', 0, 'vi', '70'],
])('over %p, "%s" is pasted (%i decimals, %s) as %p', (text, pasted, decimals, locale, result) => {
  expect(edited(text, pasted, decimals, locale, true)).toBe(result);
});

test.each<[string, NumberLocale, string]>([
  ['1,250', 'en', '1250'],
  ['1.250.000,5', 'vi', '1250000.5'],
  ['1,25', 'en', '1.25'],
  ['1.255', 'en', '1.25'],
])('dollars typed as "%s" (%s) are %p', (keys, locale, result) => {
  let field = { text: '', doubtful: false };
  for (const key of keys) {
    const shown = formatMoneyTyping(field.text, locale);
    field = parseMoneyEdit(field, shown, shown + key, { decimals: 2, locale });
  }
  expect(field.text).toBe(result);
});

test('an amount has as many digits as the ledger keeps', () => {
  expect(['999999999999999', '9999999999999.99', '1000000000000000'].map(isTooLong)).toEqual([
    false,
    false,
    true,
  ]);
});
