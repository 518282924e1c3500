import { nameKey } from '@/spending/name-key';
import type { Tag } from '@/spending/records';

/** How often the person used each tag, by the key of its name. */
export type TagCounts = ReadonlyMap<string, number>;

export const usesOf = ({ name }: Tag, counts: TagCounts): number => counts.get(nameKey(name)) ?? 0;

/** Those used most first; null while that is not known. */
export function byUse(tags: readonly Tag[], counts: TagCounts | null): Tag[] {
  return counts ? [...tags].sort((a, b) => usesOf(b, counts) - usesOf(a, counts)) : [...tags];
}
