import { useApp, useMoneyDecimals } from '@/core/app-state';

export type Direction = -1 | 0 | 1;

/** Less than half of the currency's smallest unit is no change. */
export function directionOf(change: number, decimals: number): Direction {
  const shown = Number(change.toFixed(decimals));
  return shown === 0 ? 0 : shown > 0 ? 1 : -1;
}

const MARKS = { 1: '▲ +', 0: '', '-1': '▼ −' } as const;

/** A change of money with its arrow and sign; hidden balances show neither, nor which way it went. */
export function useMoneyChange(): (change: number) => { label: string; direction: Direction } {
  const { money, hideBalances } = useApp();
  const decimals = useMoneyDecimals();
  return (change) => {
    const direction = hideBalances ? 0 : directionOf(change, decimals);
    return { label: MARKS[direction] + money(Math.abs(change)), direction };
  };
}
