import type { ColorKey } from '@/spending/look-tables';
import { colorForName, isHfColor } from '@/spending/looks';
import type { Tag } from '@/spending/records';

// Two names are the same tag when they differ only in capitals.

export function sameTag(a: string, b: string): boolean {
  return a.toLowerCase() === b.toLowerCase();
}

export function hasTag(names: readonly string[], name: string): boolean {
  return names.some((held) => sameTag(held, name));
}

/** Each tag once, as it is written first. */
export function uniqueTags(names: readonly string[]): string[] {
  const tags = new Map<string, string>();
  for (const name of names) if (!tags.has(name.toLowerCase())) tags.set(name.toLowerCase(), name);
  return [...tags.values()];
}

/** Entries carry names that may have no record. */
export function tagColor(name: string, tags: readonly Tag[]): ColorKey {
  const color = tags.find((tag) => sameTag(tag.name, name))?.color;
  return isHfColor(color) ? color : colorForName(name);
}
