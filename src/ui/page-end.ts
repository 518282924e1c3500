import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { spacing } from '@/ui/theme';

/**
 * Ends a scrolling page clear of what phones draw over its lower edge: the home indicator, or Android's three buttons. Gives
 * the styles of its content with at least that much room below.
 */
export function usePageEnd(content: StyleProp<ViewStyle>): StyleProp<ViewStyle> {
  const { bottom } = useSafeAreaInsets();
  if (bottom === 0) return content;
  const {
    padding,
    paddingVertical = padding,
    paddingBottom = paddingVertical,
  } = StyleSheet.flatten(content) ?? {};
  return [content, { paddingBottom: Math.max(Number(paddingBottom ?? 0), bottom + spacing.md) }];
}
