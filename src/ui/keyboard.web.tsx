import { Fragment } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';

// A browser keeps the focused input clear of its keyboard by itself.

export const KeyboardRoot = Fragment;

// Escape also gives up a word that is being composed, in Vietnamese, Chinese, Japanese or Korean. Overlays close on
// the key's release and must not take that one for theirs.
let composing = false;
window.addEventListener('keydown', (event) => (composing = event.isComposing), true);
window.addEventListener(
  'keyup',
  (event) => {
    if (composing && event.key === 'Escape') event.stopPropagation();
  },
  true,
);

export const KeyboardAvoidingView = View;

export function KeyboardScrollView(props: ScrollViewProps) {
  return <ScrollView keyboardShouldPersistTaps="handled" {...props} />;
}
