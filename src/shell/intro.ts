import { deviceKeys } from '@/core/storage';
import type { TextKey } from '@/i18n/text';
import type { INTRO_IMAGES } from '@/ui/illustrations';

type IntroPage = { key: keyof typeof INTRO_IMAGES; slogan: TextKey };

/** The last page has the ways into the app. */
const pages: readonly IntroPage[] = [
  { key: 'p1', slogan: 'intro.slogan1' },
  { key: 'p2', slogan: 'intro.slogan2' },
  { key: 'p3', slogan: 'intro.slogan3' },
  { key: 'auth', slogan: 'intro.sloganAuth' },
];

export function introPages(seen: boolean): readonly IntroPage[] {
  return seen ? pages.slice(-1) : pages;
}

export function hasSeenIntro(): Promise<boolean> {
  return deviceKeys.introSeen.read();
}

export async function markIntroSeen(): Promise<void> {
  await deviceKeys.introSeen.write(true).catch(() => {});
}
