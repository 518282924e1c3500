import { rememberEach } from '@/core/remember';
import { foldForSearch, spokenName } from '@/core/search';
import { nameKey } from '@/spending/name-key';

// Some keyboards type an accent as a mark of its own, which would end the tag.
const composed = (text: string) => text.normalize('NFC');

const letter = String.raw`[\p{L}\p{Nd}_]`;

/** Looked for first: what tags a person may mean is costly to tell, and each keystroke asks. */
const hasSign = (text: string) => /[#＃]/.test(text);

/** A pattern for what people type when they mean a tag: "đà lạt", "da lat" and "dalat" for "Đà Lạt", but no "ăn" for "An". */
const typedFor = rememberEach((name) =>
  Array.from(composed(name), (sign) => {
    const plain = foldForSearch(sign);
    const signs = plain.length === 1 ? sign + plain : sign;
    return plain === '' ? ' ?' : `[${signs.replace(/[\\\]^-]/g, String.raw`\$&`)}]`;
  }).join(''),
);

/** A picture in the name of a tag is seldom typed. */
const namesOf = (tag: string) => [tag, spokenName(tag)];

/** A tag ends with its word, unless the person has one of several words, like "gia đình". */
function hashtagAmong(known: readonly string[]): RegExp {
  const phrases = known
    .flatMap(namesOf)
    .sort((a, b) => b.length - a.length)
    .map((name) => `${typedFor(name)}(?!${letter})`);
  // Japanese and Chinese keyboards type a wide sign.
  return new RegExp(`(?<!${letter})[#＃](${[...phrases, `${letter}+`].join('|')})`, 'giu');
}

/** The person's tag that is meant, or a new one. */
function tagOf(typed: string, known: readonly string[]): string {
  const isMeant = (name: string) => new RegExp(`^${typedFor(name)}$`, 'iu').test(typed);
  return (
    known.find((tag) => nameKey(tag) === nameKey(typed)) ??
    known.find((tag) => namesOf(tag).some(isMeant)) ??
    typed
  );
}

/** The tags of a text without their "#", each once, as it was written first. `known` are those that the person has. */
export function extractHashtags(text: string | null | undefined, known: readonly string[] = []): string[] {
  if (!text || !hasSign(text)) return [];
  const tags = new Map<string, string>();
  for (const [, typed = ''] of composed(text).matchAll(hashtagAmong(known))) {
    const tag = tagOf(typed, known);
    if (!tags.has(nameKey(tag))) tags.set(nameKey(tag), tag);
  }
  return [...tags.values()];
}

/** The tags that a text has and the previous one had not. */
export function newHashtags(text: string, previous?: string | null, known: readonly string[] = []): string[] {
  const former = new Set(extractHashtags(previous, known).map(nameKey));
  return extractHashtags(text, known).filter((tag) => !former.has(nameKey(tag)));
}

/** Lists take a hashtag in a note to end at its first space, so these tags of several words leave the note. */
export function withoutPhrases(note: string, tags: readonly string[]): string {
  if (!tags.some((tag) => tag.includes(' '))) return note;
  return composed(note)
    .replace(hashtagAmong(tags), (hashtag, typed: string) => (typed.includes(' ') ? '' : hashtag))
    .replace(/ {2,}/g, ' ');
}

export function withoutHashtags(text: string, known: readonly string[] = []): string {
  return hasSign(text) ? composed(text).replace(hashtagAmong(known), ' ') : composed(text);
}
