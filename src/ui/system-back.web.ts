import { useIsFocused, usePathname } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { letBackUndo } from './back-closes.web';
import type { Unsaved } from './unsaved';
import { useUnsavedQuestion } from './unsaved-question';

/** The open forms that hold something unsaved. */
const changed = new Set<Unsaved>();

/**
 * The browser itself asks before the page is closed, reloaded or left. It is told only while there is something to lose:
 * some browsers load a page anew on the way back to it if it could have asked. Of its Back inside the app it knows nothing.
 */
export function useFormBack(unsaved: Unsaved, saving: boolean, close: () => void) {
  const ask = useEffectEvent(useUnsavedQuestion(close));
  const asks = useIsFocused() && !saving;
  const path = usePathname();
  useEffect(() => {
    if (!asks) return;
    let stop = () => {};
    const turn = (any: boolean) => {
      stop();
      stop = any ? letBackUndo(path, () => ask()) : () => {};
    };
    turn(unsaved.any());
    const stopListening = unsaved.onTurn(turn);
    return () => {
      stopListening();
      stop();
    };
  }, [unsaved, asks, path]);
  useEffect(() => {
    const turn = (any: boolean) => {
      if (any) changed.add(unsaved);
      else changed.delete(unsaved);
      window.onbeforeunload = changed.size > 0 ? () => true : null;
    };
    const stop = unsaved.onTurn(turn);
    return () => {
      stop();
      turn(false);
    };
  }, [unsaved]);
}
