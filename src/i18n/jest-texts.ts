import { type Language, speakWith, type TextKey } from './text';

/** Puts a language in force at once, without the wait for its file and with some texts changed; for tests only. */
export function speakNow(language: Language, changed: Partial<Record<TextKey, string>> = {}) {
  speakWith(language, { ...require(`./${language}.json`), ...changed });
}
