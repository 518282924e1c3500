import AsyncStorage from '@react-native-async-storage/async-storage';

import { getLastSpace, setLastSpace } from './last-space';

beforeEach(() => AsyncStorage.clear());

it('keeps the last space for each person', async () => {
  await setLastSpace('an', 'flow');
  await setLastSpace('binh', 'assets');
  expect([await getLastSpace('an'), await getLastSpace('binh'), await getLastSpace('chi')]).toEqual([
    'flow',
    'assets',
    'assets',
  ]);
});

it('hands what an older version kept for the device to the first person only', async () => {
  await AsyncStorage.setItem('lorimel.space.v1', 'flow');
  await setLastSpace(undefined, 'assets');
  expect(await getLastSpace('an')).toBe('flow');
  expect(await getLastSpace('binh')).toBe('assets');
  expect(await getLastSpace('an')).toBe('flow');
});

it('opens Wealth when the storage fails', async () => {
  await AsyncStorage.setItem('lorimel.space.v1', 'flow');
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('full'));
  expect(await getLastSpace('an')).toBe('assets');
});
