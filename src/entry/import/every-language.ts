import { LANGS } from '@/core/language';
import { dictionaries } from '@/i18n/dictionaries';

/** Gives what the app says for a key in each of its languages: a file or an earlier import may come from another one. */
export async function textsOfEveryLanguage(): Promise<(key: string) => string[]> {
  const texts = await Promise.all(LANGS.map(({ code }) => dictionaries[code]()));
  return (key) => texts.flatMap(({ default: text }) => text[key] ?? []);
}
