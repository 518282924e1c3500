import type { CurrencyCode } from '@/core/currencies';
import type { Language } from '@/i18n/text';

const BY_LANGUAGE: Readonly<Record<Language, CurrencyCode>> = {
  vi: 'VND',
  en: 'VND',
  'zh-HK': 'HKD',
  'zh-CN': 'CNY',
  ja: 'JPY',
  ko: 'KRW',
};

/** The first that fits counts. Many phones in Vietnam are set to the United States, but none to their time. */
const BY_TIME_ZONE: readonly (readonly [RegExp, CurrencyCode])[] = [
  [/^Europe\/London$/, 'GBP'],
  [/^Europe\//, 'EUR'],
  [/^America\/(Edmonton|Halifax|Regina|St_Johns|Toronto|Vancouver|Winnipeg)$/, 'CAD'],
  [/^(America\/|Pacific\/Honolulu$)/, 'USD'],
  [/^Australia\//, 'AUD'],
  [/^Asia\/Singapore$/, 'SGD'],
  [/^Asia\/Hong_Kong$/, 'HKD'],
  [/^Asia\/Shanghai$/, 'CNY'],
  [/^Asia\/Tokyo$/, 'JPY'],
  [/^Asia\/Seoul$/, 'KRW'],
];

/** What people most likely reckon in: by where they are or, where that tells nothing, by their language. */
export function usualCurrency(
  language: Language,
  zone = new Intl.DateTimeFormat().resolvedOptions().timeZone,
): CurrencyCode {
  return BY_TIME_ZONE.find(([zones]) => zones.test(zone))?.[1] ?? BY_LANGUAGE[language];
}
