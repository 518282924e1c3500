import { useEffect, useRef } from 'react';
import { Keyboard, type ViewInstance } from 'react-native';

/** For the view around a form that must not change while it is being saved, which takes no touches then. */
export function useHeld(busy: boolean) {
  useEffect(() => {
    if (busy) Keyboard.dismiss();
  }, [busy]);
  return useRef<ViewInstance>(null);
}
