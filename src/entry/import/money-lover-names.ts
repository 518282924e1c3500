import { foldForSearch } from '@/core/search';

/** A name as it stands in a file, and as some exports write it: with "?" for every letter outside Latin-1, as in "S? ti?n". */
export const spellingsOf = (name: string) => [name, name.normalize('NFC').replace(/[^\0-\xff]/g, '?')];

/** How a file may write these names, folded. */
export function namesIn(...names: readonly string[]): ReadonlySet<string> {
  return new Set(names.flatMap(spellingsOf).map(foldForSearch));
}
