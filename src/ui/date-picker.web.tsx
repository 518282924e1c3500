import { type ComponentProps, type CSSProperties, type PointerEvent, useRef } from 'react';

import { localISODate, today } from '@/core/today';
import type { DatePicker } from '@/ui/date-picker';

import { hasMouse } from './has-mouse.web';

const unseen: CSSProperties = { position: 'absolute', left: 0, bottom: 0, opacity: 0, border: 0 };
const hanging: CSSProperties = { ...unseen, width: 1, height: 1, pointerEvents: 'none' };
const covering: CSSProperties = { ...unseen, width: '100%', height: '100%', margin: 0, padding: 0 };

/** A browser reports no choice of the day that is set already, and a field without a date starts today. */
function begin(input: HTMLInputElement, start: Date) {
  const day = localISODate(start);
  input.value = day === today() ? '' : day;
}

/** The browser's calendar hangs on an input that is itself not seen: the field shows the date in the person's own form. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  const input = useRef<HTMLInputElement>(null);

  function open() {
    const element = input.current;
    if (!element) return;
    begin(element, start);
    try {
      element.showPicker();
    } catch {
      element.focus(); // Older browsers open their calendar by the focus alone.
    }
  }

  const dateInput: ComponentProps<'input'> = {
    type: 'date',
    max: '2100-01-01',
    tabIndex: -1,
    'aria-hidden': true,
    onChange: ({ target }) => target.value && onPick(target.value),
  };
  if (hasMouse())
    return {
      open,
      element: <input ref={input} {...dateInput} style={hanging} />,
      cover: null,
      opensAtOnce: false,
    };
  // Some phones open their calendar for nothing but a tap on the input itself.
  const tapped = (event: PointerEvent<HTMLInputElement>) => begin(event.currentTarget, start);
  return {
    open,
    element: null,
    cover: <input {...dateInput} onPointerDown={tapped} style={covering} />,
    opensAtOnce: false,
  };
}
