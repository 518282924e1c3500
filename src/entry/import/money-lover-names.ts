import { foldForSearch } from '@/core/search';

/** How a file may write these names, folded: some exports have "?" for every letter outside Latin-1, as in "S? ti?n". */
export function namesIn(...names: readonly string[]): ReadonlySet<string> {
  return new Set(names.flatMap((name) => [name, name.replace(/[^\0-\xff]/g, '?')].map(foldForSearch)));
}
