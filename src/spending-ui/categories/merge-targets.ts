import { isCardSystemKey } from '@/spending/cards';
import type { Category } from '@/spending/records';

/** Their entries say what a wallet held, and balances are kept by them: what was only spent must not become one. */
const ADJUSTMENT_KEYS: readonly (string | null)[] = ['adjust_in', 'adjust_out'];

/** The categories that can take over the entries of another. */
export function mergeTargets(categories: readonly Category[], source: Category): Category[] {
  return categories.filter(
    ({ id, kind, hidden, system_key: key }) =>
      kind === source.kind &&
      id !== source.id &&
      !hidden &&
      !isCardSystemKey(key) &&
      !ADJUSTMENT_KEYS.includes(key),
  );
}
