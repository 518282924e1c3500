import { caretIn } from './caret.web';

// "|" is the caret.
test.each([
  ['a digit typed in the middle', '1,234,9|567.5', '12,349|,567.5'],
  ['a separator deleted', '12,349|567.5', '12,349|,567.5'],
  ['a digit deleted behind a separator', '1,234,|67', '123,4|67'],
  ['a decimal point typed', '12.|34', '12.|34'],
  ['typed at the end', '1,2345|', '12,345|'],
  ['letters typed', '12a|', '12|'],
])('%s', (_case, typed, shown) => {
  const place = caretIn(shown.replace('|', ''), typed.replace('|', ''), typed.indexOf('|'));
  expect(place).toBe(shown.indexOf('|'));
});
