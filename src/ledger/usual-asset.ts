import type { Asset } from '@/core/records';

/** Where money comes from and goes to when nobody says: what is at hand, never the family's home. */
export function usualAsset(choices: readonly Asset[]): Asset | undefined {
  const first = (wanted: Asset['category']) => choices.find(({ category }) => category === wanted);
  return first('Cash') ?? first('Savings');
}
