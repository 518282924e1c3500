import { useEffect, useLayoutEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { controlsIn, elementIn, isDrawn } from './controls.web';
import { focusFirstField, focusPanel } from './first-field.web';

/**
 * With a mouse a panel and each of its pages open ready for typing. Whoever comes back from a page on top goes on at the
 * control that led there. The panel's first child is its head.
 */
export function usePanelFocus(page: string, onTop: boolean) {
  const panel = useRef<ViewInstance>(null);
  const shown = useRef(page);
  const cameFromTop = useRef(onTop);
  const used = useRef(-1);
  /** Nobody has touched the panel yet. */
  const fresh = useRef(true);

  // An overlay gives the focus to its first control, the closing one, and that at different times.
  useLayoutEffect(() => {
    const element = elementIn(panel);
    if (!element) return;
    const focused = ({ target }: FocusEvent) => {
      if (fresh.current && target instanceof Node && element.firstElementChild?.contains(target))
        // The overlay tries one control after the other until one keeps the focus: at once it would go past the field.
        queueMicrotask(() => focusPanel(element));
    };
    const touched = () => {
      fresh.current = false;
    };
    element.addEventListener('focusin', focused);
    window.addEventListener('keydown', touched, true);
    window.addEventListener('pointerdown', touched, true);
    return () => {
      element.removeEventListener('focusin', focused);
      window.removeEventListener('keydown', touched, true);
      window.removeEventListener('pointerdown', touched, true);
    };
  }, []);

  // It stops before a field of the page on top can take the focus.
  useLayoutEffect(() => {
    const element = elementIn(panel);
    if (onTop || !element) return;
    // The control is drawn anew, so its place has to tell which one it was.
    const remember = ({ target }: FocusEvent) => {
      used.current = controlsIn(element).indexOf(target as HTMLElement);
    };
    element.addEventListener('focusin', remember);
    return () => element.removeEventListener('focusin', remember);
  }, [onTop]);

  useEffect(() => {
    const element = elementIn(panel);
    if (shown.current === page || !element) return;
    shown.current = page;
    const opener = cameFromTop.current && !onTop ? controlsIn(element)[used.current] : undefined;
    cameFromTop.current = onTop;
    // The control that turned the page is gone or hidden with the old one; a new page had only its head.
    const { activeElement } = document;
    const isWaiting = fresh.current && element.firstElementChild?.contains(activeElement);
    if (activeElement && activeElement !== document.body && isDrawn(activeElement) && !isWaiting) return;
    if (opener) opener.focus({ preventScroll: true });
    else focusPanel(element);
  }, [page, onTop]);

  function focusFirst() {
    const element = elementIn(panel);
    if (element) focusPanel(element);
  }
  return { panel, focusFirst };
}

/** For a control that opens choices: tells whether one is made. */
export const choiceMark = (chosen: boolean) => ({ dataSet: { chosen: String(chosen) } });

/** The ref of a form on a screen of its own, which opens ready for typing as well. */
export function useReadyForm<Form>() {
  const form = useRef<Form>(null);
  useEffect(() => void focusFirstField(form.current), []);
  return form;
}
