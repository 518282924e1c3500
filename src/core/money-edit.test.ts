import { decimalSeparatorOf, groupSeparatorOf } from './language';
import { editMoney, moneyField, type MoneyRules } from './money-edit';
import { formatMoneyTyping } from './typed-numbers';

const en = (decimals: number): MoneyRules => ({ decimals, locale: 'en' });
const vi = (decimals: number): MoneyRules => ({ decimals, locale: 'vi' });
/** English on a device that is at home where 1.250 is a thousand and more. */
const german: MoneyRules = { ...en(2), deviceGroup: '.' };

const plainOf = (shown: string, { locale }: MoneyRules) =>
  shown.replaceAll(groupSeparatorOf(locale), '').replace(decimalSeparatorOf(locale), '.').replace('−', '-');

type Field = { held: ReturnType<typeof moneyField>; from: number; to: number };

/** What a browser tells of one key, "<" being Backspace and ">" Delete, or of a text that is put in as a whole. */
function editBy({ held, from, to }: Field, key: string, { locale }: MoneyRules) {
  const shown = formatMoneyTyping(held.text, locale);
  const put = key.replace(/^[<>]$/, '').replace(/\s/g, ' ');
  const before = shown.slice(0, key === '<' && from === to ? Math.max(0, from - 1) : from);
  const after = shown.slice(key === '>' && from === to ? to + 1 : to);
  const edit = { typed: before + put + after, from, caret: before.length + put.length };
  return { shown, before, after, edit };
}

function press(start: Field, key: string, rules: MoneyRules, isPasted = false): Field {
  const { edit } = editBy(start, key, rules);
  const { field, caret } = editMoney(start.held, isPasted ? { ...edit, pasted: key } : edit, rules);
  return { held: field, from: caret, to: caret };
}

/** A text with "|" for the caret, or with one at each end of what is selected. */
function fieldWith(marked: string, rules: MoneyRules): Field {
  const shown = marked.replaceAll('|', '');
  return {
    held: moneyField(plainOf(shown, rules)),
    from: marked.indexOf('|'),
    to: marked.lastIndexOf('|') - (marked.split('|').length - 2),
  };
}

function shownBy({ held, from }: Field, { locale }: MoneyRules) {
  const shown = formatMoneyTyping(held.text, locale);
  return `${shown.slice(0, from)}|${shown.slice(from)}`;
}

test.each<[MoneyRules, string, string, string]>([
  // A grouping sign is a point until its third digit.
  [en(2), '|', '1,25', '1.25|'],
  [en(2), '|', '1,250', '1,250|'],
  [vi(2), '|', '1.250.000,5', '1.250.000,5|'],
  [en(2), '|', '0,125', '0.12|'],
  [en(2), '|', '1.255', '1.25|'],
  [german, '|', '1.255', '1,255|'],
  [german, '|', '320.000,50', '320,000.50|'],
  [german, '|', '12.50', '12.50|'],
  [en(3), '|', '1.2555', '1.255|'],
  [en(3), '|', '1,255', '1,255|'],
  [en(2), '1|250', ',', '1|,250'],
  // Signs that no amount has, and those of other keyboards
  [vi(0), '|', '1k2.5', '125|'],
  [vi(2), '|', '２５。５', '25,5|'],
  [en(2), '|', '.5.', '0.5|'],
  [en(2), '|', '007', '7|'],
  [en(0), '|500', '0', '|500'],
  [en(2), '1,234|,567.5', '9', '12,349|,567.5'],
  // Taken away
  [vi(0), '1.234|', '<', '123|'],
  [vi(0), '1.|234', '<', '1|.234'],
  [vi(0), '1|.234', '>', '1.|234'],
  [en(2), '1,234.|5', '<', '12,34|5'],
  // Another digit takes the place of the one before the zeros.
  [vi(0), '1|.000.000', '<', '|000.000'],
  [vi(0), '1|.000.000', '<2', '2|.000.000'],
  [en(2), '2|.50', '<3', '3|.50'],
  // A part replaced
  [en(0), '25,|000|', '500', '25,500|'],
  [vi(0), '|1|.000.000', '2', '2|.000.000'],
  [en(2), '1|,250|', ',50', '1.50|'],
  [en(0), '|1,250|', ' ', '1,250|'],
  // Nothing is pushed out.
  [en(2), '1.|25', '3', '1.|25'],
  [en(2), '1|2345', '.', '1|2,345'],
  // A balance
  [{ ...vi(0), signed: true }, '|500', '-', '−|500'],
  [{ ...vi(0), signed: true }, '−|500', '4', '−4|.500'],
  [{ ...vi(0), signed: true }, '−|500', '<', '|500'],
  [vi(0), '|500', '-', '|500'],
  [{ ...german, signed: true }, '|', '15200.-', '15,200.|'],
  [{ ...german, signed: true }, '|', '-45,-', '−45.|'],
])('with %j "%s" becomes by the keys "%s" "%s"', (rules, before, keys, after) => {
  let field = fieldWith(before, rules);
  for (const key of keys) field = press(field, key, rules);
  expect(shownBy(field, rules)).toBe(after);
});

