import { useEffect } from 'react';

import type { Unsaved } from './unsaved';

/** The open forms that hold something unsaved. */
const changed = new Set<Unsaved>();

/**
 * The browser itself asks before the page is closed, reloaded or left. It is told only while there is something to lose:
 * some browsers load a page anew on the way back to it if it could have asked.
 */
export function useFormBack(unsaved: Unsaved) {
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
