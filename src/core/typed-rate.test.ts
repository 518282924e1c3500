/*
 * Follows an exchange rate through typing, fetching and turning round. The steps hand a
 * `TypedRate` on from one to the next, and `readRate` tells what would be sent for it. `withText`
 * plays the person at the keyboard: it replaces the text alone, so `filled`, `direction` and
 * `reading` stay as the step before left them.
 */
import { NO_RATE, readRate, type TypedRate, withDirection, withQuote } from './typed-rate';

const toDollars = { from: 'VND', to: 'USD' };
const withText = (rate: TypedRate, text: string) => ({ ...rate, text });
const serverRate = (rate: typeof NO_RATE) => readRate(rate, toDollars).serverRate;

test('a fetched rate fills the box and stays exact in both directions', () => {
  const quoted = withQuote(NO_RATE, 25_400, toDollars, 'en');
  expect(quoted.text).toBe('25400');
  const turned = withDirection(quoted, 'oldUnit', toDollars, 'en');
  expect(turned.text).toBe('0.00003937007874');
  // The text holds 1 / 25400 cut to ten significant digits. It still equals `filled.text`, so the
  // exact number behind it is read instead.
  expect(serverRate(turned)).toBe(25_400);
  expect(withDirection(turned, 'newUnit', toDollars, 'en').text).toBe('25400');
  // One that looks ambiguous is the app's own and raises no question.
  expect(readRate(withQuote(NO_RATE, 1.234, toDollars, 'en'), toDollars)).toMatchObject({
    serverRate: 1.234,
    readings: null,
    unclear: false,
  });
});

test('a fetched rate leaves alone what was typed', () => {
  const typed = withText(withQuote(NO_RATE, 25_400, toDollars, 'en'), '26000');
  // `toBe` asks for the very same object: 26000 differs from `filled.text`, so nothing is rebuilt.
  expect(withQuote(typed, 25_500, toDollars, 'en')).toBe(typed);
  expect(withQuote(withText(typed, ' '), 25_500, toDollars, 'en').text).toBe('25500');
});

test('"25.000" waits for the person to say what it means, which then holds for corrections', () => {
  const typed = withText(NO_RATE, '25.000');
  expect(readRate(typed, toDollars)).toMatchObject({
    serverRate: 25,
    readings: { dec: 25, thousand: 25_000 },
    unclear: true,
  });
  const meant = { ...typed, reading: 'thousand' as const };
  expect(readRate(meant, toDollars)).toMatchObject({ serverRate: 25_000, unclear: false });
  // The reading outlives the text: 25.500 becomes 25500, where a fresh box would be unclear.
  const corrected = withText(meant, '25.500');
  expect(readRate(corrected, toDollars)).toMatchObject({ serverRate: 25_500, unclear: false });
  // Turned round it is the same rate; one that nobody has explained yet stays as it was typed.
  expect(serverRate(withDirection(corrected, 'oldUnit', toDollars, 'en'))).toBe(25_500);
  expect(withDirection(typed, 'oldUnit', toDollars, 'en').text).toBe('25.000');
});

// Without a digit the text parses to null, which is read as 0.
test.each(['', 'abc', '0', '.'])('"%s" is no rate', (text) => {
  expect(serverRate(withText(NO_RATE, text))).toBe(0);
});

test('the dearer currency is asked for first', () => {
  expect(readRate(NO_RATE, toDollars).directions).toEqual(['newUnit', 'oldUnit']);
  expect(readRate(NO_RATE, { from: 'USD', to: 'VND' }).directions).toEqual(['oldUnit', 'newUnit']);
});
