import { Fragment } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';

import { useReadyForm } from '@/ui/panel-focus';

import { letBackClose } from './back-closes.web';
import { showPointer } from './pointer-looks.web';

letBackClose();
showPointer();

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

// The space bar works a button; choices that are drawn by the app need telling that it works them as well.
const CHOICES = ['checkbox', 'radio', 'switch', 'tab']
  .map((role) => `[role=${role}]:not(input, button, a)`)
  .join();
window.addEventListener('keydown', (event) => {
  const { target } = event;
  if (event.key !== ' ' || !(target instanceof HTMLElement) || !target.matches(CHOICES)) return;
  event.preventDefault(); // The page would scroll.
  if (!event.repeat) target.click();
});

export const KeyboardAvoidingView = View;

export function KeyboardScrollView(props: ScrollViewProps) {
  return <ScrollView ref={useReadyForm()} keyboardShouldPersistTaps="handled" {...props} />;
}
