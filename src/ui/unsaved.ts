import { createContext, useContext, useId, useState } from 'react';

/** What somebody has typed or chosen in a form or sheet since it opened. */
export type Unsaved = { note: (control: string, changed: boolean) => void; any: () => boolean };

function newUnsaved(onTurn?: (any: boolean) => void): Unsaved {
  const changedControls = new Set<string>();
  const any = () => changedControls.size > 0;
  return {
    note(control, changed) {
      const before = any();
      if (changed) changedControls.add(control);
      else changedControls.delete(control);
      if (any() !== before) onTurn?.(any());
    },
    any,
  };
}

export const UnsavedContext = createContext<Unsaved | null>(null);

/** `onTurn` hears of the first change, and when all are taken back. */
export function useUnsaved(onTurn?: (any: boolean) => void): Unsaved {
  return useState(() => newUnsaved(onTurn))[0];
}

/** For a control that begins with `value`: tells the form around it what it holds after each change by the person. */
export function useNoteChange<Value>(value: Value): (changed: Value) => void {
  const unsaved = useContext(UnsavedContext);
  const control = useId();
  const [first] = useState(value);
  return (changed) => unsaved?.note(control, changed !== first);
}
