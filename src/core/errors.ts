import { useCallback } from 'react';

import { t, type TextKey, useLanguage, useText } from '@/i18n/text';

import { APP_HINT_KEYS, DB_CODE_KEYS, DB_HINT_KEYS, DB_MESSAGE_KEYS } from './error-keys';
import { textIn } from './field-of';
import { type BackendError, failed } from './outcome';
import { BACKEND_AWAY } from './requests';

/** Either the server's own sentence, or the key of a text. */
export type Classification = { text: string } | { key: TextKey };

type Options = { vi: boolean };

const vietnameseLetter = /[àáảãạăằắẳẵặâầấẩẫậèéẻẽẹêềếểễệìíỉĩịòóỏõọôồốổỗộơờớởỡợùúủũụưừứửữựỳýỷỹỵđ]/i;

const phraseKeys: readonly (readonly [phrase: RegExp, key: TextKey])[] = [
  [/row-level security|violates row-level/i, 'errors.noPermission'],
  [/network request failed|failed to fetch|networkerror/i, 'errors.offline'],
  [new RegExp(BACKEND_AWAY), 'errors.busy'],
  [/jwt|token|not authenticated/i, 'errors.sessionExpired'],
];

const keyIn = (keys: Readonly<Record<string, TextKey>>, name: string) =>
  Object.hasOwn(keys, name) ? keys[name] : undefined;

/** The text of a refusal whose sentence begins as known. */
function dbMessageKey(message: string): TextKey | undefined {
  const sentence = message.trim();
  return DB_MESSAGE_KEYS.find(([beginning]) => sentence.startsWith(beginning))?.[1];
}

/** What to show for an error of the backend, of the network or of the app's own code, however it was thrown. */
export function classifyDbError(error: unknown, { vi }: Options = { vi: true }): Classification {
  if (error == null) return { key: 'errors.unknown' };
  const code = textIn(error, 'code') ?? '';
  const message = typeof error === 'string' ? error : (textIn(error, 'message') ?? '');
  const vietnamese = vietnameseLetter.test(message);
  // A refusal is already a finished sentence for people who read Vietnamese.
  if (vi && code === 'P0001' && vietnamese) return { text: message };
  const hint = textIn(error, 'hint') ?? '';
  const key =
    keyIn(DB_HINT_KEYS, hint) ??
    keyIn(APP_HINT_KEYS, hint) ??
    dbMessageKey(message) ??
    keyIn(DB_CODE_KEYS, code) ??
    phraseKeys.find(([phrase]) => phrase.test(message))?.[1];
  return { key: key ?? (vietnamese ? 'errors.db.rejected' : 'errors.unknown') };
}

/** The same, with the caller's own text where nothing better is known. */
export function classifyWithFallback(error: unknown, fallback?: TextKey, options?: Options): Classification {
  const found = classifyDbError(error, options);
  const vague = 'key' in found && (found.key === 'errors.unknown' || found.key === 'errors.db.rejected');
  return vague && fallback ? { key: fallback } : found;
}

/** A failure of the app's own, which `useErrorText` explains in any language. */
export function ownFailure(hint: keyof typeof APP_HINT_KEYS): { data: null; error: BackendError } {
  return failed({ hint, message: t(APP_HINT_KEYS[hint]) });
}

export type ErrorText = (error: unknown, fallback?: TextKey) => string;

/** Turns an error into the line that people read; the same function as long as the language stays. */
export function useErrorText(): ErrorText {
  const text = useText();
  const vi = useLanguage() === 'vi';
  return useCallback<ErrorText>(
    (error, fallback) => {
      const found = classifyWithFallback(error, fallback, { vi });
      return 'text' in found ? found.text : text(found.key);
    },
    [text, vi],
  );
}
