import { keypadKeyOf } from './physical-keys.web';

test.each([
  ['7', 'Digit7', ',', '7'],
  [',', 'Comma', ',', '.'],
  ['.', 'Period', ',', ','], // Groups digits in this language.
  ['.', 'NumpadDecimal', ',', '.'],
  ['-', 'Minus', '.', '−'],
  ['*', 'NumpadMultiply', '.', '×'],
  ['/', 'Slash', '.', '÷'],
  ['Backspace', 'Backspace', '.', 'del'],
  ['a', 'KeyA', '.', null],
])('the key %p (%s, decimal sign %p) is the keypad’s %p', (key, code, point, pressed) => {
  expect(keypadKeyOf({ key, code }, point)).toBe(pressed);
});
