import { foldForSearch } from '@/core/search';

function withoutHashtags(text: string): string {
  return text
    .replace(/[#＃]\S*/g, '')
    .replace(/\s+/g, ' ')
    .trim();
}

/** What notes have in common that mean the same: "Cà phê  #work" and "ca phe" give "ca phe". */
export function noteKey(note: string | null | undefined): string {
  const folded = foldForSearch(note ?? '');
  return folded.includes('#') ? withoutHashtags(folded) : folded;
}

/** The note as lists show it. */
export function displayNote(note: string | null | undefined): string {
  return withoutHashtags(note ?? '');
}
