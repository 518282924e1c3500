import { foldForSearch } from '@/core/search';
import type { Category, TxnKind } from '@/spending/records';

import { QUICK_KEY_PARENT, QUICK_KEYWORDS } from './sentence-words';

export type QuickCategory = Pick<Category, 'id' | 'kind' | 'default_key' | 'system_key'> & {
  /** As shown in the interface language. */
  label: string;
};

/** Where a phrase stands in a folded text as whole words, or −1. */
export function placeOf(text: string, phrase: string): number {
  const isLetter = (at: number) => /[a-z\d]/.test(text.charAt(at));
  for (let at = text.indexOf(phrase); at >= 0; at = text.indexOf(phrase, at + 1))
    if (!isLetter(at - 1) && !isLetter(at + phrase.length)) return at;
  return -1;
}

const keyOf = (category: QuickCategory) => category.default_key ?? category.system_key ?? '';

/** The category that the longest phrase of a folded sentence speaks for; the first of equals. */
export function categoryIn(
  sentence: string,
  kind: TxnKind,
  categories: readonly QuickCategory[],
): string | null {
  const candidates = categories.filter((category) => category.kind === kind);
  const present = new Set(candidates.map(keyOf));
  const scores = new Map<string, number>();
  const score = (key: string, points: number) => void scores.set(key, Math.max(scores.get(key) ?? 0, points));
  for (const [key, phrases] of Object.entries(QUICK_KEYWORDS)) {
    const said = phrases.filter((phrase) => placeOf(sentence, phrase) >= 0);
    if (said.length === 0) continue;
    const points = Math.max(...said.map((phrase) => phrase.length));
    score(key, points);
    const parent = QUICK_KEY_PARENT[key];
    if (parent && !present.has(key)) score(parent, points - 0.25);
  }

  let best: { id: string | null; points: number } = { id: null, points: 0 };
  for (const category of candidates) {
    const label = foldForSearch(category.label);
    const named = label.length > 1 && placeOf(sentence, label) >= 0 ? label.length + 0.5 : 0;
    const points = Math.max(named, scores.get(keyOf(category)) ?? 0);
    if (points > best.points) best = { id: category.id, points };
  }
  return best.id;
}
