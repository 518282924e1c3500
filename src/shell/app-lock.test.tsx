import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { AppState, Linking, Text } from 'react-native';

import BiometricSettings from '@/app/profile/biometric';
import type { AppValue } from '@/core/app-value';
import { bioCapability } from '@/core/biometric-kinds';
import { authenticateBio, readBioCapability } from '@/core/biometrics';
import { deviceKeys } from '@/core/storage';
import { t, type TextKey } from '@/i18n/text';
import { Sheet } from '@/ui/sheet';

import { AppLockProvider, LockCover } from './app-lock';
import { openTestScreen } from './jest-screen';

jest.mock('@/core/biometrics', () => ({
  BIO_PLATFORM: 'android',
  readBioCapability: jest.fn(),
  authenticateBio: jest.fn(),
}));

const prompt = jest.mocked(authenticateBio);
const keys = deviceKeys.lockPrefs('ann');
const method = 'fingerprint';
const text = (key: TextKey) => t(key, { method });

/** As the backend gives it, with what the lock reads of it. */
const sessionOf = (claims: object) =>
  ({ user: { id: 'ann' }, access_token: `h.${btoa(JSON.stringify(claims))}.s` }) as AppValue['session'];

const open = (session: AppValue['session'], children: ReactNode = <Text>1,000 ₫</Text>) =>
  openTestScreen(
    <AppLockProvider ready>
      {children}
      <LockCover />
    </AppLockProvider>,
    { app: { session, signOut: jest.fn() } },
  );

const device = { hasHardware: true, enrolled: true, types: [1], secured: true };

beforeEach(async () => {
  jest.mocked(readBioCapability).mockResolvedValue(bioCapability(device));
  prompt.mockReset().mockResolvedValue({ ok: true });
  await keys.remove();
});

it('hides the figures of a locked app until the device has confirmed the person', async () => {
  await keys.write({ enabled: true, lockAfterMs: 60_000, sessionId: 's1' });
  prompt.mockResolvedValueOnce({ ok: false, problem: 'lockout' });
  await open(sessionOf({ session_id: 's1' }));
  expect(screen.queryByText('1,000 ₫')).toBeNull(); // Hidden from screen readers, too.
  expect(prompt).toHaveBeenCalledTimes(1);
  expect(screen.getByText(text('appLock.lockout'))).toBeOnTheScreen();
  await fireEvent.press(screen.getByText(text('appLock.unlock')));
  expect(screen.getByText('1,000 ₫')).toBeOnTheScreen();
  expect(screen.queryByText(text('appLock.title'))).toBeNull();
});

it('lets nothing open above the lock, and opens it afterwards', async () => {
  await keys.write({ enabled: true, lockAfterMs: 60_000, sessionId: 's1' });
  prompt.mockResolvedValueOnce({ ok: false, problem: 'cancel' });
  const wallets = (
    <Sheet visible onClose={() => {}}>
      <Text>1,000 ₫</Text>
    </Sheet>
  );
  await open(sessionOf({ session_id: 's1' }), wallets);
  const hidden = { includeHiddenElements: true };
  expect(screen.queryByText('1,000 ₫', hidden)).toBeNull();
  await fireEvent.press(screen.getByText(text('appLock.unlock')));
  expect(screen.getByText('1,000 ₫')).toBeOnTheScreen();
});

it('says that the app may not use the sensor, and leads to where that is allowed', async () => {
  const settings = jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  const denied = bioCapability({ ...device, hasHardware: false, enrolled: false });
  jest.mocked(readBioCapability).mockResolvedValue(denied);
  await open(sessionOf({ session_id: 's1' }), <BiometricSettings />);
  expect(screen.getByText(text('security.notAllowedSub'))).toBeOnTheScreen();
  await fireEvent.press(screen.getByText(text('primer.openSettings')));
  expect(settings).toHaveBeenCalled();
});

it('is turned on by the person whom the device confirms, for this sign-in', async () => {
  const turnOn = async () => {
    await fireEvent.press(screen.getByRole('switch'));
    await fireEvent.press(screen.getByText(text('primer.bioCta')));
  };
  await open(sessionOf({ session_id: 's1' }), <BiometricSettings />);
  prompt.mockResolvedValueOnce({ ok: false, problem: 'failed' });
  await turnOn();
  expect(screen.getByText(text('security.lockNotOn'))).toBeOnTheScreen();
  expect(await keys.read()).toMatchObject({ enabled: false });
  await turnOn();
  expect(screen.getByText(text('security.lockOn'))).toBeOnTheScreen();
  await fireEvent.press(screen.getByText(text('security.lockAfterNow')));
  expect(await keys.read()).toEqual({ enabled: true, lockAfterMs: 0, sessionId: 's1' });
});

it('stays off, and says so, where it cannot be bound to the sign-in', async () => {
  await open(sessionOf({}), <BiometricSettings />);
  await fireEvent.press(screen.getByRole('switch'));
  await fireEvent.press(screen.getByText(text('primer.bioCta')));
  expect(screen.getByText(text('security.lockNotOn'))).toBeOnTheScreen();
  expect(await keys.read()).toMatchObject({ enabled: false });
});

it('says that it ends with this run where the device cannot store it', async () => {
  await open(sessionOf({ session_id: 's1' }), <BiometricSettings />);
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  await fireEvent.press(screen.getByRole('switch'));
  await fireEvent.press(screen.getByText(text('primer.bioCta')));
  expect(screen.getByText(text('security.lockNotKept'))).toBeOnTheScreen();
  expect(screen.getByRole('switch')).toBeChecked();
});

it('locks again on return', async () => {
  const listen = jest.spyOn(AppState, 'addEventListener');
  await keys.write({ enabled: true, lockAfterMs: 0, sessionId: 's1' });
  await open(sessionOf({ session_id: 's1' }));
  const move = (to: 'active' | 'background') =>
    act(async () => listen.mock.calls.forEach(([, report]) => report(to)));
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 5_000);
  prompt.mockResolvedValue({ ok: false, problem: 'cancel' });
  await move('background');
  expect(screen.queryByText('1,000 ₫')).toBeNull();
  await move('active');
  expect(screen.getByText(text('appLock.body'))).toBeOnTheScreen();
  expect(prompt).toHaveBeenCalledTimes(2);
});
