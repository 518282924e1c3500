import type { RefObject } from 'react';
import { TextInput, type ScrollViewInstance, type ScrollViewProps } from 'react-native';

import { AROUND_INPUT } from './around-input';

/** For a scroll view that the keyboard makes lower, but for what it covers: the focused input stays clear of it. */
export function useInputInView(
  view: RefObject<ScrollViewInstance | null>,
  scrolled: () => number,
  covered: number,
) {
  const props: ScrollViewProps = {
    onLayout({ nativeEvent }) {
      const content = view.current?.getInnerViewRef();
      if (!content) return;
      TextInput.State.currentlyFocusedInput()?.measureLayout(content, (_x, y, _width, height) => {
        const end = y + height + covered - nativeEvent.layout.height;
        const lowest = Math.max(end, Math.min(end + AROUND_INPUT.below, y - AROUND_INPUT.above));
        if (lowest > scrolled()) view.current?.scrollTo({ y: lowest, animated: false });
      });
    },
  };
  return props;
}
