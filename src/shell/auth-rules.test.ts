import { t } from '@/i18n/text';

import { authErrorMessage, checkNewPassword, isOtpComplete, sanitizeOtp } from './auth-rules';

it.each([
  ['', 'abcdefgh', undefined, 'empty'],
  ['1234567', '1234567', undefined, 'tooShort'],
  ['12345678', 'other', '12345678', 'sameAsCurrent'],
  ['12345678', '12345679', undefined, 'mismatch'],
  [' 1234567', ' 1234567', '', null],
  ['ệ'.repeat(24), 'ệ'.normalize('NFD').repeat(24), undefined, null],
  ['ệ'.repeat(24) + '.', '', undefined, 'tooLong'],
  ['ệ'.normalize('NFD').repeat(4), '', undefined, 'tooShort'],
  ['tiền lẻ của mẹ'.normalize('NFD'), '', 'tiền lẻ của mẹ'.normalize('NFC'), 'sameAsCurrent'],
])('finds the first problem of the new password %j', (next, confirm, current, problem) => {
  expect(checkNewPassword(next, confirm, current)).toBe(problem);
});

it('keeps the digits of a pasted code and tells when it is whole', () => {
  expect(sanitizeOtp(' 1234-5678 ab')).toBe('12345678');
  expect(sanitizeOtp('123456789012')).toBe('1234567890');
  const lengths = ['12345', '123456', '1234567890', '12345678901', '12345a', ''];
  expect(lengths.filter(isOtpComplete)).toEqual(['123456', '1234567890']);
});

it.each([
  ['Email address "otp.han@gamil.com" is invalid', t('auth.invalidEmail')],
  ['Unable to validate email address: invalid format', t('auth.invalidEmail')],
  ['INVALID LOGIN credentials', t('auth.errInvalid')],
  ['Email not confirmed', t('auth.errNotConfirmed')],
  ['User already registered', t('auth.errRegistered')],
  ['Password should be at least 6 characters.', t('auth.pwMin', { n: 8 })],
  ['Password cannot be longer than 72 characters', t('auth.pwTooLong')],
  ['Password is known to be weak and easy to guess', t('auth.errWeakPassword')],
  ['Token has expired or is invalid token', t('forgotPw.errExpired')],
  ['otp service: too many requests on the network', t('forgotPw.errBadCode')],
  ['TypeError: Failed to fetch', t('auth.errNetwork')],
  ['For security purposes, you can only request this after 9 seconds.', t('auth.errRateLimit')],
  ['Something New', 'Something New'],
  [undefined, ''],
])('explains the refusal %j', (message, text) => {
  expect(authErrorMessage(message, t)).toBe(text);
});
