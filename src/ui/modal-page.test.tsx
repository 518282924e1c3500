import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { useState } from 'react';

import { failed, type Outcome, succeeded } from '@/core/outcome';
import { openTestScreen } from '@/shell/jest-screen';

import { Button } from './button';
import { Input } from './field';
import { ModalPage, SaveButtons } from './modal-page';
import { useWrite } from './write';

test('a form stands still while it is being saved, so that nothing typed is lost', async () => {
  const { promise, resolve } = Promise.withResolvers<Outcome>();
  function Form() {
    const { busy, write } = useWrite();
    const [name, setName] = useState('Gold');
    return (
      <ModalPage title="Asset" onClose={() => {}}>
        <Input value={name} onChangeText={setName} />
        <SaveButtons title="Save" busy={busy} onSave={() => write(() => promise)} onCancel={() => {}} />
      </ModalPage>
    );
  }
  await openTestScreen(<Form />);
  const name = () => screen.getByDisplayValue(/^Gold/);
  await userEvent.press(screen.getByText('Save'));
  await userEvent.type(name(), 'en');
  expect(name()).toHaveDisplayValue('Gold');
  expect(screen.getByRole('button', { name: 'Cancel' })).toBeDisabled();
  await act(async () => resolve(failed({ message: 'Network request failed' })));
  await userEvent.type(name(), 'en');
  expect(name()).toHaveDisplayValue('Golden');
});

test('why the first try failed is gone once the second has succeeded', async () => {
  const answers: Outcome[] = [failed({ message: 'Network request failed' }), succeeded()];
  function Form() {
    const { write } = useWrite();
    return <Button title="Save" onPress={() => void write(async () => answers.shift()!)} />;
  }
  await openTestScreen(<Form />);
  await userEvent.press(screen.getByText('Save'));
  expect(screen.getByText(/^No connection/)).toBeVisible();
  await userEvent.press(screen.getByText('Save'));
  // By itself it would go after four seconds.
  await waitFor(() => expect(screen.queryByText(/^No connection/)).toBeNull(), { timeout: 3000 });
});
