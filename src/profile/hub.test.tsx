import type { Session } from '@supabase/supabase-js';
import { fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import Profile from '@/app/profile/index';
import type { AppValue } from '@/core/app-value';
import { deviceKeys } from '@/core/storage';
import { makeDemo } from '@/demo/household';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

import { familyTitle } from './family-title';

jest.mock('@/core/notices', () => ({ NOTIF_SUPPORTED: true }));
jest.mock('@/overview/health-score', () => ({ useHealthScore: () => ({ score: null, loading: false }) }));

const { household } = makeDemo('2025-06-30');

const open = (app: Partial<AppValue>) => openTestScreen(<Profile />, { app: { ...household, ...app } });

const row = (name: string) => screen.queryByRole('button', { name: new RegExp(`^${name}`) });

it('offers what the role may do', async () => {
  await open({ canManage: true, isOwner: true });
  await fireEvent.press(row(t('settings.baseCurrency'))!);
  expect(router.push).toHaveBeenLastCalledWith('/profile/currency');
  expect(row(t('settings.closeMonth'))).toBeOnTheScreen();

  await open({ canManage: false, isOwner: false });
  expect(screen.getByText(t('settings.baseCurrency'))).toBeOnTheScreen();
  expect([row(t('settings.baseCurrency')), row(t('settings.closeMonth'))]).toEqual([null, null]);
});

it('signs out only after a yes', async () => {
  const signOut = jest.fn(async () => 'server' as const);
  await deviceKeys.unansweredEntries.write('[{"userId":"lan"}]');
  await open({ signOut, session: { user: { id: 'lan', user_metadata: {} } } as Session });
  const press = (name: string, place = 0) =>
    fireEvent.press(screen.getAllByRole('button', { name }).at(place)!);
  await press(t('settings.signOut'));
  expect(screen.getByText(t('settings.signOutUnsaved'))).toBeOnTheScreen();
  await press(t('settings.stay'));
  expect(signOut).not.toHaveBeenCalled();
  await deviceKeys.unansweredEntries.remove();
  await press(t('settings.signOut'));
  await press(t('settings.signOut'), -1);
  expect(signOut).toHaveBeenCalledTimes(1);
});

it.each([
  ['  Lan  ', 'Household Lan'],
  ['Nha Lan', 'Household Nha Lan'],
  ['Familyhome', 'Household Familyhome'],
  ...[
    'GIA DINH BINH',
    'Gia đình Bình',
    'Nhà Lan',
    'The Smith family',
    '🏡 Nhà Lan',
    'Household of Lan',
    '家庭賬簿',
    '田中家',
    '민수네',
  ].map((name) => [name, name]),
  ['  ', ''],
])('titles the household "%s"', (name, title) => expect(familyTitle(name, 'Household')).toBe(title));
