// Some keyboards type an accent as a mark of its own, which would end the tag.
const composed = (text: string) => text.normalize('NFC');

const letter = String.raw`[\p{L}\p{Nd}_]`;

/** A tag ends with its word, unless the person has one of several words, like "gia đình". */
function hashtagAmong(known: readonly string[]): RegExp {
  const phrases = known
    .filter((name) => name.includes(' '))
    .sort((a, b) => b.length - a.length)
    .map((name) => composed(name).replace(/[\\^$.*+?()[\]{}|/]/g, String.raw`\$&`) + `(?!${letter})`);
  // Japanese and Chinese keyboards type a wide sign.
  return new RegExp(`(?<!${letter})[#＃](${[...phrases, `${letter}+`].join('|')})`, 'giu');
}

/** The tags of a text without their "#", each once, as it was written first. `known` are those that the person has. */
export function extractHashtags(text: string | null | undefined, known: readonly string[] = []): string[] {
  if (!text || !/[#＃]/.test(text)) return [];
  const tags = new Map<string, string>();
  for (const [, tag = ''] of composed(text).matchAll(hashtagAmong(known))) {
    const key = tag.toLowerCase();
    if (!tags.has(key)) tags.set(key, tag);
  }
  return [...tags.values()];
}

/** The tags that a text has and the previous one had not. */
export function newHashtags(text: string, previous?: string | null, known: readonly string[] = []): string[] {
  const former = new Set(extractHashtags(previous, known).map((tag) => tag.toLowerCase()));
  return extractHashtags(text, known).filter((tag) => !former.has(tag.toLowerCase()));
}

/** Lists take a hashtag in a note to end at its first space, so these tags of several words leave the note. */
export function withoutPhrases(note: string, tags: readonly string[]): string {
  if (!tags.some((tag) => tag.includes(' '))) return note;
  return composed(note)
    .replace(hashtagAmong(tags), (hashtag, tag: string) => (tag.includes(' ') ? '' : hashtag))
    .replace(/ {2,}/g, ' ');
}

export function withoutHashtags(text: string, known: readonly string[] = []): string {
  return composed(text).replace(hashtagAmong(known), ' ');
}
