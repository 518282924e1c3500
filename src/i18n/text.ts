import { useSyncExternalStore } from 'react';

import { dictionaries, type Language, type TextKey } from './dictionaries';

export type { Language, TextKey };

/** Finished texts and numbers, inserted as they come. */
export type TextValues = Record<string, string | number>;

/** `fallback` shows when no dictionary has the key. */
export type Translate = (key: TextKey, values?: TextValues, fallback?: string) => string;

type Texts = Readonly<Record<string, string>>;

const fallbackLanguage: Language = 'vi';
const held: Partial<Record<Language, Texts>> = {};
const listeners = new Set<() => void>();
let spoken: Language = 'en';
let wanted: Language = spoken;
let lookUp = lookUpAnew();

/** A new function for every change of the texts, which is how open screens learn of it. */
function lookUpAnew(): Translate {
  return (key, values = {}, fallback = key) => {
    const text = held[spoken]?.[key] || held[fallbackLanguage]?.[key];
    if (!text && held[spoken] && !held[fallbackLanguage]) void loadFallback();
    return (text || fallback).replace(/\{\{(\w+)\}\}/g, (_variable, name: string) =>
      String(values[name] ?? ''),
    );
  };
}

function announce() {
  lookUp = lookUpAnew();
  for (const notify of listeners) notify();
}

let fallbackLoading: Promise<void> | undefined;

/** Only for a language that lacks a text; open screens draw again once it is there. */
function loadFallback(): Promise<void> {
  fallbackLoading ??= dictionaries[fallbackLanguage]().then(
    (dictionary) => {
      held[fallbackLanguage] ??= dictionary.default;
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
  const texts = held[language] ?? (await dictionaries[language]()).default;
  held[language] ??= texts;
  // A later choice wins, whichever dictionary arrives first.
  if (wanted === language) speakWith(language, texts);
}

/** Puts a language in force with these texts. */
export function speakWith(language: Language, texts: Texts) {
  held[language] = texts;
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
