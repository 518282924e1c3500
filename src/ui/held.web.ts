import { useLayoutEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

/** The same; keys do nothing either, and after a refusal one goes on where one was. */
export function useHeld(busy: boolean) {
  const form = useRef<ViewInstance>(null);
  const used = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    const element: unknown = form.current;
    if (!(element instanceof HTMLElement)) return;
    const remember = ({ target }: FocusEvent) => {
      if (target instanceof HTMLElement) used.current = target;
    };
    element.addEventListener('focusin', remember);
    return () => element.removeEventListener('focusin', remember);
  }, []);

  useLayoutEffect(() => {
    const element: unknown = form.current;
    if (!busy || !(element instanceof HTMLElement)) return;
    element.inert = true;
    return () => {
      element.inert = false;
      // The button that saves takes the focus only once it is drawn as ready.
      queueMicrotask(() => {
        if (document.activeElement === document.body) used.current?.focus({ preventScroll: true });
      });
    };
  }, [busy]);
  return form;
}
