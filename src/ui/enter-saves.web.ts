import type { TextInputProps } from 'react-native';

import { controlsIn, isDrawn } from './controls.web';
import { hasMouse } from './has-mouse.web';

/** Marks the buttons that finish a form. */
export const pressedByEnter = { dataSet: { finish: '' } };

/** Presses the nearest button around an element that finishes something; the last, where several stand together. */
export function finishAround(element: Element) {
  const sheet = element.closest('[role=dialog]');
  for (let around = element.parentElement; around && around !== sheet; around = around.parentElement) {
    const button = Array.from(around.querySelectorAll<HTMLElement>('[data-finish]')).findLast(isDrawn);
    if (button) return button.click();
  }
}

/**
 * For one of many fields that are filled in one after the other, and for those of a form whose end cannot be taken back:
 * Enter leads to the next, or to the choices that follow.
 */
export const goesOnWithEnter: Pick<TextInputProps, 'onSubmitEditing' | 'blurOnSubmit'> = {
  blurOnSubmit: false,
  onSubmitEditing({ target }) {
    const input: unknown = target;
    if (!(input instanceof HTMLInputElement)) return;
    if (!hasMouse()) return input.blur();
    const alike = document.querySelectorAll<HTMLInputElement>(`input[inputmode="${input.inputMode}"]`);
    const shown = Array.from(alike).filter(isDrawn);
    const next = shown[shown.indexOf(input) + 1];
    if (next) return next.select();
    const controls = controlsIn(document.body);
    const following = controls[controls.indexOf(input) + 1];
    if (!following || following.matches('[data-finish]')) return;
    const chosen = following.closest('[role=radiogroup]')?.querySelector<HTMLElement>('[aria-checked=true]');
    (chosen ?? following).focus();
  },
};

export const savesOnEnter: Pick<TextInputProps, 'onSubmitEditing' | 'blurOnSubmit'> = {
  blurOnSubmit: false, // After a refusal the field can be corrected at once.
  onSubmitEditing({ target }) {
    const input: unknown = target;
    if (!(input instanceof HTMLElement)) return;
    if (hasMouse()) finishAround(input);
    else input.blur(); // Closes the keyboard on the screen.
  },
};
