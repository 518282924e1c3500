import { initialLogoQuery, logoSections } from './logo-search';
import { HF_LOGO_GROUPS, HF_LOGO_KEYS, HF_LOGOS, type LogoGroup } from './service-logos';

const entries = HF_LOGO_KEYS.map((key) => ({ key, ...HF_LOGOS[key] }));
const groupLabel = (group: LogoGroup) => (group === 'finance' ? 'Payment cards' : group);
const sections = (q: string, group: LogoGroup | null = null) =>
  logoSections(entries, HF_LOGO_GROUPS, { q, group, groupLabel });

test('without a search the marks stand in their groups, by name', () => {
  const grouped = sections('  ');
  expect(grouped.map(({ group }) => group)).toEqual(HF_LOGO_GROUPS);
  expect(grouped.flatMap(({ keys }) => keys)).toHaveLength(102);
  expect(grouped.find(({ group }) => group === 'finance')?.keys).toEqual(
    'american_express discover jcb mastercard union_pay visa wise'.split(' '),
  );
  expect(grouped.find(({ group }) => group === 'ai')?.keys.at(-1)).toBe('x_ai');
  expect(sections('', 'security')).toEqual([{ group: '', keys: ['1password', 'bitwarden', 'tailscale'] }]);
});

test.each([
  ['youtube premium', 'youtube'],
  ['netflix premium', ''],
  ['Nhạc', 'apple_music soundcloud spotify suno tidal'],
  ['huggingface', 'huggingface'],
  ['twitter', 'x'],
  ['card', 'american_express discover jcb mastercard union_pay visa wise'],
])('"%s" finds %s', (query, keys) => {
  expect(sections(query).flatMap((section) => section.keys)).toEqual(keys.split(' ').filter(Boolean));
});

test('the search opens on the suggestion only when that finds something', () => {
  const suggestions = [' Spotify ', 'Spotify Family', ' '];
  expect(suggestions.map((name) => initialLogoQuery(entries, name, groupLabel))).toEqual(['Spotify', '', '']);
});
