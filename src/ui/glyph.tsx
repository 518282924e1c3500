import type { ColorValue } from 'react-native';
import Svg, { Path } from 'react-native-svg';

export type GlyphProps = {
  /** Paths on a 256 grid; the ground is drawn at a fifth of the strength. */
  ground?: string;
  lines?: string;
  size: number;
  color: ColorValue;
};

export function Glyph({ ground, lines, size, color }: GlyphProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 256 256" aria-hidden>
      {ground ? <Path d={ground} fill={color} opacity={0.2} /> : null}
      <Path d={lines} fill={color} />
    </Svg>
  );
}
