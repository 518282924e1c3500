import { foldForSearch } from '@/core/search';

const SAYS_HOUSEHOLD = /^gia dinh( |$)|^(household|family)( |$)| (household|family)$/;

/** The household's name after the word for a household, unless it says that already. */
export function familyTitle(name: string, prefix: string): string {
  const title = name.trim();
  const says =
    SAYS_HOUSEHOLD.test(foldForSearch(title)) ||
    // Without its accent the word means something else.
    /^nhà( |$)/.test(title.normalize('NFC').toLowerCase()) ||
    title.startsWith('家庭') ||
    title.endsWith('家庭');
  return title === '' || says ? title : `${prefix} ${title}`;
}
