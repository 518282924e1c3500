import { useEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { focusFirstField } from './first-field.web';

/** With a mouse a panel and each of its pages open ready for typing; those without a field have the focus on a button. */
export function usePanelFocus(page: string | undefined) {
  const panel = useRef<ViewInstance>(null);
  const shown = useRef(page);

  useEffect(() => {
    const element: unknown = panel.current;
    if (shown.current === page || !(element instanceof HTMLElement)) return;
    shown.current = page;
    // The control that turned the page is gone with the old one.
    const lost = document.activeElement === document.body;
    if (lost && !focusFirstField(element)) element.querySelector('button')?.focus();
  }, [page]);

  return { panel, focusFirst: () => void focusFirstField(panel.current) };
}

/** The ref of a form on a screen of its own, which opens ready for typing as well. */
export function useReadyForm<Form>() {
  const form = useRef<Form>(null);
  useEffect(() => void focusFirstField(form.current), []);
  return form;
}
