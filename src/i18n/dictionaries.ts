import type en from './en.json';

/** A new one also goes into src/core/language.ts, app.config.ts and the invitation's mail: no check asks for it there. */
export type Language = 'vi' | 'en' | 'zh-HK' | 'zh-CN' | 'ja' | 'ko';

export type TextKey = keyof typeof en;

type Dictionary = { default: Record<string, string> };

/** One file a language, so that a start loads one dictionary and not six. */
export const dictionaries: Record<Language, () => Promise<Dictionary>> = {
  vi: () => import('./vi.json'),
  en: () => import('./en.json'),
  'zh-HK': () => import('./zh-HK.json'),
  'zh-CN': () => import('./zh-CN.json'),
  ja: () => import('./ja.json'),
  ko: () => import('./ko.json'),
};
