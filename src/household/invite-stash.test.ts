import AsyncStorage from '@react-native-async-storage/async-storage';

import { putInviteBack, stashInvite, takeInvite } from './invite-stash';

it('keeps the latest invitation until it is taken', async () => {
  await stashInvite('first');
  await stashInvite('second');
  expect(await AsyncStorage.getItem('lorimel.pendingInvite')).toBe('second');
  expect([await takeInvite('ben'), await takeInvite('ben')]).toEqual(['second', null]);
});

it('puts one back only where no newer one lies', async () => {
  await putInviteBack('old');
  await stashInvite('new');
  await putInviteBack('old');
  expect([await takeInvite('ben'), await takeInvite('ben')]).toEqual(['new', null]);
});

it('leads nobody back twice to an invitation for another address', async () => {
  await stashInvite('for ann', 'ben');
  expect(await takeInvite('ben')).toBeNull();
  expect(await takeInvite('ann')).toBe('for ann');
  await stashInvite('for all');
  expect(await takeInvite('ben')).toBe('for all');
});

it('counts a storage that fails as no invitation', async () => {
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  await stashInvite('lost');
  expect(await takeInvite('ben')).toBeNull();
});
