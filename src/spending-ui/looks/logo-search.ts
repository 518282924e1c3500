import { matchesSearch } from '@/core/search';
import { compareText } from '@/core/sorting';

import type { LogoGroup, LogoKey } from './service-logos';

export type LogoEntry = { key: LogoKey; label: string; group: LogoGroup; aliases: readonly string[] };
export type GroupLabel = (group: LogoGroup) => string;
/** `group` is empty for the one flat section of a search. */
export type LogoSection = { group: LogoGroup | ''; keys: readonly LogoKey[] };

function logoMatches(entry: LogoEntry, query: string, groupLabel: GroupLabel): boolean {
  const { label, key, aliases, group } = entry;
  return matchesSearch([label, key.replaceAll('_', ' '), ...aliases, groupLabel(group)], query);
}

type SectionOptions = { q: string; group: LogoGroup | null; groupLabel: GroupLabel };

export function logoSections(
  entries: readonly LogoEntry[],
  groups: readonly LogoGroup[],
  { q, group, groupLabel }: SectionOptions,
): LogoSection[] {
  const found = entries
    .filter((entry) => (!group || entry.group === group) && logoMatches(entry, q, groupLabel))
    .sort((a, b) => compareText(a.label, b.label, 'en', 'base'));
  const sections: LogoSection[] =
    q.trim() || group
      ? [{ group: '', keys: found.map((entry) => entry.key) }]
      : groups.map((each) => ({
          group: each,
          keys: found.filter((entry) => entry.group === each).map((entry) => entry.key),
        }));
  return sections.filter((section) => section.keys.length > 0);
}

/** The suggestion when it finds something; else nothing, so that the search opens on the whole list. */
export function initialLogoQuery(
  entries: readonly LogoEntry[],
  suggested: string,
  groupLabel: GroupLabel,
): string {
  const query = suggested.trim();
  return entries.some((entry) => logoMatches(entry, query, groupLabel)) ? query : '';
}
