/*
 * Sends errors of many shapes through the classifier and the hook that words them, then holds the
 * app's texts against the SQL migrations. The table fixes the order of the lookups: hint,
 * beginning of the sentence, code, then phrases in the message. The last test reads the migrations
 * from disk, so a refusal added there without a text in the app fails here.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

import { act, renderHook } from '@testing-library/react-native';

import { speakNow } from '@/i18n/jest-texts';
import type { TextKey } from '@/i18n/text';

import { classifyDbError, classifyWithFallback, useErrorText } from './errors';

/**
 * With `vi` true, `refusal` would come back as its own sentence before any key is looked up.
 */
const english = { vi: false };
const refusal = { code: 'P0001', message: 'Số tiền phải > 0', hint: 'amount_positive' };

// The hint "constructor" must not find what every object inherits; the Vietnamese letters then
// make it "rejected" and not "unknown". The two errors with code 42501 part by their sentence,
// which is tried before the code.
it.each<[object | string | null, TextKey]>([
  [null, 'errors.unknown'],
  [refusal, 'errors.db.amountPositive'],
  [{ code: 'P0001', message: '  Không có quyền làm việc này.' }, 'errors.noPermission'],
  [{ code: 'P0001', message: 'Chỉ chủ gia đình mới làm được việc này.' }, 'errors.db.ownerOnly'],
  [{ code: 'P0001', message: 'Chỉ chủ hộ (Admin) mới làm được việc này.' }, 'errors.db.ownerOnly'],
  [{ code: 'P0001', message: 'Một câu chưa ai biết', hint: 'constructor' }, 'errors.db.rejected'],
  [{ code: '23505', message: 'Đã có' }, 'errors.duplicate'],
  [{ code: '42501', message: 'assets delete: 0 rows' }, 'errors.noPermission'],
  [{ code: '42501', message: 'permission denied for function create_asset' }, 'errors.sessionExpired'],
  [{ code: 'PGRST202', message: 'no function', hint: 'Perhaps you meant' }, 'errors.serverOutdated'],
  [{ message: 'new row violates row-level security policy' }, 'errors.noPermission'],
  [new TypeError('TypeError: NETWORK REQUEST FAILED'), 'errors.offline'],
  [{ message: 'JWT expired' }, 'errors.sessionExpired'],
  ['boom', 'errors.unknown'],
])('explains %p as %s', (error, key) => {
  expect(classifyDbError(error, english)).toEqual({ key });
});

it('puts the caller’s text only where nothing better is known', () => {
  expect(classifyWithFallback(null, 'goals.saveFailed')).toEqual({ key: 'goals.saveFailed' });
  // "Offline" says more than the caller's text, so it stays.
  expect(classifyWithFallback(new Error('Failed to fetch'), 'goals.saveFailed')).toEqual({
    key: 'errors.offline',
  });
});

it('shows the server’s own sentence in Vietnamese and a text in the other languages', async () => {
  // Renders the hook anew on each call, so it picks up the language set just before.
  const shown = async () => (await renderHook(useErrorText)).result.current(refusal);
  expect(await shown()).toBe('The amount must be greater than 0.');
  await act(() => speakNow('vi'));
  expect(await shown()).toBe('Số tiền phải > 0');
  // The language outlives the test; the next one should find English again.
  await act(() => speakNow('en'));
});

it('can explain every refusal of the database', () => {
  const folder = join(__dirname, '../../supabase/migrations');
  const sql = readdirSync(folder)
    .map((file) => readFileSync(join(folder, file), 'utf8'))
    .join('\n');
  // Catches rows such as `('amount_positive', true, 'Số tiền phải > 0'),` indented by two spaces:
  // key, whether it is sent as a hint, sentence.
  const refusals = [...sql.matchAll(/^ {2}\('(\w+)', (true|false), '((?:[^']|'')+)'\)[,;]$/gm)];
  // If the pattern stopped matching, the lists below would be empty and pass without checking
  // anything.
  expect(refusals.length).toBeGreaterThan(150);
  const unexplained = refusals.filter(([, key, hinted, message]) => {
    // A refusal without a hint has to be recognised by the beginning of its sentence.
    const error = { code: 'P0001', message, hint: hinted === 'true' ? key : '' };
    const found = classifyWithFallback(error, 'errors.loadFailed', english);
    // Getting the fallback back means that the classifier knew nothing better.
    return !('key' in found) || found.key === 'errors.loadFailed';
  });
  expect(unexplained.map(([row]) => row)).toEqual([]);
  // Every refusal is raised by a key of that table; none brings a sentence of its own.
  const raised = [...sql.matchAll(/private\.refuse\('(\w+)'/g)].map(([, key]) => key);
  expect(raised.filter((key) => !refusals.some(([, known]) => known === key))).toEqual([]);
});
