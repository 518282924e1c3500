import { Share } from 'react-native';

import { shareOrCopy } from './share-text';

it.each([
  ['shared', 'never tells that it has gone', () => new Promise<never>(() => {})],
  ['failed', 'cannot be opened', () => Promise.reject(new Error('No app takes it.'))],
])('a text is %s whose sheet %s', async (outcome, _what, open) => {
  jest.spyOn(Share, 'share').mockImplementation(open);
  expect(await shareOrCopy('A link')).toBe(outcome);
});
