import { forgetPerson } from '@/core/departure';
import { pickImageBase64 } from '@/core/photo-picking';
import { deviceKeys } from '@/core/storage';
import { device } from '@/reminders/jest-device';

import { clearLeftoversAtDeparture } from './leftovers';

jest.mock('expo-notifications', () => jest.requireActual('@/reminders/jest-device').expoNotifications);

const mockFolders = new Set(['shared', 'ImagePicker', 'ImageManipulator']);
jest.mock('expo-file-system', () => ({
  Directory: function Directory(_parent: string, name: string) {
    return { exists: mockFolders.has(name), delete: () => mockFolders.delete(name) };
  },
  Paths: { cache: '' },
}));

clearLeftoversAtDeparture();

test('what an earlier run planned, listed, picked and shared goes with its person', async () => {
  device.planned.set('hf-daily', null);
  await deviceKeys.inbox.write([
    { id: '1', kind: 'reminder', title: 'Over budget', body: '', at: '2025-03-01T10:00:00Z', read: false },
  ]);
  await deviceKeys.receiptTrip.write({ typed: 'Market', since: 1 });
  await deviceKeys.unansweredEntries.write('[]');
  await deviceKeys.signedOut.write('chosen');
  const form = { userId: 'lan', currency: 'VND', path: '/asset/new', states: {}, tries: [] };
  await deviceKeys.leftForm.write({ ...form, since: 1, version: '1' });
  forgetPerson();
  while (
    device.planned.size > 0 ||
    mockFolders.size > 0 ||
    (await deviceKeys.inbox.read()).length > 0 ||
    (await deviceKeys.receiptTrip.read()) ||
    (await deviceKeys.unansweredEntries.read()) ||
    (await deviceKeys.leftForm.read())
  )
    await new Promise((next) => setTimeout(next, 5));
});

test('the copies of picked photos do not pile up', async () => {
  mockFolders.add('ImagePicker');
  await pickImageBase64();
  expect([...mockFolders]).toEqual([]);
});
