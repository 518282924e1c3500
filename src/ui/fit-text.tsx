import { StyleSheet, Text, type StyleProp, type TextStyle } from 'react-native';

import { leastScale } from '@/ui/fit-scale';
import { sizeToFit } from '@/ui/fit-size';
import { useFontScale } from '@/ui/large-text';
import { font } from '@/ui/theme';

export type FitTextProps = {
  style?: StyleProp<TextStyle>;
  minimumFontScale?: number;
  /** How far the system's font size may enlarge the text; for figures that are large already. */
  maxFontSizeMultiplier?: number;
  children: string;
};

/** One line that shrinks to its room, then ends in an ellipsis. */
export function FitText({ style, minimumFontScale, maxFontSizeMultiplier, children }: FitTextProps) {
  const size = StyleSheet.flatten(style)?.fontSize ?? font.small;
  const enlargement = useFontScale(maxFontSizeMultiplier);
  return (
    <Text
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={minimumFontScale && leastScale(minimumFontScale, enlargement)}
      // Android enlarges the line's height beyond the limit; in a row of fixed height the letters would shrink to dots.
      allowFontScaling={maxFontSizeMultiplier !== 1}
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      style={[style, { fontSize: sizeToFit(size, enlargement) }]}
    >
      {children}
    </Text>
  );
}
