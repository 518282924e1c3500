import type { ColorValue } from 'react-native';

import { Glyph } from './glyph';
import { tabIconPaths } from './tab-icon-paths';

export type TabIconName = keyof typeof tabIconPaths;

type TabIconProps = { name: TabIconName; size: number; color: ColorValue; filled: boolean };

/** The icon of a tab: filled while the tab is open, in two tones otherwise. */
export function TabIcon({ name, size, color, filled }: TabIconProps) {
  const { fill, ground, lines } = tabIconPaths[name];
  return filled ? (
    <Glyph lines={fill} size={size} color={color} />
  ) : (
    <Glyph ground={ground} lines={lines} size={size} color={color} />
  );
}
