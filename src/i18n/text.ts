import i18next from 'i18next';
import { useCallback } from 'react';
import { initReactI18next, useTranslation } from 'react-i18next';

import { dictionaries, type Language, type TextKey } from './dictionaries';

export type { Language, TextKey };

/** Finished texts and numbers, inserted as they come. */
export type TextValues = Record<string, string | number>;

/** `fallback` shows when no dictionary has the key. */
export type Translate = (key: TextKey, values?: TextValues, fallback?: string) => string;

const fallbackLanguage: Language = 'vi';
const namespace = 'translation';
const has = (language: string) => i18next.hasResourceBundle(language, namespace);

void i18next.use(initReactI18next).init({
  lng: 'en',
  fallbackLng: fallbackLanguage,
  load: 'currentOnly',
  resources: {},
  initAsync: false,
  keySeparator: false,
  nsSeparator: false,
  returnEmptyString: false,
  interpolation: { escapeValue: false },
  react: { useSuspense: false, bindI18nStore: 'added' },
  parseMissingKeyHandler: (key: string, fallback?: string) => {
    // Open screens draw again when the fallback language has arrived.
    if (has(i18next.language) && !has(fallbackLanguage))
      void loadTexts(fallbackLanguage, false).catch(() => {});
    return fallback ?? key;
  },
});

async function loadTexts(language: Language, silent: boolean) {
  if (has(language)) return;
  const { default: texts } = await dictionaries[language]();
  if (!has(language)) i18next.addResourceBundle(language, namespace, texts, false, true, { silent });
}

let wanted: Language | undefined;

/** Loads the language's texts and puts it in force on every open screen; rejects when they cannot be loaded. */
export async function speak(language: Language): Promise<void> {
  wanted = language;
  await loadTexts(language, true);
  // A later choice wins, whichever dictionary arrives first.
  if (wanted === language) await i18next.changeLanguage(language);
}

export function currentLanguage(): Language {
  return i18next.language as Language;
}

export function useLanguage(): Language {
  return useTranslation().i18n.language as Language;
}

// The values go in as `replace`, where none of their names ("count", "context") steers the lookup.

/** The text in the language in force; for code outside screens. */
export const t: Translate = (key, values = {}, fallback) =>
  i18next.t(key, { replace: values, defaultValue: fallback });

/** The lookup for screens, which draw again when the language changes. */
export function useText(): Translate {
  const lookUp = useTranslation().t;
  return useCallback<Translate>(
    (key, values = {}, fallback) => lookUp(key, { replace: values, defaultValue: fallback }),
    [lookUp],
  );
}
