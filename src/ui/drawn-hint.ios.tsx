import {
  StyleSheet,
  Text,
  View,
  type LayoutRectangle,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
} from 'react-native';

import { HINT_MAX_SCALE } from '@/ui/hint-size';
import { useFontScale } from '@/ui/large-text';
import { colors, font } from '@/ui/theme';

/**
 * An iPhone writes an input's hint in the letters of its text. Were they smaller until something is typed, their change
 * would break off what an input method composes: 한 would become ㅎㅏㄴ. So a hint that needs smaller ones is drawn over the
 * input, and the input's own stays unseen for VoiceOver.
 */
export function useDrawnHint(
  { value, placeholder, multiline, secureTextEntry, inputMode, keyboardType }: TextInputProps,
  frame: LayoutRectangle | undefined,
  letters: StyleProp<TextStyle>,
) {
  const composes = !multiline && !secureTextEntry && !inputMode && !keyboardType;
  const isSmaller = useFontScale() > HINT_MAX_SCALE || StyleSheet.flatten(letters)?.fontSize !== font.body;
  if (!frame || !placeholder || !composes || !isSmaller) return null;
  const { x: left, y: top, width, height } = frame;
  return (
    <View aria-hidden pointerEvents="none" style={[styles.over, { left, top, width, height }]}>
      {value === '' && (
        <Text numberOfLines={1} maxFontSizeMultiplier={HINT_MAX_SCALE} style={[letters, styles.hint]}>
          {placeholder}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  over: { position: 'absolute', justifyContent: 'center' },
  hint: { color: colors.tertiary },
});
