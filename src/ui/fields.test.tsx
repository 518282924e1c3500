import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react-native';
import { isValidElement, useState } from 'react';
import { StyleSheet } from 'react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { fixToday } from '@/core/today';
import { speakNow } from '@/i18n/jest-texts';

import { DateField } from './date-field';
import { useDatePicker } from './date-picker.web';
import { Field, Input } from './field';
import { MoneyInput } from './money-input';

jest.mock('./has-mouse.web', () => ({ hasMouse: () => true }));

const drawn = (text: string) => text.replaceAll('\u00a0', ' ');

// Beyond that length an iPhone would take no key at all, also none that deletes, and Android would cut the text.
test('a text that is longer than can be typed can be shortened', async () => {
  await render(<Input value="Imported" maxLength={5} />);
  expect(screen.getByDisplayValue('Imported').props.maxLength).toBe(8);
  await screen.rerender(<Input value="Imp" maxLength={5} />);
  expect(screen.getByDisplayValue('Imp').props.maxLength).toBe(5);
});

// An iPhone ends what is composed when the letters change: 한 would become ㅎㅏㄴ.
test('the first letter typed into an input leaves its font as it was', async () => {
  const input = () => screen.getByPlaceholderText('A hint too long for it');
  const lettering = () => [
    input().props.maxFontSizeMultiplier,
    StyleSheet.flatten(input().props.style).fontSize,
  ];
  await render(<Input value="" placeholder="A hint too long for it" />);
  await fireEvent(input(), 'layout', { nativeEvent: { layout: { x: 0, y: 0, width: 160, height: 48 } } });
  const empty = lettering();
  await screen.rerender(<Input value="ㅎ" placeholder="A hint too long for it" />);
  expect(lettering()).toEqual(empty);
});

describe('a money field', () => {
  function Amount({ currency, filledIn = '' }: { currency: string; filledIn?: string }) {
    const [value, setValue] = useState(filledIn);
    return (
      <AppStandIn baseCurrency={currency}>
        <Field label={`holds ${value}`}>
          <MoneyInput value={value} onChangeText={setValue} placeholder="0" />
        </Field>
      </AppStandIn>
    );
  }

  const input = () => screen.getByPlaceholderText('0');
  /** Types at the end of what is shown; "<" deletes the last character. */
  async function type(keys: string) {
    for (const key of keys) {
      const shown = String(input().props.value);
      await fireEvent.changeText(input(), key === '<' ? shown.slice(0, -1) : shown + key);
    }
  }

  test.each([
    ['en', 'USD', '1234567.5', '1,234,567.5', '1234567.5'],
    ['en', 'USD', '1234.', '1,234.', '1234.'],
    ['en', 'USD', '12.345', '12.34', '12.34'],
    ['en', 'USD', '1234<', '123', '123'],
    ['en', 'JPY', '1234.5', '12,345', '12345'],
    ['vi', 'EUR', '1234567,5', '1.234.567,5', '1234567.5'],
    ['vi', 'VND', '1234<', '123', '123'],
    ['vi', 'VND', '12345678', '12.345.678', '12345678'],
    ['vi', 'VND', 'abc 7', '7', '7'],
  ] as const)('in %s for %s: typing %s shows %s', async (language, currency, keys, shown, canonical) => {
    speakNow(language);
    await render(<Amount currency={currency} />);
    await type(keys);
    expect(input().props.value).toBe(shown);
    // The label reaches the input as its name.
    expect(screen.getByLabelText(`holds ${canonical}`)).toBe(input());
  });

  test('takes keys that a busy phone hands over together', async () => {
    speakNow('vi');
    await render(<Amount currency="USD" />);
    const { onChangeText } = input().props as { onChangeText: (typed: string) => void };
    await act(() => ['1', '1.', '1.7'].forEach(onChangeText));
    expect(input().props.value).toBe('1,7');
    expect(screen.getByLabelText('holds 1.7')).toBe(input());
  });

  test('has an amount it was filled in with replaced by typing, and one typed here corrected', async () => {
    speakNow('en');
    await render(<Amount currency="VND" filledIn="500000" />);
    expect(input().props.selectTextOnFocus).toBe(true);
    await fireEvent.changeText(input(), '5');
    expect(input().props.selectTextOnFocus).toBeFalsy();
  });

  test('makes room for a long amount', async () => {
    const sizeIn = () => StyleSheet.flatten(input().props.style).fontSize;
    await render(<Amount currency="VND" />);
    await fireEvent(input(), 'layout', { nativeEvent: { layout: { width: 150 } } });
    await type('1234');
    expect(sizeIn()).toBe(16);
    await type('567890123');
    expect(sizeIn()).toBeLessThan(13);
  });

  test('hides an amount with the balances unless it can be changed', async () => {
    speakNow('en');
    await render(
      <AppStandIn hideBalances>
        {[true, false].map((readOnly) => (
          <MoneyInput key={`${readOnly}`} value="70000000" onChangeText={() => {}} readOnly={readOnly} />
        ))}
      </AppStandIn>,
    );
    expect(screen.queryAllByDisplayValue(/./).map(({ props }) => [props.value, props.editable])).toEqual([
      ['••••••••', false],
      ['70,000,000', true],
    ]);
  });
});

