import { createContext, use, useState } from 'react';

/** Whether the app is hidden behind its lock. */
export const CoveredContext = createContext(false);

/**
 * For an overlay with a window of its own: a new window would lie above the lock, so it waits until that is gone. What
 * was open before stays, with all that was typed.
 */
export function useOpening(visible: boolean): boolean {
  const covered = use(CoveredContext);
  const [open, setOpen] = useState(false);
  const opening = visible && (open || !covered);
  if (opening !== open) setOpen(opening);
  return opening;
}
