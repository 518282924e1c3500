import { useLayoutEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

/** The same; keys do nothing either. */
export function useHeld(busy: boolean) {
  const form = useRef<ViewInstance>(null);
  useLayoutEffect(() => {
    const element: unknown = form.current;
    if (!busy || !(element instanceof HTMLElement)) return;
    element.inert = true;
    return () => {
      element.inert = false;
    };
  }, [busy]);
  return form;
}
