import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { speakNow } from '@/i18n/jest-texts';

import { evalAmount, pressKey } from './amount-expression';
import { AmountKeypad } from './amount-keypad';

function Host({ opensOn = '' }: { opensOn?: string }) {
  const [expr, setExpr] = useState(opensOn);
  return (
    <AmountKeypad
      expr={expr}
      amount={evalAmount(expr, 2) ?? 0}
      currency="USD"
      decimals={2}
      onKey={(key) => setExpr((typed) => pressKey(typed, key, 2))}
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
  ['12', '54', '$54'],
  ['12', '11', '$11'],
  ['12+8', '5', '$5'],
  ['12', '0', '$120'],
  ['12', '.5', '$12.5'],
  ['12', '+3', '$15'],
  ['12', '⌫5', '$15'],
])('the amount it opens on, %s, gives way to a new one: %s', async (opensOn, keys, shown) => {
  speakNow('en');
  await render(<Host opensOn={opensOn} />);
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
