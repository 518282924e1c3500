import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { speakNow } from '@/i18n/jest-texts';

import { evalAmount, pressKey } from './amount-expression';
import { AmountKeypad } from './amount-keypad';

function Host({ settled = '' }: { settled?: string }) {
  const [expr, setExpr] = useState(settled);
  return (
    <AmountKeypad
      expr={expr}
      amount={evalAmount(expr, 2) ?? 0}
      currency="USD"
      decimals={2}
      onKey={(key) => setExpr((typed) => pressKey(typed, key, 2))}
      settled={settled !== ''}
    />
  );
}

test('every tap shows, and holding the delete key clears all', async () => {
  speakNow('en');
  await render(<Host />);
  const key = (name: string) => screen.getByRole('button', { name });

  for (const name of ['1', '.', '0']) await fireEvent.press(key(name));
  expect(screen.getByText('$1')).toBeTruthy();
  expect(screen.getByText('1.0')).toBeTruthy();

  for (const name of ['5', 'Multiply', '2']) await fireEvent.press(key(name));
  expect(screen.getByText('1.05 × 2')).toBeTruthy();
  expect(screen.getByText('$2.1')).toBeTruthy();

  await fireEvent(key('Delete a digit'), 'longPress');
  expect(screen.getByText('$0')).toBeTruthy();
});

test.each([
  ['54', '$54'],
  ['11', '$11'],
  ['0', '$120'],
  ['.5', '$12.5'],
  ['+3', '$15'],
  ['⌫5', '$15'],
])('an amount settled before gives way to a new one: %s', async (keys, shown) => {
  speakNow('en');
  await render(<Host settled="12" />);
  for (const key of keys) {
    const name = { '+': 'Plus', '⌫': 'Delete a digit' }[key] ?? key;
    await fireEvent.press(screen.getByRole('button', { name }));
  }
  expect(screen.getByText(shown)).toBeTruthy();
});

test('the decimal point is called what it shows', async () => {
  speakNow('vi');
  await render(<Host />);
  expect(screen.getByRole('button', { name: ',' })).toHaveTextContent(',');
});
