import { foldForSearch } from '@/core/search';
import type { TxnKind, Wallet } from '@/spending/records';

import { extractHashtags, withoutHashtags } from './hashtags';
import { type Found, parseAmount } from './sentence-amount';
import { categoryIn, placeOf, type QuickCategory } from './sentence-category';
import { parseDate } from './sentence-date';
import { QUICK_CONNECTORS, QUICK_INCOME_WORDS, QUICK_TRANSFER_WORDS } from './sentence-words';

export type QuickCandidates = {
  wallets: readonly Pick<Wallet, 'id' | 'name'>[];
  categories: readonly QuickCategory[];
};

/** What a sentence like "Cà phê 45k bằng MoMo hôm qua #bạnbè" says; null is what it leaves open. */
export type QuickEntryParse = {
  kind: TxnKind;
  amount: number | null;
  date: string | null;
  walletId: string | null;
  /** Of a transfer. */
  toWalletId: string | null;
  categoryId: string | null;
  tags: string[];
  /** The words that said nothing else. */
  note: string;
};

/** Hears phrases in a text as it was typed, with all their accents or none. */
function listenFor(phrases: readonly string[]): (typed: string) => boolean {
  const forms = phrases.flatMap((phrase) => [phrase, foldForSearch(phrase)]).join('|');
  const whole = new RegExp(String.raw`(?<![\p{L}\p{Nd}])(?:${forms})(?![\p{L}\p{Nd}])`, 'iu');
  return (typed) => whole.test(typed);
}

const saysTransfer = listenFor(QUICK_TRANSFER_WORDS);
const saysIncome = listenFor(QUICK_INCOME_WORDS);
const connectors = new Set<string>(QUICK_CONNECTORS.flatMap((word) => [word, foldForSearch(word)]));

type Word = { typed: string; folded: string; at: number; used: boolean };

/** Japanese and Chinese keyboards type "１２００" as well as "1200". */
const halfWidth = (text: string) =>
  text.replace(/[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0)).replace(/￥/g, '¥');

function wordsOf(text: string): Word[] {
  let at = 0;
  return withoutHashtags(text)
    .split(/\s+/)
    .filter(Boolean)
    .map((typed) => {
      const word = { typed, folded: foldForSearch(halfWidth(typed)), at, used: false };
      at += word.folded.length + 1;
      return word;
    });
}

/** The sentence with what was found blotted out, everything else in its place. */
function blot(sentence: string, finds: readonly Found[]): string {
  return finds.reduce(
    (text, { at, match }) => text.slice(0, at) + '|'.repeat(match.length) + text.slice(at + match.length),
    sentence,
  );
}

/** The wallets in the order in which they are named. "MoMo savings" does not name a wallet "MoMo" too. */
function walletsIn(sentence: string, wallets: QuickCandidates['wallets']): (Found & { id: string })[] {
  const found: (Found & { id: string })[] = [];
  for (const { id, name } of [...wallets].sort((a, b) => b.name.length - a.name.length)) {
    const match = foldForSearch(name);
    const at = match ? placeOf(blot(sentence, found), match) : -1;
    if (at >= 0) found.push({ id, match, at });
  }
  return found.sort((a, b) => a.at - b.at);
}

/** "Thu từ" is money received, "thứ tư" a Wednesday; folded they are the same. */
function receipts(words: readonly Word[]): Found[] {
  return words
    .filter(({ typed }, index) => {
      const next = words[index + 1];
      return typed.toLowerCase() === 'thu' && next && next.typed.toLowerCase() !== next.folded;
    })
    .map(({ folded, at }) => ({ match: folded, at }));
}

/** Marks the words of a find, but none that only ends in it, as "phở50k" does. */
function markUsed(words: readonly Word[], sentence: string, { at, match }: Found) {
  for (const word of words)
    if (word.at < at + match.length && word.at + word.folded.length > at)
      word.used ||= !/[\p{L}\p{Nd}]/u.test(sentence.slice(word.at, at));
}

function noteOf(words: readonly Word[]): string {
  return words
    .filter(({ used }) => !used)
    .map(({ typed }) => typed)
    .join(' ')
    .replace(/ +(?=[,.!?])/g, '')
    .replace(/^[\s,.;:-]+|(?<![\s,.;:-])[\s,.;:-]+$/g, '');
}

export function parseQuickEntry(
  text: string,
  today: string,
  { wallets, categories }: QuickCandidates,
): QuickEntryParse {
  const words = wordsOf(text);
  const sentence = words.map(({ folded }) => folded).join(' ');

  const named = walletsIn(sentence, wallets);
  // The digits of "Visa 1234" are no amount, those of a date only when there are no others.
  const rest = blot(
    sentence,
    named.filter(({ match }) => /\d/.test(match)),
  );
  const first = parseAmount(rest);
  const scaled = first?.scaled ? [first] : [];
  const date = parseDate(blot(sentence, [...named, ...scaled, ...receipts(words)]), today);
  const amount = first?.scaled || !date ? first : (parseAmount(blot(rest, [date])) ?? first);

  for (const found of [date, ...named]) if (found) markUsed(words, sentence, found);
  // The amount comes after this: nothing leads to it, and "an sang 50k" is a breakfast.
  for (const [index, word] of words.entries())
    if (words[index + 1]?.used) word.used ||= connectors.has(word.typed.toLowerCase());
  if (amount) markUsed(words, sentence, amount);

  const [from, to] = named;
  const typed = words.map((word) => word.typed).join(' ');
  const moves = to !== undefined && saysTransfer(typed);
  const kind = moves ? 'transfer' : saysIncome(typed) ? 'income' : 'expense';
  return {
    kind,
    amount: amount?.amount ?? null,
    date: date?.date ?? null,
    walletId: from?.id ?? null,
    toWalletId: moves ? to.id : null,
    categoryId: kind === 'transfer' ? null : categoryIn(sentence, kind, categories),
    tags: extractHashtags(text),
    note: noteOf(words),
  };
}
