import { useEffect, useRef } from 'react';
import { Keyboard, type ViewInstance } from 'react-native';

/** For the view around a form, which must not change while it is being saved. */
export function useHeld(busy: boolean) {
  const ref = useRef<ViewInstance>(null);
  useEffect(() => {
    if (busy) Keyboard.dismiss();
  }, [busy]);
  return { ref, pointerEvents: busy ? 'none' : 'auto' } as const;
}
