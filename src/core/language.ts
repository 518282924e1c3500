import { getLocales } from 'expo-localization';
import { useEffect, useState } from 'react';

import { currentLanguage, type Language, speak, useLanguage } from '@/i18n/text';

import { deviceKeys, isKept } from './storage';

export type NumberLocale = 'vi' | 'en';

/** The languages in the order of every picker. */
export const LANGS: readonly { code: Language; label: string; flag: string }[] = [
  { code: 'vi', label: 'Tiếng Việt', flag: '🇻🇳' },
  { code: 'en', label: 'English', flag: '🇬🇧' },
  { code: 'zh-HK', label: '繁體中文（香港）', flag: '🇭🇰' },
  { code: 'zh-CN', label: '简体中文', flag: '🇨🇳' },
  { code: 'ja', label: '日本語', flag: '🇯🇵' },
  { code: 'ko', label: '한국어', flag: '🇰🇷' },
];

/** The device's locales: the system's own first, then the one that its date formatter takes. */
function deviceLocaleCandidates(): string[] {
  const sources = [
    () => getLocales()[0].languageTag,
    () => new Intl.DateTimeFormat().resolvedOptions().locale,
  ];
  return sources.flatMap((read) => {
    try {
      return read() || [];
    } catch {
      return [];
    }
  });
}

/** The interface language for the first locale that is not blank. */
export function langFromLocales(locales: readonly string[]): Language {
  const locale = locales.map((entry) => entry.trim().toLowerCase()).find((entry) => entry !== '') ?? '';
  const [language, ...subtags] = locale.split(/[-_#]+/);
  if (language === 'vi' || language === 'ko' || language === 'ja') return language;
  if (language === 'yue') return 'zh-HK';
  if (language !== 'zh') return 'en';
  // The script decides before the region: zh-Hans-HK reads simplified characters.
  if (subtags.includes('hans')) return 'zh-CN';
  return subtags.some((subtag) => ['hant', 'hk', 'tw', 'mo'].includes(subtag)) ? 'zh-HK' : 'zh-CN';
}

function deviceLang(): Language {
  return langFromLocales(deviceLocaleCandidates());
}

/** Korean lines end between words and Japanese ones between phrases, which a browser only does when told. */
const wordBreaks: Partial<Record<Language, string>> = { ko: 'keep-all', ja: 'auto-phrase' };

async function switchTo(language: Language) {
  await speak(language);
  if (typeof document === 'undefined') return;
  const page = document.documentElement;
  // A browser picks the shapes of Chinese and Japanese characters by this.
  page.lang = systemLocaleOf(currentLanguage());
  page.style.wordBreak = ''; // A browser that does not know the next value keeps the last one.
  page.style.wordBreak = wordBreaks[currentLanguage()] ?? '';
  // Otherwise a line of Japanese may begin with ー or a small kana.
  page.style.lineBreak = currentLanguage() === 'ja' ? 'strict' : '';
}

/** Puts the stored choice in force, or else the device's language. */
export async function initLanguage(): Promise<void> {
  const wanted = (await deviceKeys.language.read()) ?? deviceLang();
  // A dictionary that cannot be loaded must not leave the app without any text.
  for (const language of new Set<Language>([wanted, 'en', 'vi'])) {
    try {
      return await switchTo(language);
    } catch {
      continue;
    }
  }
}

let ready: Promise<void> | undefined;

/** Settles, and never rejects, once the texts of the starting language are there; the first call starts loading. */
export function languageReady(): Promise<void> {
  ready ??= initLanguage();
  return ready;
}

/** For the root layout, which shows nothing before its texts are there. */
export function useLanguageReady(): boolean {
  const [isReady, setReady] = useState(false);
  useEffect(() => void languageReady().then(() => setReady(true)), []);
  return isReady;
}

/** Rejects when the language cannot be loaded; false when the choice lasts only for this run. */
export async function setLanguage(language: Language): Promise<boolean> {
  await switchTo(language);
  // Not `language`: a later choice may have overtaken this one.
  return isKept(deviceKeys.language.write(currentLanguage()));
}

/** Only Vietnamese writes 1.234,5; the five others write 1,234.5. */
export function numberLocaleOf(language?: string | null): NumberLocale {
  return language?.toLowerCase().startsWith('vi') ? 'vi' : 'en';
}

export function groupSeparatorOf(locale: NumberLocale): '.' | ',' {
  return locale === 'vi' ? '.' : ',';
}

export function decimalSeparatorOf(locale: NumberLocale): '.' | ',' {
  return locale === 'vi' ? ',' : '.';
}

/**
 * The sign that may group digits at home: an Austrian types 1.250 for what English writes 1,250, though Austria's official
 * sign is a space. So it is the one of both that is not the device's decimal point.
 */
export function deviceGroupSeparator(): '.' | ',' {
  return getLocales().at(0)?.decimalSeparator === ',' ? '.' : ',';
}

export function dateLocaleOf(language?: string | null): Language {
  if (language?.toLowerCase().startsWith('vi')) return 'vi';
  return LANGS.find(({ code }) => code === language)?.code ?? 'en';
}

const systemLocales: Record<string, string> = {
  vi: 'vi-VN',
  'zh-HK': 'zh-Hant-HK',
  'zh-CN': 'zh-Hans-CN',
  ja: 'ja-JP',
  ko: 'ko-KR',
};

/** The full locale tag for the platform's own controls. */
export function systemLocaleOf(language: string): string {
  return systemLocales[language] ?? 'en-GB';
}

export function useNumberLocale(): NumberLocale {
  return numberLocaleOf(useLanguage());
}

export function useSystemLocale(): string {
  return systemLocaleOf(useLanguage());
}
