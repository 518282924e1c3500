import { foldForSearch } from '@/core/search';

/**
 * A name as it stands in a file, and as some exports and spreadsheets write it: with "?" for every letter that Latin-1, or the
 * Vietnamese code of Windows, has no single sign for, as in "S? ti?n".
 */
export function spellingsOf(name: string): string[] {
  const composed = name.normalize('NFC');
  return [name, composed.replace(/[^\0-\xff]/g, '?'), composed.replace(/[^\0-\xffĂăĐđƠơƯư]/g, '?')];
}

/** How a file may write these names, folded. */
export function namesIn(...names: readonly string[]): ReadonlySet<string> {
  return new Set(names.flatMap(spellingsOf).map(foldForSearch));
}
