import { usePreventRemove } from 'expo-router';
import type { ReactNode } from 'react';

type BackOptions = { gestureEnabled?: boolean; headerLeft?: () => ReactNode };

const GOING_BACK = ['GO_BACK', 'POP'];

/**
 * While `active`, going back undoes a choice and stays on the screen; whatever else leaves it, like signing out, still
 * does. Gives what the screen's header needs for it.
 */
export function useBackUndoes(active: boolean, undo: () => void): BackOptions {
  usePreventRemove(active, ({ data: { action }, repeat }) => {
    undo();
    if (!GOING_BACK.includes(action.type)) repeat();
  });
  return { gestureEnabled: !active };
}