describe('a date field', () => {
  beforeEach(() => {
    speakNow('en');
    fixToday('2025-03-09');
  });
  afterEach(() => fixToday());

  test.each([
    ['2024-12-31', 'Next day', '2025-01-01'],
    ['2024-03-01', 'Previous day', '2024-02-29'],
    ['', 'Previous day', '2025-03-08'],
    ['2025-02-30', 'Next day', '2025-03-10'],
  ])('from "%s" the arrow "%s" leads to %s', async (value, arrow, expected) => {
    const change = jest.fn();
    await render(<DateField value={value} onChange={change} />);
    await fireEvent.press(screen.getByRole('button', { name: arrow }));
    expect(change).toHaveBeenCalledWith(expected);
  });

  test.each([
    ['2025-01-05', 'Sun, 5 Jan 2025'],
    ['1969-12-27', 'Sat, 27 Dec 1969'],
  ])('%s shows its weekday', async (value, shown) => {
    await render(<DateField value={value} onChange={() => {}} weekday />);
    expect(drawn(String(screen.getByText(shown).props.children))).toBe(shown);
  });

  test('offers quick choices first, with the present one marked', async () => {
    const change = jest.fn();
    const quick = [
      { date: '2025-03-09', label: 'Today' },
      { date: '2025-03-08', label: 'Yesterday' },
    ];
    await render(<DateField value="2025-03-09" onChange={change} quick={quick} />);
    await fireEvent.press(screen.getByRole('button', { name: '9 Mar 2025' }));
    expect(screen.getByRole('button', { name: 'Today 9 Mar 2025' })).toBeSelected();
    await fireEvent.press(screen.getByRole('button', { name: 'Yesterday 8 Mar 2025' }));
    expect(change).toHaveBeenCalledWith('2025-03-08');
    await waitFor(() => expect(screen.queryByText('Yesterday')).toBeNull());
  });

  test('in a browser today can be picked where there is no date yet', async () => {
    const pick = jest.fn();
    const { result } = await renderHook(() => useDatePicker(new Date(2025, 2, 9), pick));
    const { open, element } = result.current;
    type Input = { value: string; showPicker: () => void };
    type Props = { ref: { current: Input }; onChange: (event: { target: Input }) => void };
    if (!isValidElement<Props>(element)) throw new Error('There is no input.');
    const input = { value: '', showPicker: () => {} };
    element.props.ref.current = input;
    open();
    // A browser reports a choice only when it changes the value.
    if (input.value !== '2025-03-09') element.props.onChange({ target: { ...input, value: '2025-03-09' } });
    expect(pick).toHaveBeenCalledWith('2025-03-09');
  });
});
