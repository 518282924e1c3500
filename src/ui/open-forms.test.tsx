import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { BUILD } from '@/core/build';
import { takeLeftForm, useSheetForm } from '@/core/kept-form';
import { deviceKeys } from '@/core/storage';
import { ConfirmProvider } from '@/ui/confirm';
import { CoveredContext } from '@/ui/covered';
import { Field, Input } from '@/ui/field';
import { KeptSheet } from '@/ui/kept-sheet';
import { ModalPage } from '@/ui/modal-page';
import { closeUntouchedForms } from '@/ui/open-forms';
import { Sheet } from '@/ui/sheet';
import { ToastProvider } from '@/ui/toast';

jest.mock('@/core/notices', () => ({ lastTappedNotice: async () => null }));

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

it('keeps a sheet that comes back once its household is known and the app unlocked', async () => {
  const form = { userId: 'lan', currency: 'VND', path: '/', states: { wallet: '"Trip"' }, tries: [] };
  await deviceKeys.leftForm.write({ ...form, since: Date.now(), version: BUILD.version });
  expect(await takeLeftForm('lan')).toBe('/');
  const Name = () => <Text>{useSheetForm(() => 'Untouched')[0]}</Text>;
  const start = (locked: boolean, householdKnown: boolean) => (
    <AppStandIn householdKnown={householdKnown}>
      <ConfirmProvider>
        <ToastProvider>
          <CoveredContext value={locked}>
            <KeptSheet name="wallet" visible={false} onClose={() => {}}>
              {(close) => (
                <Sheet visible onClose={close}>
                  <Name />
                </Sheet>
              )}
            </KeptSheet>
          </CoveredContext>
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>
  );
  const { rerender } = await render(start(true, true));
  await rerender(start(true, false));
  await rerender(start(false, false));
  expect(screen.queryByText('Trip')).toBeNull();
  await rerender(start(false, true));
  expect(screen.getByText('Trip')).toBeTruthy();
  expect(closeUntouchedForms()).toBe(false);
});
