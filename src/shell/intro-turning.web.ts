import { useEffect, useEffectEvent } from 'react';

/** Whoever has a mouse cannot swipe, and would find nothing but dots. */
export const WAYS_ON_EVERY_PAGE = true;

export function useTurningKeys(turn: (step: 1 | -1) => void) {
  const press = useEffectEvent(({ key, target }: KeyboardEvent) => {
    if (target instanceof HTMLInputElement) return;
    if (key === 'ArrowRight') turn(1);
    if (key === 'ArrowLeft') turn(-1);
  });
  useEffect(() => {
    addEventListener('keydown', press);
    return () => removeEventListener('keydown', press);
  }, []);
}
