import { useRef } from 'react';

import { localISODate, today } from '@/core/today';
import type { DatePicker } from '@/ui/date-picker';

/** The browser's calendar hangs on an input that is itself not seen: the field shows the date in the person's own form. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  const input = useRef<HTMLInputElement>(null);

  function open() {
    const element = input.current;
    if (!element) return;
    const day = localISODate(start);
    // A browser reports no choice of the day that is set already, and a field without a date starts today.
    element.value = day === today() ? '' : day;
    try {
      element.showPicker();
    } catch {
      element.focus(); // Older browsers open their calendar by the focus alone.
    }
  }

  const element = (
    <input
      ref={input}
      type="date"
      max="2100-01-01"
      tabIndex={-1}
      aria-hidden
      onChange={(event) => event.target.value && onPick(event.target.value)}
      style={{
        position: 'absolute',
        left: 0,
        bottom: 0,
        width: 1,
        height: 1,
        opacity: 0,
        pointerEvents: 'none',
        border: 0,
      }}
    />
  );
  return { open, element, opensAtOnce: false };
}
