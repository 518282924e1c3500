import type { TextInputProps } from 'react-native';

import { hasMouse } from './has-mouse.web';

/** Marks the buttons that finish a form. */
export const pressedByEnter = { dataSet: { finish: '' } };

/** Presses the nearest button around an element that finishes something; the last, where several stand together. */
export function finishAround(element: Element) {
  for (let around = element.parentElement; around; around = around.parentElement) {
    const buttons = Array.from(around.querySelectorAll<HTMLElement>('[data-finish]'));
    const button = buttons.findLast((found) => found.offsetParent !== null); // Not on a screen below.
    if (button) return button.click();
  }
}

export const savesOnEnter: Pick<TextInputProps, 'onSubmitEditing' | 'blurOnSubmit'> = {
  blurOnSubmit: false, // After a refusal the field can be corrected at once.
  onSubmitEditing({ target }) {
    const input: unknown = target;
    if (!(input instanceof HTMLElement)) return;
    if (hasMouse()) finishAround(input);
    else input.blur(); // Closes the keyboard on the screen.
  },
};
