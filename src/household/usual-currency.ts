import type { CurrencyCode } from '@/core/currencies';
import type { Language } from '@/i18n/text';

const BY_LANGUAGE: Readonly<Record<Exclude<Language, 'en'>, CurrencyCode>> = {
  vi: 'VND',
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

/** What people most likely reckon in: by their language or, as English is read everywhere, by where they are. */
export function usualCurrency(
  language: Language,
  zone = new Intl.DateTimeFormat().resolvedOptions().timeZone,
): CurrencyCode {
  if (language !== 'en') return BY_LANGUAGE[language];
  return BY_TIME_ZONE.find(([zones]) => zones.test(zone))?.[1] ?? 'VND';
}
