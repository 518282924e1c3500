import { useEffect, useLayoutEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { focusFirstField } from './first-field.web';

const controlsOf = (panel: HTMLElement) =>
  Array.from(panel.querySelectorAll<HTMLElement>('button, input, textarea, [tabindex="0"]'));

/**
 * With a mouse a panel and each of its pages open ready for typing; those without a field have the focus on a button.
 * Whoever comes back from a page on top goes on at the control that led there.
 */
export function usePanelFocus(page: string | undefined, onTop: boolean) {
  const panel = useRef<ViewInstance>(null);
  const shown = useRef(page);
  const used = useRef(-1);

  // It stops before a field of the page on top can take the focus.
  useLayoutEffect(() => {
    const element: unknown = panel.current;
    if (onTop || !(element instanceof HTMLElement)) return;
    // The control is drawn anew, so its place has to tell which one it was.
    const remember = ({ target }: FocusEvent) => {
      used.current = controlsOf(element).indexOf(target as HTMLElement);
    };
    element.addEventListener('focusin', remember);
    return () => element.removeEventListener('focusin', remember);
  }, [onTop]);

  useEffect(() => {
    const element: unknown = panel.current;
    if (shown.current === page || !(element instanceof HTMLElement)) return;
    shown.current = page;
    // The control that turned the page is gone with the old one.
    if (document.activeElement !== document.body) return;
    const opener = onTop ? undefined : controlsOf(element)[used.current];
    if (opener) opener.focus({ preventScroll: true });
    else if (!focusFirstField(element)) element.querySelector('button')?.focus();
  }, [page, onTop]);

  return { panel, focusFirst: () => void focusFirstField(panel.current) };
}

/** The ref of a form on a screen of its own, which opens ready for typing as well. */
export function useReadyForm<Form>() {
  const form = useRef<Form>(null);
  useEffect(() => void focusFirstField(form.current), []);
  return form;
}
