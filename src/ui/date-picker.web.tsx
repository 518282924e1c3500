import { useRef } from 'react';

import { localISODate } from '@/core/today';
import type { DatePicker } from '@/ui/date-picker';

/** The browser's calendar hangs on an input that is itself not seen: the field shows the date in the person's own form. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  const input = useRef<HTMLInputElement>(null);

  function open() {
    const element = input.current;
    if (!element) return;
    element.value = localISODate(start);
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
