import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import type { Read } from '@/core/read';
import { openTestScreen } from '@/shell/jest-screen';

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
