import { useEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

/** The control that turned a panel's page is gone with the old one: the focus goes on to the panel's first button. */
export function useKeptFocus(page: string | undefined) {
  const ref = useRef<ViewInstance>(null);
  useEffect(() => {
    const panel: unknown = ref.current;
    if (panel instanceof HTMLElement && document.activeElement === document.body)
      panel.querySelector('button')?.focus();
  }, [page]);
  return ref;
}
