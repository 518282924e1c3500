import type { Asset, Liability } from '@/core/records';
import { useText } from '@/i18n/text';

import { toldSince } from './value-rules';

/** Under the date of a new entry: what to do if the figure that was said since of what it moves contains it already. */
export function useToldHint() {
  const t = useText();
  return (date: string, ...moved: (Asset | Liability | null | undefined)[]): string | undefined => {
    const told = moved.filter((record) => record && toldSince(record, date));
    return told.map((record) => t('txn.toldSince', { name: record?.name ?? '' })).join(' ') || undefined;
  };
}
