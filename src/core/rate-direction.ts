import { type CurrencyCode, isCurrencyCode } from './currencies';

/** Roughly what one unit is worth in US dollars; only to choose the direction asked for first. */
const APPROX_USD_PER_UNIT: Readonly<Record<CurrencyCode, number>> = {
  VND: 0.00004,
  USD: 1,
  EUR: 1.08,
  JPY: 0.0067,
  GBP: 1.27,
  AUD: 0.66,
  CAD: 0.73,
  CNY: 0.14,
  HKD: 0.128,
  SGD: 0.74,
  KRW: 0.00073,
};

/** "newUnit": 1 new = ? old. "oldUnit": 1 old = ? new. */
export type RateDir = 'newUnit' | 'oldUnit';

/** Asks for the dearer unit's worth, so that the typed number is 1 or more. */
export function defaultRateDir(newCode: string, oldCode: string): RateDir {
  if (!isCurrencyCode(newCode) || !isCurrencyCode(oldCode)) return 'oldUnit';
  return APPROX_USD_PER_UNIT[newCode] >= APPROX_USD_PER_UNIT[oldCode] ? 'newUnit' : 'oldUnit';
}

/** The server takes units of the old currency for one unit of the new one. */
export function rpcRateOf(typed: number, direction: RateDir): number {
  if (!Number.isFinite(typed) || typed <= 0) return 0;
  return direction === 'newUnit' ? typed : 1 / typed;
}

/** The number to show for a server rate in a direction: the same step leads back. */
export const typedOf = rpcRateOf;

/** Turns a pair round so that it reads "1 unit = 1 or more per". */
export function familiarPair(
  value: number,
  unit: string,
  per: string,
): { value: number; unit: string; per: string } {
  return value >= 1 || value <= 0 ? { value, unit, per } : { value: 1 / value, unit: per, per: unit };
}

export function convertedPreview(totals: { assets: number; debts: number }, serverRate: number) {
  if (!(serverRate > 0)) return null;
  const assets = totals.assets / serverRate;
  const debts = totals.debts / serverRate;
  return { assets, debts, net: assets - debts };
}
