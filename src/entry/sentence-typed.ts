import { rememberEach } from '@/core/remember';
import { foldForSearch } from '@/core/search';

import { heardIn, type Hearing, type Vocabulary } from './sentence-hearing';

// A sentence as it was typed, word by word, and what has been found in it.

/** Where something stands in the folded sentence. */
export type Found = { match: string; at: number };

export type Word = {
  typed: string;
  folded: string;
  at: number;
  used: boolean;
  /** No space stands before it. */
  glued: boolean;
};

/** Japanese and Chinese keyboards type "１２００" as well as "1200". */
const halfWidth = (text: string) =>
  text.replace(/[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0)).replace(/￥/g, '¥');

/**
 * Without their accents "đô" is also "đổ" and "đồ", and "thứ 6 tới" a Friday evening. The South says "vô" for "vào"; "vo"
 * may be a wife.
 */
export const plainWord = rememberEach((typed) =>
  halfWidth(typed).replace(/^đô$/i, 'dollar').replace(/^tới$/i, 'next').replace(/^vô$/i, 'vào'),
);

export const eastern = String.raw`[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}ー]`;
/** "昼ごはん1200円現金" is written without spaces. */
const seams = new RegExp(
  String.raw`(?<=${eastern})(?=[\p{Nd}¥￥$])|(?<=\p{Nd}|[円元원蚊]|块钱?)(?=${eastern})`,
  'u',
);

export function wordsOf(text: string): Word[] {
  let at = 0;
  return text
    .split(/\s+/)
    .filter(Boolean)
    .flatMap((token) => token.split(seams).map((typed, piece) => ({ typed, glued: piece > 0 })))
    .map(({ typed, glued }, index) => {
      if (index > 0 && !glued) at += 1;
      const word = { typed, folded: foldForSearch(plainWord(typed)), at, used: false, glued };
      at += word.folded.length;
      return word;
    });
}

/** Single words, typed with their accents or without any. */
export const wordSet = (words: readonly string[]) =>
  new Set(words.flatMap((word) => [word, foldForSearch(word)]));

/** The sentence again, with something in the place of each word. */
const joined = (words: readonly Word[], textOf: (word: Word) => string) =>
  words
    .map((word) => (word.glued ? '' : ' ') + textOf(word))
    .join('')
    .slice(1);

/** Each vocabulary is asked for again and again while a sentence is read. */
export function hearingOf(words: readonly Word[]): Hearing {
  const heard = new Map<Vocabulary, string>();
  return (vocabulary) => {
    const sentence =
      heard.get(vocabulary) ?? joined(words, ({ typed }) => heardIn(plainWord(typed), vocabulary));
    heard.set(vocabulary, sentence);
    return sentence;
  };
}

/** The sentence with what was found blotted out, everything else in its place. */
export function blot(sentence: string, finds: readonly Found[]): string {
  return finds.reduce(
    (text, { at, match }) => text.slice(0, at) + '|'.repeat(match.length) + text.slice(at + match.length),
    sentence,
  );
}

/** The same for whatever is listened for. */
export const without =
  (hear: Hearing, finds: readonly Found[]): Hearing =>
  (vocabulary) =>
    blot(hear(vocabulary), finds);

/** Where such words stand. */
export function placesOf(
  words: readonly Word[],
  isMeant: (word: Word, former?: Word, next?: Word) => boolean,
): Found[] {
  return words
    .filter((word, index) => isMeant(word, words[index - 1], words[index + 1]))
    .map(({ folded, at }) => ({ match: folded, at }));
}

/** Marks the words of what was found, but none that only ends in it, as "phở50k" does. */
export function markUsed(words: readonly Word[], finds: readonly Found[]) {
  const sentence = joined(words, ({ folded }) => folded);
  for (const { at, match } of finds)
    for (const word of words)
      if (word.at < at + match.length && word.at + word.folded.length > at)
        word.used ||= !/[\p{L}\p{Nd}]/u.test(sentence.slice(word.at, at));
}

/** The words that said nothing else. */
export function noteOf(words: readonly Word[]): string {
  const left = words.map((word, index) => ({ ...word, glued: word.glued && !words[index - 1]?.used }));
  const note = joined(
    left.filter(({ used }) => !used),
    ({ typed }) => typed,
  )
    .replace(/ +(?=[,.!?])/g, '')
    .replace(/^[\s,.;:-]+|(?<![\s,.;:-])[\s,.;:-]+$/g, '');
  // "£10 on lunch"
  return words[0]?.used ? note.replace(/^(?:on|for) /i, '') : note;
}

/** "Mới Nam trả tiền cơm" and "I just paid my Visa" tell no more than "Nam trả tiền cơm" and "paid my Visa". */
export const withoutOpening = (said: string) =>
  said.replace(/^(?:(?:nay|mới|moi|vừa|vua|đã|da|(?:i|we)(?:['’]ve)?(?: just)?|just(?= paid)) )+/i, '');
