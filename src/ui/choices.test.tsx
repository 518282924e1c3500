/*
 * Renders two controls and checks what a person finds on the screen: a select field through
 * opening, picking and opening again, and an animated number through a change of its value.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { speakNow } from '@/i18n/jest-texts';

import { AnimatedNumber } from './animated-number';
import { ConfirmProvider } from './confirm';
import { SelectField } from './select-field';
import { ToastProvider } from './toast';

test('a select field names its choice, offers all options and closes with the one picked', async () => {
  speakNow('en');
  const options = [
    { value: 'flat', title: 'Flat rate', sub: 'On the first amount' },
    { value: 'reducing', title: 'Reducing balance' },
  ] as const;
  // The field shows the value it is given, so the picked one must be kept here and handed back for
  // its label to change.
  function Method() {
    const [method, setMethod] = useState<'' | 'flat' | 'reducing'>('');
    return <SelectField label="Method" value={method} options={options} onChange={setMethod} />;
  }
  await render(
    <ConfirmProvider>
      <ToastProvider>
        <Method />
      </ToastProvider>
    </ConfirmProvider>,
  );

  // The empty value matches neither option, so nothing follows the colon.
  await fireEvent.press(screen.getByLabelText('Method: '));
  await fireEvent.press(screen.getByText('On the first amount'));
  // The option not picked is gone, which shows that the list has closed.
  expect(screen.queryByText('Reducing balance')).toBeNull();

  await fireEvent.press(screen.getByLabelText('Method: Flat rate'));
  expect(screen.getByRole('button', { name: /Flat rate/, selected: true })).toBeOnTheScreen();
});

test('a counting number ends on its exact value', async () => {
  const format = (value: number) => `${value} ₫`;
  const { rerender } = await render(<AnimatedNumber value={0.3} format={format} />);
  expect(await screen.findByText('0.3 ₫')).toBeOnTheScreen();
  // The leap from a fraction to over a billion must end without a rounding left over.
  await rerender(<AnimatedNumber value={1_284_500_000} format={format} />);
  expect(await screen.findByText('1284500000 ₫')).toBeOnTheScreen();
});
