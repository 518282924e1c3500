import { StyleSheet } from 'react-native';

/** The system's font size, which browsers do not tell; 2 is the largest that Android offers. */
export const FONT_SCALE = Number(localStorage.getItem('lorimel.test.fontScale') ?? 1);

/** As phones draw it: letters and lines grow together, as far as the text allows. */
export function enlarged({ allowFontScaling = true, maxFontSizeMultiplier, style }) {
  const scale = allowFontScaling ? Math.min(FONT_SCALE, maxFontSizeMultiplier || FONT_SCALE) : 1;
  const { fontSize, lineHeight } = StyleSheet.flatten(style) ?? {};
  return [
    style,
    fontSize && { fontSize: fontSize * scale },
    lineHeight && { lineHeight: lineHeight * scale },
  ];
}
