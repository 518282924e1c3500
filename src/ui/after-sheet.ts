import { useEffect, useRef } from 'react';

/** Until a closed sheet has gone; two of them never show at the same time. */
const SHEET_LEAVES_MS = 350;

/** Opens the next sheet or question once the one just closed has gone; not when its screen is left before. */
export function useAfterSheet(): (open: () => void) => void {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return (open) => {
    clearTimeout(timer.current);
    timer.current = setTimeout(open, SHEET_LEAVES_MS);
  };
}
