import { rememberEach } from '@/core/remember';
import { foldForSearch, inHiragana } from '@/core/search';
import { type CategoryParents, topOf } from '@/spending/category-tree';
import type { Txn } from '@/spending/records';

/** What categories, wallets and the other members are called, by id. */
export type Names = Readonly<Record<'categories' | 'wallets' | 'people', ReadonlyMap<string, string>>> & {
  /** The names of categories that people pick themselves. */
  topics: readonly string[];
};

const ACCENTS = /[\u0300-\u036f]/g;

/** The text with a blank around each word or number, "T12" having both, and accents behind the letters: "hoá" is "hóa". */
const spelt = rememberEach((text) =>
  inHiragana(text.normalize('NFKD').toLowerCase())
    .replaceAll('đ', 'd\u0335')
    .replace(/[‘’]/g, "'")
    .replace(/\d+|[\u0300-\u036fa-z]+/g, (word) => {
      const accents = word.match(ACCENTS);
      return accents ? ` ${word.replace(ACCENTS, '')}${[...accents].sort().join('')} ` : ` ${word} `;
    }),
);

const plain = (text: string) => text.replace(ACCENTS, '');

type Stands = (text: string) => boolean;

/**
 * Whether a spelt text has the typed word. A short one has to begin a word there: "an" is in "bank", too, while "phone" means
 * an "iPhone" as well. One with accents is a whole word: "thuế" isn't "thuê", but may have been written "thue" in a hurry.
 */
function means(word: string): Stands {
  const typed = spelt(word).trimEnd();
  if (typed !== plain(typed)) {
    const ways = [`${typed} `, `${plain(typed)} `];
    return (text) => ways.some((way) => text.includes(way));
  }
  const part = word.length < 5 ? typed : typed.trimStart();
  return (text) => text.includes(part);
}

/** A Vietnamese keyboard adds them after all other accents. */
const TONES = /[\u0300\u0301\u0303\u0309\u0323]/;
/** Two of them that many people speak, and so write, alike. */
const ALIKE = /[\u0303\u0309]/;

/**
 * Whether a spelt text has the typed word inside another one. One with accents may still be on its way there: "điê" can become
 * "điện", but "thuế" never "thuê", nor "quà" "quần".
 */
function isPartOf(word: string): Stands {
  const typed = spelt(word).trim();
  const [, letters, accents] = /([a-z]+)([\u0300-\u036f]+)/.exec(typed) ?? [];
  if (!letters || !accents) return (text) => text.includes(typed);
  const more = TONES.test(accents) ? '' : '[\\u0300-\\u036f]*';
  const ending = Array.from(accents, (accent) => (ALIKE.test(accent) ? ALIKE.source : accent) + more).join(
    '',
  );
  const way = new RegExp(` ${letters}[a-z]*${more}${ending} `);
  return (text) => way.test(text);
}

// Entries stay the same objects through every refresh, so each is read once and typing stays quick.
const texts = new WeakMap<Txn, string>();

function textOf(txn: Txn): string {
  const known = texts.get(txn);
  if (known !== undefined) return known;
  const text = spelt([txn.note, txn.location, ...txn.tags].filter(Boolean).join(' '));
  texts.set(txn, text);
  return text;
}

/** Looks in an entry's note with place and tags, its category, the one above it, its wallets and who recorded it. */
function finder(
  stands: Stands,
  names: Names,
  parentOf: CategoryParents,
  isTopic: boolean,
): (txn: Txn) => boolean {
  // Thousands of entries share a few names.
  const named = (of: ReadonlyMap<string, string>) =>
    new Set<string | null>([...of.keys()].filter((id) => stands(spelt(of.get(id) ?? ''))));
  const [tops, wallets, people] = [named(names.categories), named(names.wallets), named(names.people)];
  const categories = new Set<string | null>(
    [...names.categories.keys()].filter((id) => tops.has(id) || tops.has(topOf(id, parentOf))),
  );
  const isNamed = (txn: Txn) =>
    wallets.has(txn.wallet_id) ||
    wallets.has(txn.to_wallet_id) ||
    (people.has(txn.owner_id) && !txn.inherited);
  return (txn) =>
    categories.has(txn.category_id) ||
    ((!isTopic || txn.kind === 'transfer') && isNamed(txn)) ||
    stands(textOf(txn));
}

/**
 * The entries in which the typed words stand together, as words. Where there are none, those that have each of them somewhere,
 * like "grab momo"; then those that have them inside other words; then those in which several fit but for their accents.
 *
 * A word that a category is called by means that: "điện" is electricity, not all that "Ví điện tử" paid. Only transfers are also
 * found by their wallets then: what went to "Tiết kiệm ACB" was saved.
 */
export function searchTxns(
  rows: readonly Txn[],
  query: string,
  names: Names,
  parentOf: CategoryParents,
): readonly Txn[] {
  const words = query.replaceAll('#', ' ').split(/\s+/).filter(Boolean);
  if (words.length === 0) return rows;
  const find = (wanted: readonly Stands[]) => {
    const all: Stands = (text) => wanted.every((stands) => stands(text));
    const isTopic = names.topics.some((topic) => all(spelt(topic)));
    const each = wanted.map((stands) => finder(stands, names, parentOf, isTopic));
    const apart = rows.filter((txn) => each.every((isIn) => isIn(txn)));
    const together = apart.filter(finder(all, names, parentOf, isTopic));
    return together.length > 0 ? together : apart;
  };
  // One word with other accents is mostly another word: "thuế" is no "thuê".
  const ways = [means, isPartOf, ...(words.length > 1 ? [(word: string) => means(foldForSearch(word))] : [])];
  for (const way of ways) {
    const found = find(words.map(way));
    if (found.length > 0) return found;
  }
  return [];
}
