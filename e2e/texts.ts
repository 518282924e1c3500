import { readFileSync } from 'node:fs';

import type { Language, TextKey } from '../src/i18n/dictionaries.ts';
import { fillIn, type TextValues } from '../src/i18n/fill-in.ts';

export type Texts = (key: TextKey, values?: TextValues) => string;

const dictionaries = new Map<string, Record<string, string>>();

/** The app's texts in a language as they are written, by their keys. */
export function dictionaryOf(language: string): Record<string, string> {
  const texts: Record<string, string> =
    dictionaries.get(language) ?? JSON.parse(readFileSync(`src/i18n/${language}.json`, 'utf8'));
  dictionaries.set(language, texts);
  return texts;
}

/** The app's texts in a language, as one line each. */
export function textsOf(language: Language): Texts {
  const texts = dictionaryOf(language);
  return (key, values = {}) => fillIn(texts[key] ?? key, values).replaceAll('\n', ' ');
}
