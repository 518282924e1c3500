import { fireEvent, screen } from '@testing-library/react-native';

import ForgotPassword from '@/app/(auth)/forgot';
import { failed, succeeded } from '@/core/outcome';
import { resetTo } from '@/core/routes';
import { t } from '@/i18n/text';

import { mailRecoveryCode, setPassword, verifyRecoveryCode } from './auth';
import { openTestScreen } from './jest-screen';

jest.mock('@/core/routes', () => ({ resetTo: jest.fn() }));
jest.mock('@/core/backend', () => ({ supabase: {}, signOutOtherDevices: async () => true }));
jest.mock('./auth', () => ({
  mailRecoveryCode: jest.fn(),
  verifyRecoveryCode: jest.fn(),
  setPassword: jest.fn(),
}));

const type = (label: string, value: string) => fireEvent.changeText(screen.getByLabelText(label), value);
const press = (name: string) => fireEvent.press(screen.getByText(name));

it('asks for a code once, also when the new password is refused after it', async () => {
  jest.mocked(mailRecoveryCode).mockResolvedValue(succeeded());
  jest.mocked(verifyRecoveryCode).mockResolvedValue(succeeded());
  jest.mocked(setPassword).mockResolvedValueOnce(failed({ message: 'weak_password' }));
  jest.mocked(setPassword).mockResolvedValue(succeeded());
  await openTestScreen(<ForgotPassword />);
  await type(t('auth.email'), ' ann＠ｅxample．com ');
  await press(t('forgotPw.sendBtn'));
  expect(screen.getByText(t('forgotPw.leadCode', { email: 'ann@example.com' }))).toBeOnTheScreen();
  expect(mailRecoveryCode).toHaveBeenCalledWith('ann@example.com');

  await type(t('forgotPw.code'), '12345');
  await type(t('forgotPw.newPw'), 'new password');
  await type(t('changePw.confirm'), 'new password');
  await press(t('forgotPw.resetBtn'));
  // In the notice and at the field.
  expect(screen.getAllByText(t('forgotPw.needCode', { n: 8 }))).toHaveLength(2);
  expect(verifyRecoveryCode).not.toHaveBeenCalled();

  await type(t('forgotPw.code'), '123 456');
  await press(t('forgotPw.resetBtn'));
  expect(screen.getAllByText(t('auth.errWeakPassword'))).toHaveLength(2);
  await press(t('forgotPw.resetBtn'));
  expect(verifyRecoveryCode).toHaveBeenCalledTimes(1);
  expect(setPassword).toHaveBeenCalledTimes(2);
  expect(resetTo).toHaveBeenCalledWith('/(tabs)/dashboard');
});
