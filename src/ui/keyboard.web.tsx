import { Fragment } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';

import { usePageSides } from '@/ui/page-sides';
import { useReadyForm } from '@/ui/panel-focus';

import { letBackClose } from './back-closes.web';
import { letKeysChoose } from './choice-keys.web';
import { dropForeignEscapes } from './foreign-escapes.web';
import { keepFigures } from './kept-figures.web';
import { keepFocus } from './kept-focus.web';
import { showPointer } from './pointer-looks.web';
import { letKeysScroll } from './scroll-keys.web';
import { dropSecondTaps } from './second-taps.web';
import { printWhole } from './whole-on-paper.web';

// What a browser's page has to be taught once. The app and the kit's gallery both begin with this file.
letBackClose();
dropForeignEscapes();
showPointer();
keepFocus();
keepFigures();
letKeysChoose();
letKeysScroll();
dropSecondTaps();
printWhole();

// A browser keeps the focused input clear of its keyboard by itself.

export const KeyboardRoot = Fragment;

export const KeyboardAvoidingView = View;

/** Here a wheel, or a list that has become shorter, would take the focus from the search box, too. */
export const dragHidesKeyboard = {};

export function KeyboardScrollView(props: ScrollViewProps) {
  const sides = usePageSides(props);
  return <ScrollView ref={useReadyForm()} keyboardShouldPersistTaps="handled" {...props} {...sides} />;
}
