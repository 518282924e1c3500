import { foldForSearch } from '@/core/search';
import { type CategoryParents, topOf } from '@/spending/category-tree';
import type { Txn } from '@/spending/records';

/** What categories and wallets are called, by id. */
export type Names = { categories: ReadonlyMap<string, string>; wallets: ReadonlyMap<string, string> };

const ACCENTS = /[\u0300-\u036f]/g;

/** The text with a blank around each word or number, "T12" having both, and accents behind the letters: "hoá" is "hóa". */
function spelt(text: string): string {
  return text
    .normalize('NFKD')
    .toLowerCase()
    .replaceAll('đ', 'd\u0335')
    .replace(/\d+|[\u0300-\u036fa-z]+/g, (word) => {
      const accents = word.match(ACCENTS);
      return accents ? ` ${word.replace(ACCENTS, '')}${[...accents].sort().join('')} ` : ` ${word} `;
    });
}

/**
 * Whether a spelt text has the typed word. A short one has to begin a word there: "an" is in "bank", too, while "phone" means
 * an "iPhone" as well. One with accents is a whole word: "thuế" isn't "thuê", but may have been written "thue" in a hurry.
 */
function means(word: string): (text: string) => boolean {
  const typed = spelt(word).trimEnd();
  const plain = typed.replace(ACCENTS, '');
  if (typed !== plain) return (text) => text.includes(`${typed} `) || text.includes(`${plain} `);
  const part = typed.trimStart();
  return (text) => text.includes(word.length < 5 ? typed : part);
}

/** Reads what can be searched of an entry in one form: note with place and tags, category, the one above it, wallets. */
function fieldsIn(form: (text: string) => string) {
  // Entries stay the same objects through every refresh, so each is read once and typing stays quick.
  const texts = new WeakMap<Txn, string>();
  function textOf(txn: Txn): string {
    const known = texts.get(txn);
    if (known !== undefined) return known;
    const text = form([txn.note, txn.location, ...txn.tags].filter(Boolean).join(' '));
    texts.set(txn, text);
    return text;
  }
  return (names: Names, parentOf: CategoryParents) => {
    const formed = (of: ReadonlyMap<string, string>): ReadonlyMap<string | null, string> =>
      new Map([...of].map(([id, name]) => [id, form(name)]));
    const [categories, wallets] = [formed(names.categories), formed(names.wallets)];
    return (txn: Txn) => [
      textOf(txn),
      categories.get(txn.category_id) ?? '',
      categories.get(txn.category_id && topOf(txn.category_id, parentOf)) ?? '',
      wallets.get(txn.wallet_id) ?? '',
      wallets.get(txn.to_wallet_id) ?? '',
    ];
  };
}

const speltFields = fieldsIn(spelt);
const foldedFields = fieldsIn(foldForSearch);

/**
 * The entries in which the typed words stand together, as words. Where there are none, those that have each of them somewhere,
 * like "grab momo", or else also inside other words: syllables are short, and "ăn uống" is in "Lương" from "Vietcombank", too.
 */
export function searchTxns(
  rows: readonly Txn[],
  query: string,
  names: Names,
  parentOf: CategoryParents,
): readonly Txn[] {
  const words = query.replaceAll('#', ' ').split(/\s+/).filter(Boolean);
  if (words.length === 0) return rows;
  const meant = words.map(means);
  const speltOf = speltFields(names, parentOf);
  const apart = rows.filter((txn) => {
    const fields = speltOf(txn);
    return meant.every((stands) => fields.some(stands));
  });
  const together = apart.filter((txn) =>
    speltOf(txn).some((field) => meant.every((stands) => stands(field))),
  );
  if (together.length > 0) return together;
  if (apart.length > 0) return apart;

  const parts = words.map(foldForSearch);
  const foldedOf = foldedFields(names, parentOf);
  return rows.filter((txn) => {
    const fields = foldedOf(txn);
    return parts.every((part) => fields.some((field) => field.includes(part)));
  });
}
