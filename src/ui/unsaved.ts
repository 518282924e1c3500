import { createContext, useContext, useId, useState } from 'react';

/** What somebody has typed or chosen in a form or sheet since it opened. */
export type Unsaved = { note: (control: string, changed: boolean) => void; any: () => boolean };

function newUnsaved(): Unsaved {
  const changedControls = new Set<string>();
  return {
    note(control, changed) {
      if (changed) changedControls.add(control);
      else changedControls.delete(control);
    },
    any: () => changedControls.size > 0,
  };
}

export const UnsavedContext = createContext<Unsaved | null>(null);

export function useUnsaved(): Unsaved {
  return useState(newUnsaved)[0];
}

/** For a control that begins with `value`: tells the form around it what it holds after each change by the person. */
export function useNoteChange<Value>(value: Value): (changed: Value) => void {
  const unsaved = useContext(UnsavedContext);
  const control = useId();
  const [first] = useState(value);
  return (changed) => unsaved?.note(control, changed !== first);
}
