import { readFileSync } from 'node:fs';

import type { Language, TextKey } from '../src/i18n/dictionaries.ts';

export type Texts = (key: TextKey, values?: Record<string, string | number>) => string;

/** The app's texts in a language, as one line each. */
export function textsOf(language: Language): Texts {
  const texts: Record<string, string> = JSON.parse(readFileSync(`src/i18n/${language}.json`, 'utf8'));
  return (key, values = {}) =>
    (texts[key] ?? key)
      .replaceAll('\n', ' ')
      .replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(values[name]));
}
