import type { RefObject } from 'react';
import type { ScrollViewInstance, ScrollViewProps } from 'react-native';

import { AROUND_INPUT } from './around-input';
import { keyboardHeight } from './covered-height.web';
import { hasMouse } from './has-mouse.web';
import { scrollerAround } from './scroll-keys.web';

/** A browser shows an input that takes the focus, but not again when its keyboard opens after that. */
export function useInputInView(view: RefObject<ScrollViewInstance | null>) {
  const props: ScrollViewProps = {
    onLayout() {
      const focused = document.activeElement;
      if (!(focused instanceof HTMLInputElement || focused instanceof HTMLTextAreaElement)) return;
      focused.scrollIntoView({ block: 'nearest' });
      // Without a keyboard on the screen what stands on top, like an amount, stays in sight.
      if (hasMouse() && keyboardHeight() <= 0) return;
      const list: unknown = view.current?.getScrollableNode();
      if (!(list instanceof HTMLElement && list.contains(focused))) return;
      // In a low window the list is as high as its content, and the panel around it scrolls.
      const scroller = scrollerAround(list) ?? list;
      const [seen, input] = [scroller.getBoundingClientRect(), focused.getBoundingClientRect()];
      const hidden = input.bottom + AROUND_INPUT.below - seen.bottom;
      scroller.scrollTop += Math.max(0, Math.min(hidden, input.top - AROUND_INPUT.above - seen.top));
    },
  };
  return props;
}
