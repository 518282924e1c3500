import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import { captureRef } from 'react-native-view-shot';

import { shareImage } from './share-image';

jest.mock('expo-sharing', () => ({ isAvailableAsync: jest.fn(), shareAsync: jest.fn() }));
jest.mock('react-native-view-shot', () => ({ captureRef: jest.fn(), releaseCapture: jest.fn() }));

const card = { view: { current: null }, fileName: 'score', title: 'Share', message: '80/100' };
const shareText = jest.spyOn(Share, 'share');

it.each([
  ['the picture', { available: true, captured: true, shown: true }, 1, 0],
  ['the message where no picture can be taken', { available: true, captured: false, shown: true }, 0, 1],
  [
    'the message where the sheet refuses the picture',
    { available: true, captured: true, shown: false },
    1,
    1,
  ],
  ['the message without a sheet for files', { available: false, captured: true, shown: true }, 0, 1],
])('hands out %s', async (_what, { available, captured, shown }, pictures, messages) => {
  jest.clearAllMocks();
  shareText.mockRejectedValue(new Error('No app takes it.'));
  jest.mocked(isAvailableAsync).mockResolvedValue(available);
  if (captured) jest.mocked(captureRef).mockResolvedValue('file:///score.png');
  else jest.mocked(captureRef).mockRejectedValue(new Error('No view.'));
  if (shown) jest.mocked(shareAsync).mockResolvedValue();
  else jest.mocked(shareAsync).mockRejectedValue(new Error('Refused.'));

  await shareImage(card);
  expect(shareAsync).toHaveBeenCalledTimes(pictures);
  expect(shareText.mock.calls).toEqual(Array(messages).fill([{ message: '80/100' }]));
});
