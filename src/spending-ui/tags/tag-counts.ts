import type { Tag } from '@/spending/records';

/** How often the person used each tag, by its name in lower case. */
export type TagCounts = ReadonlyMap<string, number>;

/** Those used most first; null while that is not known. */
export function byUse(tags: readonly Tag[], counts: TagCounts | null): Tag[] {
  const used = ({ name }: Tag) => counts?.get(name.toLowerCase()) ?? 0;
  return [...tags].sort((a, b) => used(b) - used(a));
}
