/*
 * Runs the store of unanswered entries against the device's key storage, with the server's answers
 * mocked. Each test notes entries, lets the queued writes land, then compares the keys on the
 * device with the set of kept entries. The module's state carries over from one test to the next,
 * so their order matters.
 */
import { forgetPerson } from '@/core/departure';
import { deviceKeys } from '@/core/storage';
import * as writeKeys from '@/core/write-keys';

import type { EntryForm } from './entry-form';
import { keptEntries } from './kept-entries';
import { findUnanswered, forgetUnanswered, leaveUnanswered, noteUnanswered } from './unanswered-entry';

const mockAsk = jest.fn();
jest.mock('@/core/server-functions', () => ({ ask: (...call: unknown[]) => mockAsk(...call) }));

/**
 * Only `note` is filled in: the store reads no more of the form than `pays`, and an entry with
 * that set would not be written.
 */
const entryOf = (name: string) => ({ name, form: { note: name } as EntryForm, currency: 'VND' });
async function onDevice() {
  // Noting and forgetting start their writes without awaiting them, so a timer turn lets those
  // finish before the read.
  await new Promise((written) => setTimeout(written));
  const text = await deviceKeys.unansweredEntries.read();
  return JSON.parse(text ?? '[]').map((one: { keys: string[] }) => one.keys);
}

test('entries whose saves got no answer wait for one, however many they are', async () => {
  const left = [
    { userId: 'me', entry: entryOf('stored'), keys: ['refused', 'stored'] },
    { userId: 'me', entry: entryOf('lost'), keys: ['lost'] },
    { userId: 'somebody else', entry: entryOf('theirs'), keys: ['theirs'] },
  ];
  await deviceKeys.unansweredEntries.write(JSON.stringify(left));
  // A shortcut opened the sheet before anything else.
  noteUnanswered('me', entryOf('coffee'), 'early');
  // "early" comes first because coffee was noted before the read of the device added the others.
  expect(await onDevice()).toEqual([['early'], ...left.map(({ keys }) => keys)]);
  forgetUnanswered('coffee');

  mockAsk.mockResolvedValue({ data: null, error: { message: 'Network request failed' } });
  expect(await findUnanswered('me')).toBe(true);
  expect([...keptEntries()]).toEqual([entryOf('stored'), entryOf('lost')]);

  noteUnanswered('me', entryOf('tea'), 'first');
  noteUnanswered('me', entryOf('rice'), 'other');
  noteUnanswered('me', entryOf('tea'), 'again');
  // The second try of tea adds its key to the first and keeps its place before rice.
  expect(await onDevice()).toEqual([['refused', 'stored'], ['lost'], ['first', 'again'], ['other']]);

  mockAsk.mockImplementation(async (_, { p_key: key }) => ({
    data: key === 'stored' ? 'id' : null,
    error: null,
  }));
  // The first call emptied the list of earlier entries, yet kept ones are asked about again, which
  // drops "stored".
  expect(await findUnanswered('me')).toBe(false); // The person has seen them.
  expect([...keptEntries()]).toEqual([entryOf('lost')]);
  for (const name of ['tea', 'lost']) forgetUnanswered(name);
  expect(await onDevice()).toEqual([['other']]);
});

test('what waited when a session ended by itself is there again at the next sign-in', async () => {
  mockAsk.mockResolvedValue({ data: null, error: { message: 'Network request failed' } });
  noteUnanswered('me', entryOf('sim card'), 'lost');
  await onDevice();
  forgetPerson();
  expect(await findUnanswered('me')).toBe(true);
  // Rice, left from the test before, comes back too, hence no exact match.
  expect([...keptEntries()]).toContainEqual(entryOf('sim card'));
  forgetPerson();
  expect(await findUnanswered('somebody else')).toBe(false);
  expect(await onDevice()).toEqual([]);
});

test('the next sheet goes on with an entry that got no answer, unless it is stored', async () => {
  keptEntries().clear();
  const endReturns = jest.spyOn(writeKeys, 'endReturns');
  mockAsk.mockImplementation(async (_, { p_key: key }) =>
    key === 'stored' ? { data: 'id', error: null } : { data: null, error: { message: 'Failed to fetch' } },
  );
  for (const key of ['offline', 'stored']) {
    noteUnanswered('me', entryOf(key), key);
    await leaveUnanswered(key);
  }
  expect([...keptEntries()]).toEqual([entryOf('offline')]);
  expect(endReturns.mock.calls).toEqual([['stored']]); // Typed again, that would be there twice.
});
