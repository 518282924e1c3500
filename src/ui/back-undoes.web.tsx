import { useIsFocused, useNavigation } from 'expo-router';
import { type ReactNode, useEffect, useEffectEvent } from 'react';

import { BackButton } from '@/ui/headers';

type BackOptions = { gestureEnabled?: boolean; headerLeft?: () => ReactNode };

/**
 * The same. A browser has gone back by the time it tells, so it is sent forward again, and the choice undone there: the
 * address may change with it. From a screen in front of this one it goes back as ever.
 */
export function useBackUndoes(active: boolean, undo: () => void): BackOptions {
  const undoChoice = useEffectEvent(undo);
  const focused = useIsFocused();
  const navigation = useNavigation();
  useEffect(() => {
    if (!active || !focused) return;
    let goingForward = false;
    function wentBack(event: PopStateEvent) {
      if (!event.isTrusted) return;
      // Behind the screen that has just opened, this one is drawn late and may still listen.
      if (!goingForward && !navigation.isFocused()) return;
      event.stopImmediatePropagation();
      if (!goingForward) {
        goingForward = true;
        return history.forward();
      }
      window.removeEventListener('popstate', wentBack, true);
      undoChoice();
    }
    window.addEventListener('popstate', wentBack, true);
    return () => {
      // The way forward again is still to come.
      if (!goingForward) window.removeEventListener('popstate', wentBack, true);
    };
  }, [active, focused, navigation]);
  return {
    headerLeft: () => <BackButton onPress={active ? undo : undefined} />,
  };
}
