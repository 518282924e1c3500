import { useLayoutEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { elementIn } from './controls.web';

/** The same; keys do nothing either. */
export function useHeld(busy: boolean) {
  const ref = useRef<ViewInstance>(null);
  useLayoutEffect(() => {
    const form = elementIn(ref);
    if (!busy || !form) return;
    form.inert = true;
    return () => {
      form.inert = false;
    };
  }, [busy]);
  return { ref, pointerEvents: busy ? 'none' : 'auto' } as const;
}
