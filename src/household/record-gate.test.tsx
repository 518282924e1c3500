import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Button, Text, TextInput } from 'react-native';

import type { Read } from '@/core/read';
import { openTestScreen } from '@/shell/jest-screen';
import { Sheet } from '@/ui/sheet';

import { RecordGate } from './record-gate';

test.each([
  ['a damaged link leads to no record', '22P02', 'Transaction not found.'],
  ['a record that could not be read is not taken for missing', '57014', 'The server is busy'],
])('%s', async (_what, code, text) => {
  const error = { code, message: '' };
  const read: Read<{ id: string } | null> = {
    data: undefined,
    error,
    waiting: false,
    reload: async () => {},
  };
  await openTestScreen(
    <RecordGate title="txn.title" need="read" record={read} missing="txn.notFound">
      {() => <Text>The record</Text>}
    </RecordGate>,
    { app: { householdKnown: true } },
  );
  expect(screen.getByText(text, { exact: false })).toBeOnTheScreen();
});

test('what was typed outlives a record that somebody else deletes', async () => {
  let remove = () => {};
  function Screen() {
    const [record, setRecord] = useState<{ id: string } | undefined>({ id: 'gold' });
    remove = () => setRecord(undefined);
    return (
      <RecordGate modal title="assetForm.editTitle" record={record} missing="assetDetail.notFound">
        {() => <TextInput aria-label="Note" />}
      </RecordGate>
    );
  }
  await openTestScreen(<Screen />, { app: { householdKnown: true } });
  await fireEvent.changeText(screen.getByLabelText('Note'), 'In the safe');
  await act(() => remove());
  expect(screen.getByLabelText('Note')).toBeOnTheScreen();
});

test('neither does a sheet close in which somebody types about it', async () => {
  let remove = () => {};
  function Page() {
    const [open, setOpen] = useState(true);
    return (
      <Sheet visible={open} onClose={() => {}}>
        <TextInput aria-label="Note" />
        <Button title="Save" onPress={() => setOpen(false)} />
      </Sheet>
    );
  }
  function Screen() {
    const [record, setRecord] = useState<{ id: string } | undefined>({ id: 'gold' });
    remove = () => setRecord(undefined);
    return (
      <RecordGate title="tabs.assets" need="read" record={record} missing="assetDetail.notFound">
        {() => <Page />}
      </RecordGate>
    );
  }
  await openTestScreen(<Screen />, { app: { householdKnown: true } });
  await act(() => remove());
  expect(screen.getByLabelText('Note')).toBeOnTheScreen();
  await fireEvent.press(screen.getByText('Save'));
  expect(screen.getByText('Asset not found.')).toBeOnTheScreen();
});
