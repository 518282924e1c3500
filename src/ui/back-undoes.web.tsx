import { type ReactNode, useEffect, useEffectEvent } from 'react';

import { BackButton } from '@/ui/headers';
import { spacing } from '@/ui/theme';

type BackOptions = { gestureEnabled?: boolean; headerLeft?: () => ReactNode };

/** The same. A browser has gone back by the time it tells, so it is sent forward again. */
export function useBackUndoes(active: boolean, undo: () => void): BackOptions {
  const undoChoice = useEffectEvent(undo);
  useEffect(() => {
    if (!active) return;
    let goingForward = false;
    function wentBack(event: PopStateEvent) {
      if (!event.isTrusted) return;
      event.stopImmediatePropagation();
      if (goingForward) return window.removeEventListener('popstate', wentBack, true);
      goingForward = true;
      history.forward();
      undoChoice();
    }
    window.addEventListener('popstate', wentBack, true);
    return () => {
      // The way forward again is still to come.
      if (!goingForward) window.removeEventListener('popstate', wentBack, true);
    };
  }, [active]);
  return {
    headerLeft: () => <BackButton onPress={active ? undo : undefined} style={{ marginLeft: spacing.sm }} />,
  };
}
