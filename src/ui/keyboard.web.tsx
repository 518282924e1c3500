import { Fragment } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';

import { usePageSides } from '@/ui/page-sides';
import { useReadyForm } from '@/ui/panel-focus';

import { letBackClose } from './back-closes.web';
import { keepFigures } from './kept-figures.web';
import { keepFocus } from './kept-focus.web';
import { showPointer } from './pointer-looks.web';
import { letArrowsChoose } from './radio-keys.web';
import { letKeysScroll } from './scroll-keys.web';
import { dropSecondTaps } from './second-taps.web';
import { printWhole } from './whole-on-paper.web';

letBackClose();
showPointer();
keepFocus();
keepFigures();
letArrowsChoose();
letKeysScroll();
dropSecondTaps();
printWhole();

// A browser keeps the focused input clear of its keyboard by itself.

export const KeyboardRoot = Fragment;

// Overlays close on the release of Escape. Where the page did not see the key go down, it closed the browser's own
// calendar, menu or search; and an input method gives up a word with it, of which some browsers tell by this code alone.
const OF_INPUT_METHOD = 229;
let escaping = false;
window.addEventListener(
  'keydown',
  ({ key, isComposing, keyCode }) => {
    escaping = key === 'Escape' && !isComposing && keyCode !== OF_INPUT_METHOD;
  },
  true,
);
window.addEventListener(
  'keyup',
  (event) => {
    if (event.key !== 'Escape') return;
    if (!escaping) event.stopPropagation();
    escaping = false;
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

/** Here a wheel, or a list that has become shorter, would take the focus from the search box, too. */
export const dragHidesKeyboard = {};

export function KeyboardScrollView(props: ScrollViewProps) {
  const sides = usePageSides(props);
  return <ScrollView ref={useReadyForm()} keyboardShouldPersistTaps="handled" {...props} {...sides} />;
}
