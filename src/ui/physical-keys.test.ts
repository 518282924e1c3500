import { keypadKeyOf } from './physical-keys.web';

test.each([
  ['7', 'Digit7', ',', '7'],
  [',', 'Comma', ',', '.'],
  ['.', 'Period', ',', ','], // Groups digits in this language.
  ['.', 'NumpadDecimal', ',', '.'],
  ['-', 'Minus', '.', '−'],
  ['*', 'NumpadMultiply', '.', '×'],
  ['/', 'Slash', '.', '÷'],
  ['x', 'KeyX', '.', '×'],
  [':', 'Semicolon', '.', '÷'],
  ['Backspace', 'Backspace', '.', 'del'],
  ['a', 'KeyA', '.', null],
  ['.', 'Period', '.', '.'],
  ['.', 'Period', '.', ',', '.'], // Groups digits at home.
  [',', 'NumpadDecimal', '.', '.', '.'],
])('the key %p (%s, decimal sign %p) is the keypad’s %p', (key, code, point, pressed, deviceGroup = '') => {
  expect(keypadKeyOf({ key, code }, point, deviceGroup)).toBe(pressed);
});
