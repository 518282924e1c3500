import { useSyncExternalStore } from 'react';

import { dictionaries, type Language, type TextKey } from './dictionaries';
import { fillIn, type TextValues } from './fill-in';

export type { Language, TextKey };

/** `fallback` shows when no dictionary has the key. */
export type Translate = (key: TextKey, values?: TextValues, fallback?: string) => string;

type Texts = Readonly<Record<string, string>>;

const FALLBACK: Language = 'vi';

const held = new Map<Language, Texts>();
const listeners = new Set<() => void>();
let spoken: Language = 'en';
let wanted: Language = 'en';
let lookUp = lookUpAnew();

/**
 * A plus stays on one line with an amount that begins with its currency's sign, a dot with what stands before it, and
 * "(%" with what follows; "か月" is one word.
 */
const unbroken = (text: string) =>
  text
    .replace(/[+−](?=\p{Sc})/gu, '$&\u2060')
    .replaceAll(' · ', '\u00a0· ')
    .replaceAll('(% ', '(%\u00a0')
    .replaceAll('か月', 'か\u2060月');

/** A new function for every change of the texts, which is how open screens learn of it. */
function lookUpAnew(): Translate {
  return (key, values, fallback = key) => {
    // An empty text counts as missing.
    const found = held.get(spoken)?.[key] || held.get(FALLBACK)?.[key];
    // Reached only by a language that lacks a text, whose fallback may not be loaded yet.
    if (!found && !held.has(FALLBACK)) void loadFallback();
    const text = found || fallback;
    return unbroken(values ? fillIn(text, values) : text);
  };
}

function announce() {
  lookUp = lookUpAnew();
  for (const notify of listeners) notify();
}

let fallbackLoading: Promise<void> | undefined;

function loadFallback(): Promise<void> {
  fallbackLoading ??= dictionaries[FALLBACK]().then(
    (dictionary) => {
      held.set(FALLBACK, dictionary.default);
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
  if (!held.has(language)) held.set(language, (await dictionaries[language]()).default);
  // A later choice wins, whichever dictionary arrives first.
  if (wanted === language) putInForce(language);
}

/** Puts a language in force with these texts. */
export function speakWith(language: Language, texts: Texts) {
  held.set(language, texts);
  putInForce(language);
}

function putInForce(language: Language) {
  spoken = language;
  announce();
}

export function currentLanguage(): Language {
  return spoken;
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
