import type { ScrollViewProps } from 'react-native';

const props: ScrollViewProps = {
  onLayout() {
    const focused = document.activeElement;
    if (focused instanceof HTMLInputElement || focused instanceof HTMLTextAreaElement)
      focused.scrollIntoView({ block: 'nearest' });
  },
};

/** A browser shows an input that takes the focus, but not again when its keyboard opens after that. */
export function useInputInView() {
  return props;
}
