import { deviceKeys } from '@/core/storage';

import type { EntryForm } from './entry-form';
import { keptEntries } from './kept-entries';
import {
  findUnanswered,
  forgetStored,
  forgetUnanswered,
  leaveUnanswered,
  noteUnanswered,
} from './unanswered-entry';

const mockAsk = jest.fn();
jest.mock('@/core/server-functions', () => ({ ask: (...call: unknown[]) => mockAsk(...call) }));

const entryOf = (name: string) => ({ name, form: { note: name } as EntryForm, currency: 'VND' });
const onDevice = async () =>
  JSON.parse((await deviceKeys.unansweredEntries.read()) ?? '[]').map((one: { keys: string[] }) => one.keys);

test('entries whose saves got no answer wait for one, however many they are', async () => {
  const left = [
    { userId: 'me', entry: entryOf('stored'), keys: ['refused', 'stored'] },
    { userId: 'me', entry: entryOf('lost'), keys: ['lost'] },
    { userId: 'somebody else', entry: entryOf('theirs'), keys: ['theirs'] },
  ];
  await deviceKeys.unansweredEntries.write(JSON.stringify(left));
  // A shortcut opened the sheet before anything else.
  noteUnanswered('me', entryOf('coffee'), 'early');
  while ((await onDevice()).length === left.length) await new Promise((soon) => setTimeout(soon));
  expect(await onDevice()).toEqual([...left.map(({ keys }) => keys), ['early']]);
  forgetUnanswered('coffee');

  mockAsk.mockResolvedValue({ data: null, error: { message: 'Network request failed' } });
  expect(await findUnanswered('me')).toBe(false);

  noteUnanswered('me', entryOf('tea'), 'first');
  noteUnanswered('me', entryOf('rice'), 'other');
  noteUnanswered('me', entryOf('tea'), 'again');
  expect(await onDevice()).toEqual([['refused', 'stored'], ['lost'], ['first', 'again'], ['other']]);

  mockAsk.mockImplementation(async (_, { p_key: key }) => ({
    data: key === 'stored' ? 'id' : null,
    error: null,
  }));
  expect(await findUnanswered('me')).toBe(true);
  expect([...keptEntries()]).toEqual([entryOf('lost')]);
  for (const name of ['tea', 'lost']) forgetUnanswered(name);
  expect(await onDevice()).toEqual([['other']]);
});

test('the next sheet goes on with an entry that got no answer, unless it is stored', async () => {
  keptEntries().clear();
  mockAsk.mockImplementation(async (_, { p_key: key }) =>
    key === 'stored' ? { data: 'id', error: null } : { data: null, error: { message: 'Failed to fetch' } },
  );
  for (const key of ['offline', 'stored']) {
    noteUnanswered('me', entryOf(key), key);
    await leaveUnanswered(key);
  }
  expect([...keptEntries()]).toEqual([entryOf('offline')]);

  // Typed anew before it came back, and not quite the same.
  noteUnanswered('me', entryOf('half-typed'));
  keptEntries().add(entryOf('half-typed'));
  forgetStored(entryOf('typed'));
  expect([...keptEntries()]).toEqual([entryOf('offline')]);

  // Saved from another sheet meanwhile, like a fund's, which begins with the same again.
  forgetStored({ ...entryOf('offline'), name: 'again' });
  expect([...keptEntries()]).toEqual([]);
});
