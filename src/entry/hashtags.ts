// Japanese and Chinese keyboards type a wide sign.
const hashtag = /(?<![\p{L}\p{Nd}_])[#＃]([\p{L}\p{Nd}_]+)/gu;

// Some keyboards type an accent as a mark of its own, which would end the tag.
const composed = (text: string) => text.normalize('NFC');

/** The tags of a text without their "#", each once, as it was written first. */
export function extractHashtags(text: string | null | undefined): string[] {
  if (!text || !/[#＃]/.test(text)) return [];
  const tags = new Map<string, string>();
  for (const [, tag = ''] of composed(text).matchAll(hashtag)) {
    const key = tag.toLowerCase();
    if (!tags.has(key)) tags.set(key, tag);
  }
  return [...tags.values()];
}

/** The tags that a text has and the previous one had not. */
export function newHashtags(text: string, previous?: string | null): string[] {
  const known = new Set(extractHashtags(previous).map((tag) => tag.toLowerCase()));
  return extractHashtags(text).filter((tag) => !known.has(tag.toLowerCase()));
}

export function withoutHashtags(text: string): string {
  return composed(text).replace(hashtag, ' ');
}
