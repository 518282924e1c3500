import { useApp } from './app-state';
import { type CurrencyCode, currencyMeta } from './currencies';
import { type NumberLocale, useNumberLocale } from './language';
import { formatCompact, formatCurrency } from './number-format';

/** About what breakfast costs. */
const BREAKFAST: Readonly<Record<CurrencyCode, number>> = {
  VND: 50_000,
  USD: 5,
  EUR: 4,
  JPY: 500,
  GBP: 4,
  AUD: 6,
  CAD: 6,
  CNY: 25,
  HKD: 40,
  SGD: 6,
  KRW: 5000,
};

/** As many breakfasts, written as people who pay in the currency write it: "50k", "$5". */
export function exampleAmount(breakfasts: number, currency: string, locale: NumberLocale): string {
  const { code } = currencyMeta(currency);
  const amount = BREAKFAST[code] * breakfasts;
  return code === 'VND' ? formatCompact(amount, locale) : formatCurrency(amount, code, locale);
}

/** Amounts for examples of what to type, in the household's currency. */
export function useExampleAmount(): (breakfasts: number) => string {
  const { baseCurrency } = useApp();
  const locale = useNumberLocale();
  return (breakfasts) => exampleAmount(breakfasts, baseCurrency, locale);
}
