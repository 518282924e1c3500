import { foldForSearch, spokenName } from '@/core/search';

const SAYS_HOUSEHOLD = /^gia dinh( |$)|^(household|family)( |$)| (household|family)$/;

/** The household's name after the word for a household, unless it says that already. */
export function familyTitle(name: string, prefix: string): string {
  const title = name.trim();
  const said = spokenName(title);
  const says =
    SAYS_HOUSEHOLD.test(foldForSearch(said)) ||
    // Without its accent the word means something else.
    /^nhà( |$)/.test(said.normalize('NFC').toLowerCase()) ||
    said.startsWith('家庭') ||
    said.endsWith('家庭');
  return title === '' || says ? title : `${prefix} ${title}`;
}
