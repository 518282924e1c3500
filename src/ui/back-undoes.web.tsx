import { useIsFocused, usePathname } from 'expo-router';
import { type ReactNode, useEffect, useEffectEvent } from 'react';

import { BackButton } from '@/ui/headers';

import { letBackUndo } from './back-closes.web';

type BackOptions = { gestureEnabled?: boolean; headerLeft?: () => ReactNode };

/** The same, also for the browser's own Back. From a screen in front of this one it goes back as ever. */
export function useBackUndoes(active: boolean, undo: () => void): BackOptions {
  const undoChoice = useEffectEvent(undo);
  const focused = useIsFocused();
  const path = usePathname();
  useEffect(
    () => (active && focused ? letBackUndo(path, () => undoChoice()) : undefined),
    [active, focused, path],
  );
  return {
    headerLeft: () => <BackButton onPress={active ? undo : undefined} />,
  };
}
