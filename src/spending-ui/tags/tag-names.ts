import type { ColorKey } from '@/spending/look-tables';
import { colorForName, isHfColor } from '@/spending/looks';
import { nameKey } from '@/spending/name-key';
import type { Tag } from '@/spending/records';

export const TAG_NAME_MAX = 40;

// Two names are the same tag when they differ only in capitals, or in how a keyboard put an accent.

export function sameTag(a: string, b: string): boolean {
  return nameKey(a) === nameKey(b);
}

export function hasTag(names: readonly string[], name: string): boolean {
  return names.some((held) => sameTag(held, name));
}

/** Each tag once, as it is written first. */
export function uniqueTags(names: readonly string[]): string[] {
  const tags = new Map<string, string>();
  for (const name of names) if (!tags.has(nameKey(name))) tags.set(nameKey(name), name);
  return [...tags.values()];
}

/** As a person writes a tag in a sentence: "#Trip " is "Trip". */
export function withoutHash(typed: string): string {
  return typed
    .trim()
    .replace(/^[#＃]+/, '')
    .trim();
}

/** Entries carry names that may have no record. */
export function tagColor(name: string, tags: readonly Tag[]): ColorKey {
  const color = tags.find((tag) => sameTag(tag.name, name))?.color;
  return isHfColor(color) ? color : colorForName(name);
}

/** Chosen names after the person's tags changed: a renamed tag has its new name, a deleted one is gone. */
export function followedTags(
  names: readonly string[],
  before: readonly Tag[],
  now: readonly Tag[],
): readonly string[] {
  return uniqueTags(
    names.flatMap((name) => {
      const tag = before.find((held) => sameTag(held.name, name));
      return tag ? (now.find(({ id }) => id === tag.id)?.name ?? []) : name;
    }),
  );
}