test.each<[MoneyRules, string, string[], string]>([
  [en(0), '|', ['２５００００'], '250,000|'],
  [en(2), '|', ['1、250。5'], '1,250.5|'],
  // Some end at every sign.
  [en(2), '|', ['1,', '250'], '1,250|'],
  [vi(2), '1.|000|', ['25'], '125|'],
  [{ ...en(0), signed: true }, '|', ['ー５００'], '−500|'],
  [en(0), '|70|', ['５万'], '70|'],
])('with %j "%s" becomes by composing %j "%s"', (rules, before, composed, after) => {
  let field = fieldWith(before, rules);
  for (const text of composed) field = press(field, text, rules);
  expect(shownBy(field, rules)).toBe(after);
});

test.each<[MoneyRules, string, string, string]>([
  [vi(0), '||', '33333.3333333', '33.333|'],
  [vi(2), '||', '1234.567', '1.234,56|'],
  [vi(2), '|1.000.000|', '12.50', '12,50|'],
  [en(2), '|1,250,000|', '1,250', '1,250|'],
  [en(0), '25,|000|', '500', '25,500|'],
  [en(2), '||', '1.250', '1.25|'],
  [german, '||', '1.250 €', '1,250|'],
  [german, '||', '12.50', '12.50|'],
  [vi(2), '||', '1 234 567,89 €', '1.234.567,89|'],
  [en(2), '||', 'US$ 1’250’000.50', '1,250,000.50|'],
  [vi(0), '||', '50k', '50.000|'],
  [vi(0), '||', '1,5 triệu', '1.500.000|'],
  [en(0), '||', '500.000đ', '500,000|'],
  [en(0), '||', '8,450,000원', '8,450,000|'],
  [en(2), '||', '-US$ 12.30', '12.30|'],
  [en(0), '||', 'VND 2 tỷ\n', '2,000,000,000|'],
  [en(0), '||', '２５０，０００', '250,000|'],
  [vi(0), '|70|', '\u202d1.250.000\u202c', '1.250.000|'],
  [{ ...en(0), signed: true }, '||', '-5,000', '−5,000|'],
  [{ ...en(0), signed: true }, '|70|', '₫ (5,000)', '−5,000|'],
  [en(2), '||', '(1,250.00)', '1,250.00|'],
  [{ ...vi(0), signed: true }, '||', '– 250.000 ₫', '−250.000|'],
  [{ ...en(2), signed: true }, '||', '1’250.–', '1,250.00|'],
  [german, '||', '45,- €', '45.00|'],
  // Not one number, or one of something else: the field stays as it was.
  [vi(0), '|70|', '12/12 500.000', '70|'],
  [vi(0), '|70|', '100\n200', '70|'],
  [vi(0), '|70|', '100\t200', '70|'],
  [en(2), '|70|', '1.234.56', '70|'],
  [vi(0), '|70|', '5 kg', '70|'],
])('with %j over "%s" is pasted "%s" as "%s"', (rules, before, pasted, after) => {
  expect(shownBy(press(fieldWith(before, rules), pasted, rules, true), rules)).toBe(after);
});

test('an amount has as many digits as the ledger keeps', () => {
  const full = moneyField('9999999999999.99');
  const added = editMoney(full, { typed: '99,999,999,999,999.99' }, en(2));
  expect(added).toMatchObject({ field: full, tooLong: true });
  expect(editMoney(full, { typed: '999,999,999,999.99' }, en(2)).tooLong).toBe(false);
});

