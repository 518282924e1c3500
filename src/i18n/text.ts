import { createInstance } from 'i18next';
import { useSyncExternalStore } from 'react';

import { dictionaries, type Language, type TextKey } from './dictionaries';
import { singular } from './singular';

export type { Language, TextKey };

/** Finished texts and numbers, inserted as they come. */
export type TextValues = Record<string, string | number>;

/** `fallback` shows when no dictionary has the key. */
export type Translate = (key: TextKey, values?: TextValues, fallback?: string) => string;

type Texts = Readonly<Record<string, string>>;

const FALLBACK: Language = 'vi';
const NAMESPACE = 'translation';

const translator = createInstance({
  lng: 'en',
  fallbackLng: FALLBACK,
  load: 'currentOnly',
  resources: {},
  initAsync: false,
  keySeparator: false,
  nsSeparator: false,
  returnEmptyString: false,
  // Reached only by a language that lacks a text, whose fallback may not be loaded yet.
  parseMissingKeyHandler: (key, fallback) => {
    if (!translator.hasResourceBundle(FALLBACK, NAMESPACE)) void loadFallback();
    return fallback ?? key;
  },
});
void translator.init();

const listeners = new Set<() => void>();
let wanted: Language = 'en';
let lookUp = lookUpAnew();

/** A new function for every change of the texts, which is how open screens learn of it. */
function lookUpAnew(): Translate {
  return (key, values, fallback) => {
    const text = translator.t(key, { defaultValue: fallback, skipInterpolation: true });
    return values ? fillIn(text, values) : text;
  };
}

const isOne = (value: string | number | undefined) => value === 1 || value === '1';

function fillIn(text: string, values: TextValues): string {
  const counted = Object.values(values).some(isOne) ? singular(text, (name) => isOne(values[name])) : text;
  return (
    counted
      .replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(values[name] ?? ''))
      // An amount and the sign behind it stay on one line.
      .replaceAll(' ₫', '\u00a0₫')
  );
}

function announce() {
  lookUp = lookUpAnew();
  for (const notify of listeners) notify();
}

function hold(language: Language, texts: Texts) {
  translator.addResourceBundle(language, NAMESPACE, texts, false, true);
}

let fallbackLoading: Promise<void> | undefined;

function loadFallback(): Promise<void> {
  fallbackLoading ??= dictionaries[FALLBACK]().then(
    (dictionary) => {
      hold(FALLBACK, dictionary.default);
      announce();
    },
    () => {
      fallbackLoading = undefined;
    },
  );
  return fallbackLoading;
}

/** Loads the language's texts and puts it in force on every open screen; rejects when they cannot be loaded. */
export async function speak(language: Language): Promise<void> {
  wanted = language;
  if (!translator.hasResourceBundle(language, NAMESPACE))
    hold(language, (await dictionaries[language]()).default);
  // A later choice wins, whichever dictionary arrives first.
  if (wanted === language) putInForce(language);
}

/** Puts a language in force with these texts. */
export function speakWith(language: Language, texts: Texts) {
  hold(language, texts);
  putInForce(language);
}

function putInForce(language: Language) {
  void translator.changeLanguage(language);
  announce();
}

export function currentLanguage(): Language {
  return translator.language as Language;
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function useLanguage(): Language {
  return useSyncExternalStore(subscribe, currentLanguage, currentLanguage);
}

/** The text in the language in force; for code outside screens. */
export const t: Translate = (key, values, fallback) => lookUp(key, values, fallback);

const currentLookUp = () => lookUp;

/** The lookup for screens, which draw again when the language changes. */
export function useText(): Translate {
  return useSyncExternalStore(subscribe, currentLookUp, currentLookUp);
}
