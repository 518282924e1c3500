import i18next from 'i18next';
import { useTranslation } from 'react-i18next';

import type en from './en.json';

export type TextKey = keyof typeof en;

/** Finished texts and numbers, inserted as they come. */
export type TextValues = Record<string, string | number>;

export type Translate = (key: TextKey, values?: TextValues) => string;

/** The text in the language in force; for code outside screens. */
export const t: Translate = (key, values) => i18next.t(key, values ?? {});

/** The lookup for screens, which draw again when the language changes. */
export function useText(): Translate {
  return useTranslation().t as Translate;
}
