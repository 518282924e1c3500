import { evalAmount, formatExpr, pressKey } from './amount-expression';

const typed = (keys: string[], decimals: number, start = '') =>
  keys.reduce((expr, key) => pressKey(expr, key, decimals), start);

test.each([
  // An amount never starts with a sign, and one operator replaces another.
  [['−', '5'], 0, '5'],
  [['5', '+', '×'], 0, '5×'],
  [['5', '+', 'del'], 0, '5'],
  [['5', '+', '3', 'clear'], 0, ''],
  // The point belongs to currencies with decimals, once a number.
  [['.'], 2, '0.'],
  [['5', '.'], 0, '5'],
  [['1', '.', '2', '.', '3', '4'], 2, '1.23'],
  [['0', '.', '+', '.', '5'], 2, '0+0.5'],
  // Hours and tax rates have decimals in every currency.
  [['1', '2', '×', '5', '.', '5'], 0, '12×5.5'],
  [['1', '2', '×', '1', '.', '0', '8', '2', '5', '1'], 2, '12×1.0825'],
  [['2', '×', '5', '0', ',', '000'], 0, '2×50000'],
  // No leading zeros; "000" fits whole or not at all.
  [['0', '0', '5'], 0, '5'],
  [['000'], 0, '0'],
  [['7', '+', '0', '000', '9'], 0, '7+9'],
  [['5', '.', '000'], 2, '5.'],
  // A grouping sign is a point until the third digit after it.
  [['1', ',', '2', '5'], 2, '1,25'],
  [['1', ',', '2', '5', '0', ',', '000', '+'], 2, '1250000+'],
  [['0', ',', '1', '2', '5'], 2, '0,12'],
  [['5', ','], 0, '5'],
  // A pasted amount
  [['4', '5', '+', '7', '=1250.5', '×', '2'], 2, '45+1250.5×2'],
] as const)('keys %j with %i decimals give %s', (keys, decimals, expr) => {
  expect(typed([...keys], decimals)).toBe(expr);
});

test('a number takes 15 digits, and the next one starts afresh', () => {
  const full = '123456789012345';
  expect(pressKey(full, '6', 0)).toBe(full);
  expect(pressKey(full.slice(0, 13), '000', 0)).toBe(full.slice(0, 13));
  expect(typed(['+', '6'], 0, full)).toBe(`${full}+6`);
});

test.each([
  ['', 0, 0],
  ['.', 2, 0],
  ['12+', 0, 12],
  ['12.', 2, 12],
  ['2+3×4', 0, 14],
  ['10−2−3', 0, 5],
  ['8÷4÷2', 0, 1],
  ['2×3−4×5÷2', 0, -4],
  ['5−10', 0, -5],
  // Rounded once, at the end, and halves up.
  ['10÷3×3', 0, 10],
  ['10÷3', 2, 3.33],
  ['10÷4', 0, 3],
  ['1−7÷2', 0, -2],
  ['0.1+0.2', 2, 0.3],
  ['4.81÷2', 2, 2.41],
  // Nothing to save.
  ['5÷0', 0, null],
  ['5÷0+', 0, null],
  ['5÷0.', 2, null],
  ['1.2.3', 2, null],
  ['1e5', 0, null],
  ['5-3', 0, null],
] as const)('%s with %i decimals comes to %s', (expr, decimals, amount) => {
  expect(evalAmount(expr, decimals)).toBe(amount);
});

test('an expression is shown with the separators of its reader', () => {
  expect(formatExpr('1234567+5', ',', '.')).toBe('1,234,567 + 5');
  expect(formatExpr('1234.5678×2.', '.', ',')).toBe('1.234,5678 × 2,');
});
