import { randomBytes, scrypt, timingSafeEqual, type ScryptOptions } from 'node:crypto';
import { promisify } from 'node:util';

// As on a hosted project, a password is the bytes that were typed: the same letters can be written in two ways.
const derive = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt);
const cost = { N: 16384, r: 8, p: 1 };

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const hash = await derive(password, salt, 32, cost);
  return `scrypt:${salt.toString('base64')}:${hash.toString('base64')}`;
}

const nobody = await hashPassword(randomBytes(16).toString('hex'));

/** Takes as long without a stored password, so that the time does not tell who has an account. */
export async function isPassword(password: string, stored: string | null | undefined): Promise<boolean> {
  const [, salt = '', hash = ''] = (stored || nobody).split(':');
  const given = await derive(password, Buffer.from(salt, 'base64'), 32, cost);
  return timingSafeEqual(given, Buffer.from(hash, 'base64')) && Boolean(stored);
}

/** A hosted project asks a service for leaked passwords; these few let the refusal be seen without one. */
const leaked = new Set([
  'password',
  'password1',
  'password123',
  '12345678',
  '123456789',
  '1234567890',
  'qwertyuiop',
  'iloveyou',
  '11111111',
  'qwerty123',
]);
export const isLeaked = (password: string) => leaked.has(password.toLowerCase());
