import { useApp } from '@/core/app-state';

export type Direction = -1 | 0 | 1;

/** Less than half a unit is no change. */
export function directionOf(change: number): Direction {
  const whole = Math.round(change);
  return whole === 0 ? 0 : whole > 0 ? 1 : -1;
}

const MARKS = { 1: '▲ +', 0: '', '-1': '▼ −' } as const;

/** A change of money with its arrow and sign; hidden balances show neither, nor which way it went. */
export function useMoneyChange(): (change: number) => { label: string; direction: Direction } {
  const { money, hideBalances } = useApp();
  return (change) => {
    const direction = hideBalances ? 0 : directionOf(change);
    return { label: MARKS[direction] + money(Math.abs(change)), direction };
  };
}
