import type { ImageRequireSource } from 'react-native';

import { Picture } from '@/ui/picture';

const flags: Readonly<Record<string, ImageRequireSource>> = {
  '🇦🇺': require('@/pictures/flags/au.webp'),
  '🇨🇦': require('@/pictures/flags/ca.webp'),
  '🇨🇳': require('@/pictures/flags/cn.webp'),
  '🇪🇺': require('@/pictures/flags/eu.webp'),
  '🇬🇧': require('@/pictures/flags/gb.webp'),
  '🇭🇰': require('@/pictures/flags/hk.webp'),
  '🇯🇵': require('@/pictures/flags/jp.webp'),
  '🇰🇷': require('@/pictures/flags/kr.webp'),
  '🇸🇬': require('@/pictures/flags/sg.webp'),
  '🇺🇸': require('@/pictures/flags/us.webp'),
  '🇻🇳': require('@/pictures/flags/vn.webp'),
};

/** Draws a flag that is kept as a character, which browsers on Windows do not have. */
export function Flag({ flag, size }: { flag: string; size: number }) {
  return <Picture source={flags[flag]} style={{ width: size, height: size }} />;
}
