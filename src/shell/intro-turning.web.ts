import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { topDialog } from '@/ui/controls.web';
import { isShortcut } from '@/ui/shortcut';

/** Whoever has a mouse cannot swipe, and would find nothing but dots. */
export const WAYS_ON_EVERY_PAGE = true;

export function useTurningKeys(turn: (step: 1 | -1) => void) {
  const focused = useIsFocused();
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (isShortcut(event) || topDialog()) return;
    if (event.key === 'ArrowRight') turn(1);
    if (event.key === 'ArrowLeft') turn(-1);
  });
  useEffect(() => {
    if (!focused) return;
    addEventListener('keydown', press);
    return () => removeEventListener('keydown', press);
  }, [focused]);
}
