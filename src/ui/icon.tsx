import type { ColorValue } from 'react-native';

import { Glyph } from './glyph';
import { iconPaths } from './icon-paths';

export type IconWeight = keyof typeof iconPaths;
/** The icons drawn in every weight of `W`; "light" has them all. */
export type IconName<W extends IconWeight = 'light'> = keyof (typeof iconPaths)[W] & string;

export type IconProps<W extends IconWeight = 'light'> = {
  name: IconName<W>;
  size?: number;
  color?: ColorValue;
  weight?: W;
};

/** One glyph of the icon set. It is decoration: the control or text around it carries the label. */
export function Icon<W extends IconWeight = 'light'>({
  name,
  size = 24,
  color = '#000',
  weight,
}: IconProps<W>) {
  const drawings: Readonly<Record<string, string>> = iconPaths[weight ?? 'light'];
  return <Glyph lines={drawings[name]} size={size} color={color} />;
}
