import i18next from 'i18next';

import type { Language } from './text';
import './text';

/** Puts a language in force at once, without the wait for its file; for tests only. */
export function speakNow(language: Language) {
  i18next.addResourceBundle(language, 'translation', require(`./${language}.json`), false, true);
  void i18next.changeLanguage(language);
}
