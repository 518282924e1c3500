import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, render, screen } from '@testing-library/react-native';
import { getLocales } from 'expo-localization';
import { Text } from 'react-native';

import { speakNow } from '@/i18n/jest-texts';
import { currentLanguage, t, useText } from '@/i18n/text';

import {
  deviceGroupSeparator,
  initLanguage,
  langFromLocales,
  numberLocaleOf,
  setLanguage,
  systemLocaleOf,
  useNumberLocale,
} from './language';

jest.mock('expo-localization', () => ({ getLocales: jest.fn() }));

beforeEach(async () => {
  speakNow('en');
  await AsyncStorage.clear();
});

it.each([
  [['VI_vn'], 'vi'],
  [['vie'], 'en'],
  [['zh_TW'], 'zh-HK'],
  [['zh_HK_#Hant'], 'zh-HK'],
  [['yue-Hant-HK'], 'zh-HK'],
  [['zh_CN_#Hans'], 'zh-CN'],
  [['zh-Hans-HK'], 'zh-CN'],
  [['zh-SG'], 'zh-CN'],
  [['', 'ja-JP'], 'ja'],
  [['de-DE', 'vi-VN'], 'en'],
  [[' '], 'en'],
])('a device set to %p starts in %s', (locales, language) => {
  expect(langFromLocales(locales)).toBe(language);
});

it('starts in the stored language, and ignores a stored text that is none', async () => {
  await AsyncStorage.setItem('lorimel.lang', 'ja');
  await initLanguage();
  expect(currentLanguage()).toBe('ja');
  await AsyncStorage.setItem('lorimel.lang', 'fr');
  await initLanguage();
  expect(currentLanguage()).toBe('en');
});

it('redraws open screens on a switch and keeps the choice, the last of two', async () => {
  function Sample() {
    const text = useText();
    return <Text>{`${useNumberLocale()} ${text('common.save')}`}</Text>;
  }
  speakNow('vi', { 'common.save': 'Lưu' });
  speakNow('en');
  await render(<Sample />);
  const english = screen.getByText(/^en /);
  await act(() => Promise.all([setLanguage('ko'), setLanguage('vi')]));
  expect(english).toHaveTextContent('vi Lưu');
  expect(await AsyncStorage.getItem('lorimel.lang')).toBe('vi');
});

it('inserts values as they come, whatever their names and contents', () => {
  speakNow('en', { 'holding.days': '{{count}} days, {{context}}' });
  expect(t('holding.days', { count: '1.000', context: '<b>{{count}} $t(common.save) $&' })).toBe(
    '1.000 days, <b>{{count}} $t(common.save) $&',
  );
});

it('takes a missing text from Vietnamese, else from the caller', () => {
  speakNow('vi', { 'common.save': 'Lưu', 'common.close': '' });
  speakNow('ko', { 'common.save': '', 'common.close': '' });
  expect(t('common.save')).toBe('Lưu');
  expect(t('common.close', {}, 'Close it')).toBe('Close it');
  expect(t('common.close')).toBe('common.close');
});

it('maps languages to number and system locales', () => {
  expect(['vi', 'en', 'zh-CN', undefined].map(numberLocaleOf)).toEqual(['vi', 'en', 'en', 'en']);
  expect(['vi', 'en', 'zh-HK'].map(systemLocaleOf)).toEqual(['vi-VN', 'en-GB', 'zh-Hant-HK']);
});

it.each([
  [',', '.'], // Also in Austria and Portugal, which officially group by spaces
  ['.', ','],
])('where %p is the decimal point, %p may group', (decimalSeparator, group) => {
  jest.mocked(getLocales).mockReturnValue([{ decimalSeparator }] as never);
  expect(deviceGroupSeparator()).toBe(group);
});
