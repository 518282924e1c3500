import { useApp } from '@/core/app-state';
import { useHf } from '@/spending/hf-provider';

/** Writes amounts of the person's own ledger; until it is converted, that is in its former currency. */
export function useLedgerMoney(): (amount: number) => string {
  const { money } = useApp();
  const { currencyPending } = useHf();
  return (amount) => money(amount, currencyPending?.from);
}
