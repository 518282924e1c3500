import { useApp } from './app-state';
import { formatForeign, useNumberFormat } from './number-format';

/** Writes foreign amounts, which are hidden with the balances. */
export function useForeignMoney() {
  const { locale } = useNumberFormat();
  const { hideBalances, money } = useApp();
  return (amount: number, currency: string) =>
    hideBalances ? money(amount) : formatForeign(amount, currency, locale);
}
