import { BACKEND_AWAY } from '@/core/requests';
import type { TextKey, Translate } from '@/i18n/text';

// What every form for passwords and one-time codes checks and says.

export const PW_MIN_LENGTH = 8;
const PW_MAX_BYTES = 72;

/** The length of the codes that are mailed; those of other lengths within the bounds are accepted too. */
export const OTP_LENGTH = 8;
const OTP_MIN_LENGTH = 6;
const OTP_MAX_LENGTH = 10;

/**
 * One keyboard writes "ệ" as a single letter, another as an "e" with two marks. The server compares bytes, so every
 * password that it gets takes the first form.
 */
export function composedPassword(typed: string): string {
  return typed.normalize('NFC');
}

/** The server hashes only so many bytes; a letter with marks has two or three. */
export function isPasswordTooLong(typed: string): boolean {
  return new TextEncoder().encode(composedPassword(typed)).length > PW_MAX_BYTES;
}

export type PasswordProblem = 'empty' | 'tooShort' | 'tooLong' | 'sameAsCurrent' | 'mismatch';

/** The first thing wrong with a new password; null when it will do. */
export function checkNewPassword(next: string, confirm: string, current?: string): PasswordProblem | null {
  const password = composedPassword(next);
  if (password === '') return 'empty';
  if (password.length < PW_MIN_LENGTH) return 'tooShort';
  if (isPasswordTooLong(password)) return 'tooLong';
  if (current && composedPassword(current) === password) return 'sameAsCurrent';
  return composedPassword(confirm) === password ? null : 'mismatch';
}

const problemKeys: Readonly<Record<PasswordProblem, TextKey>> = {
  empty: 'auth.pwRequired',
  tooShort: 'auth.pwMin',
  tooLong: 'auth.pwTooLong',
  sameAsCurrent: 'changePw.sameAsCurrent',
  mismatch: 'auth.pwMismatch',
};

export function passwordProblemMessage(problem: PasswordProblem, translate: Translate): string {
  return translate(problemKeys[problem], { n: PW_MIN_LENGTH });
}

/** What a code field keeps of the text that was typed or pasted. */
export function sanitizeOtp(typed: string): string {
  // Asian keyboards write digits at full width, too.
  return typed
    .normalize('NFKC')
    .replace(/[^0-9]/g, '')
    .slice(0, OTP_MAX_LENGTH);
}

export function isOtpComplete(code: string): boolean {
  return /^[0-9]+$/.test(code) && code.length >= OTP_MIN_LENGTH && code.length <= OTP_MAX_LENGTH;
}

type ErrorText = readonly [phrases: readonly string[], key: TextKey, field?: 'email' | 'password'];

/** The first row with a phrase that occurs in the message decides. */
const errorTexts: readonly ErrorText[] = [
  // No mail could arrive there: "gamil.com". The message quotes the address, which may hold any phrase below.
  [['" is invalid', 'validate email address'], 'auth.invalidEmail', 'email'],
  [['invalid login credentials'], 'auth.errInvalid'],
  [['email not confirmed'], 'auth.errNotConfirmed'],
  [['already registered'], 'auth.errRegistered', 'email'],
  [['should be different from the old password'], 'changePw.sameAsCurrent', 'password'],
  [['password should be at least'], 'auth.pwMin', 'password'],
  [['password cannot be longer'], 'auth.pwTooLong', 'password'],
  [['known to be weak', 'easy to guess', 'weak_password'], 'auth.errWeakPassword', 'password'],
  [['token has expired', 'otp_expired'], 'forgotPw.errExpired'],
  [['invalid token', 'token not found', 'otp'], 'forgotPw.errBadCode'],
  [[BACKEND_AWAY.toLowerCase()], 'errors.busy'],
  [['network', 'failed to fetch', 'timeout'], 'auth.errNetwork'],
  [['rate limit', 'too many', 'for security purposes'], 'auth.errRateLimit'],
];

/** Somebody asked for a mail who got one within the last minute; what it holds still counts. */
export function isMailedAlready({ message }: { message: string }): boolean {
  return message.toLowerCase().includes('for security purposes');
}

export function isUnconfirmed({ message }: { message: string }): boolean {
  return message.toLowerCase().includes('email not confirmed');
}

function errorTextOf(message: string) {
  const lower = message.toLowerCase();
  return errorTexts.find(([phrases]) => phrases.some((phrase) => lower.includes(phrase)));
}

/** The field that an error is about; undefined when it is about none, or about all of them. */
export const refusedField = (message: string) => errorTextOf(message)?.[2];

/** What to tell people about an error of the authentication service. */
export function authErrorMessage(message: string | null | undefined, translate: Translate): string {
  const key = errorTextOf(message ?? '')?.[1];
  return key ? translate(key, { n: PW_MIN_LENGTH }) : (message ?? '');
}
