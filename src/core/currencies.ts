import type { Translate } from '@/i18n/text';

export type CurrencyCode =
  'VND' | 'USD' | 'EUR' | 'JPY' | 'GBP' | 'AUD' | 'CAD' | 'CNY' | 'HKD' | 'SGD' | 'KRW';

export type Currency = {
  code: CurrencyCode;
  /** Vietnamese; shown when a dictionary lacks the currency. */
  name: string;
  symbol: string;
  flag: string;
  /** The symbol stands before the number, without a space. */
  before: boolean;
  decimals: 0 | 2;
};

/** In the order of every currency picker. */
const CURRENCIES: Readonly<Record<CurrencyCode, Currency>> = {
  VND: { code: 'VND', name: 'Việt Nam Đồng', symbol: '₫', flag: '🇻🇳', before: false, decimals: 0 },
  USD: { code: 'USD', name: 'Đô la Mỹ', symbol: '$', flag: '🇺🇸', before: true, decimals: 2 },
  EUR: { code: 'EUR', name: 'Euro', symbol: '€', flag: '🇪🇺', before: true, decimals: 2 },
  JPY: { code: 'JPY', name: 'Yên Nhật', symbol: '¥', flag: '🇯🇵', before: true, decimals: 0 },
  GBP: { code: 'GBP', name: 'Bảng Anh', symbol: '£', flag: '🇬🇧', before: true, decimals: 2 },
  AUD: { code: 'AUD', name: 'Đô la Úc', symbol: 'A$', flag: '🇦🇺', before: true, decimals: 2 },
  CAD: { code: 'CAD', name: 'Đô la Canada', symbol: 'C$', flag: '🇨🇦', before: true, decimals: 2 },
  CNY: { code: 'CNY', name: 'Nhân dân tệ', symbol: '¥', flag: '🇨🇳', before: true, decimals: 2 },
  HKD: { code: 'HKD', name: 'Đô la Hồng Kông', symbol: 'HK$', flag: '🇭🇰', before: true, decimals: 2 },
  SGD: { code: 'SGD', name: 'Đô la Singapore', symbol: 'S$', flag: '🇸🇬', before: true, decimals: 2 },
  KRW: { code: 'KRW', name: 'Won Hàn Quốc', symbol: '₩', flag: '🇰🇷', before: true, decimals: 0 },
};

export const CURRENCY_LIST: readonly Currency[] = Object.values(CURRENCIES);

export function isCurrencyCode(code: string): code is CurrencyCode {
  return Object.hasOwn(CURRENCIES, code);
}

/** An unknown code reads as đồng. */
export function currencyMeta(code: string): Currency {
  return isCurrencyCode(code) ? CURRENCIES[code] : CURRENCIES.VND;
}

export function currencyName(t: Translate, code: string): string {
  const { code: known, name } = currencyMeta(code);
  return t(`currencyNames.${known}`, {}, name);
}

/** What a change of currency offers first. */
export function defaultTargetCurrency(code: string): CurrencyCode {
  return code === 'VND' ? 'USD' : 'VND';
}
