import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { ConfirmProvider } from '@/ui/confirm';
import { Field, Input } from '@/ui/field';
import { ModalPage } from '@/ui/modal-page';
import { closeUntouchedForms } from '@/ui/open-forms';
import { Sheet } from '@/ui/sheet';
import { ToastProvider } from '@/ui/toast';

it('closes the forms in front in which nothing was typed', async () => {
  const closed = jest.fn();
  await render(
    <ConfirmProvider>
      <ToastProvider>
        <ModalPage title="Asset" onClose={() => closed('page')}>
          <Field label="Name">
            <Input value="" onChangeText={() => {}} />
          </Field>
        </ModalPage>
        <Sheet visible onClose={() => closed('sheet')}>
          <Text>Wallets</Text>
        </Sheet>
      </ToastProvider>
    </ConfirmProvider>,
  );
  expect(closeUntouchedForms()).toBe(true);
  expect(closed.mock.calls.flat()).toEqual(['sheet', 'page']);
  closed.mockClear();
  await fireEvent.changeText(screen.getByLabelText('Name', { includeHiddenElements: true }), 'House');
  expect(closeUntouchedForms()).toBe(false);
  expect(closed.mock.calls.flat()).toEqual(['sheet']);
});