test.each<[MoneyRules, string, string]>([
  [vi(0), '5000000', '5.000.000'],
  [en(2), '1234567.89', '1,234,567.89'],
  [vi(0), '1234567<<<', '1.234'],
  [en(2), '5006<<', '50'],
  [vi(2), '1234.5', '1.234,5'],
  [vi(2), '4000.<1', '40.001'],
  [vi(2), '5,,6', '5,6'],
  [{ ...vi(0), signed: true }, '-2500000', '−2.500.000'],
])(
  'with %j the keys "%s" become "%s" also when a phone writes the text anew only after some',
  (rules, keys, after) => {
    for (const pause of [1, 2, 3, 4, 20]) {
      let held = moneyField('');
      let typed = '';
      let lastTyped: string | undefined;
      for (const [at, key] of Array.from(keys).entries()) {
        typed = key === '<' ? typed.slice(0, -1) : typed + key;
        held = editMoney(held, { typed, lastTyped }, rules).field;
        lastTyped = typed;
        if (at % pause === 0) typed = formatMoneyTyping(held.text, rules.locale);
      }
      expect([pause, formatMoneyTyping(held.text, rules.locale)]).toEqual([pause, after]);
    }
  },
);

/** The same numbers from 0 to below 1 every time. */
function chance(seed: number) {
  let state = seed;
  return () => (state = (state * 48271) % 2147483647) / 2147483647;
}

/** What a row of digits with a point becomes: all of it, or nothing where that is no amount. */
function joined(
  front: string,
  key: string,
  rest: string,
  { decimals, locale }: MoneyRules,
  doubtful: boolean,
) {
  const row = front + key.replace(/[.,]/, '.') + rest;
  const [whole, fraction = '', ...more] = row.split('.');
  if (more.length > 0 || row.replace('.', '').length > 15) return null;
  if (/[.,]/.test(key) && (decimals === 0 || (key === groupSeparatorOf(locale) && fraction.length > 2)))
    return null;
  if (doubtful && /\d/.test(key) && Number(whole) > 0 && fraction.length === 3) return whole + fraction;
  return fraction.length > decimals ? null : row;
}

test.each([0, 2, 3].flatMap((decimals) => [en(decimals), vi(decimals)]))(
  'whatever the caret does, no digit is lost or moved (%j)',
  (rules) => {
    const random = chance(7);
    const below = (count: number) => Math.floor(random() * count);
    const amountOf = (shown: string) => plainOf(shown, rules).replace(/^0+/, '');
    let field = fieldWith('|', rules);
    let taken = 0;
    for (let count = 0; count < 3000; count += 1) {
      if (random() < 0.3) {
        const { length } = formatMoneyTyping(field.held.text, rules.locale);
        const from = below(length + 1);
        field = { ...field, from, to: random() < 0.5 ? from : from + below(length + 1 - from) };
      }
      const key = '01234567890123456789.,<<>'.charAt(below(25));
      const { shown, before, after, edit } = editBy(field, key, rules);
      const { doubtful } = field.held;
      const row = joined(
        plainOf(before, rules),
        key.replace(/[<>]/, ''),
        plainOf(after, rules),
        rules,
        doubtful,
      );
      if (row !== null) taken += 1;

      const next = press(field, key, rules);
      const now = formatMoneyTyping(next.held.text, rules.locale);
      const step = `${shown} by ${key} at ${field.from}-${field.to}: ${now}`;
      expect([step, amountOf(now)]).toEqual([step, row?.replace(/^0+/, '') ?? amountOf(shown)]);
      expect([step, plainOf(now.slice(next.from), rules)]).toEqual([step, plainOf(after, rules)]);
      expect(Number(next.held.value)).toBe(Number(plainOf(now, rules)));
      // An iPhone tells no more than the text, and Android also where the caret stands afterwards.
      const { typed, caret } = edit;
      const onIPhone = editMoney(field.held, { typed }, rules);
      const onAndroid = editMoney(field.held, { typed, caret }, rules);
      const values = [onIPhone.field.value, onAndroid.field.value];
      if (!/[.,]/.test(key)) expect([step, ...values]).toEqual([step, next.held.value, next.held.value]);
      const behind = formatMoneyTyping(onAndroid.field.text, rules.locale).slice(onAndroid.caret);
      expect([step, plainOf(behind, rules)]).toEqual([step, plainOf(after, rules)]);
      field = next;
    }
    expect(taken).toBeGreaterThan(1500);
  },
);
