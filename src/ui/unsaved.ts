import { createContext, useContext, useId, useState } from 'react';

import { createListeners } from '@/core/listeners';

/** What somebody has typed or chosen in a form or sheet since it opened. */
export type Unsaved = {
  note: (control: string, changed: boolean) => void;
  any: () => boolean;
  /** All of it is stored, and the form stays a while. */
  clear: () => void;
  /** Calls back at the first change, and when all are taken back. */
  onTurn: (listener: (any: boolean) => void) => () => void;
};

function newUnsaved(): Unsaved {
  const changedControls = new Set<string>();
  const turns = createListeners<[any: boolean]>();
  const any = () => changedControls.size > 0;
  return {
    note(control, changed) {
      const before = any();
      if (changed) changedControls.add(control);
      else changedControls.delete(control);
      if (any() !== before) turns.notify(any());
    },
    any,
    clear() {
      changedControls.clear();
      turns.notify(false);
    },
    onTurn: turns.subscribe,
  };
}

export const UnsavedContext = createContext<Unsaved | null>(null);

export const useUnsaved = (): Unsaved => useState(newUnsaved)[0];

/** For a control that begins with `value`: tells the form around it what it holds after each change by the person. */
export function useNoteChange<Value>(value: Value): (changed: Value) => void {
  const unsaved = useContext(UnsavedContext);
  const control = useId();
  const [first] = useState(value);
  return (changed) => unsaved?.note(control, changed !== first);
}
