import { exact } from './exact';

/** Percentages that add up to exactly 100 at the given decimals; what counts as nothing gets 0. */
export function roundedShares(values: readonly number[], decimals = 0): number[] {
  const parts = values.map((value) => (Number.isFinite(value) && value > 0 ? value : 0));
  const total = parts.reduce((sum, part) => sum + part, 0);
  if (total === 0) return parts;
  const scale = 10 ** decimals;
  const raw = parts.map((part) => (part / total) * 100 * scale);
  const shares = raw.map(Math.floor);
  const missing = 100 * scale - shares.reduce((sum, share) => sum + share, 0);
  const remainder = (index: number) => (raw[index] ?? 0) - (shares[index] ?? 0);
  const byRemainder = raw.map((_, index) => index).sort((a, b) => remainder(b) - remainder(a));
  const raised = new Set(byRemainder.slice(0, missing));
  return shares.map((share, index) => (share + (raised.has(index) ? 1 : 0)) / scale);
}

/** In whole percent, rounded down: 100 is only what is complete. */
export function wholePercentOf(share: number): number {
  return share >= 1 ? 100 : Math.min(99, Math.floor(exact(share * 100)));
}
