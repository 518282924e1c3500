import { type ComponentProps, type CSSProperties, type MouseEvent, useRef } from 'react';

import { localISODate, today } from '@/core/today';
import type { DatePicker } from '@/ui/date-picker';
import { font } from '@/ui/theme';

import { hasMouse } from './has-mouse.web';

const unseen: CSSProperties = { position: 'absolute', left: 0, bottom: 0, opacity: 0, border: 0 };
const hanging: CSSProperties = { ...unseen, width: 1, height: 1, pointerEvents: 'none' };
const covering: CSSProperties = {
  ...unseen,
  width: '100%',
  height: '100%',
  margin: 0,
  padding: 0,
  fontSize: font.body, // iPhones enlarge the page at a tap on smaller letters.
};

/** A browser reports no choice of the day that is set already, and a field without a date starts today. */
function beginningAt(start: Date): string {
  const day = localISODate(start);
  return day === today() ? '' : day;
}

function showCalendar(input: HTMLInputElement) {
  try {
    input.showPicker();
  } catch {
    input.focus(); // Older browsers open their calendar by the focus alone.
  }
}

/** The browser's calendar hangs on an input that is itself not seen: the field shows the date in the person's own form. */
export function useDatePicker(start: Date, onPick: (date: string) => void): DatePicker {
  const input = useRef<HTMLInputElement>(null);

  function open() {
    const element = input.current;
    if (!element) return;
    element.value = beginningAt(start);
    showCalendar(element);
  }

  const dateInput: ComponentProps<'input'> = {
    type: 'date',
    max: '2100-01-01',
    tabIndex: -1,
    'aria-hidden': true,
    onChange: ({ target }) => target.value && onPick(target.value),
  };
  // Some phones open their calendar for nothing but a tap on the input itself; tablets want to be told as well. Its value
  // stands there beforehand: Safari drops a tap that changes it.
  const tapped = (event: MouseEvent<HTMLInputElement>) => showCalendar(event.currentTarget);
  return {
    open,
    // A keyboard or a screen reader presses the button that lies below the cover.
    element: <input ref={input} {...dateInput} style={hanging} />,
    cover: hasMouse() ? null : (
      <input {...dateInput} value={beginningAt(start)} onClick={tapped} style={covering} />
    ),
    opensAtOnce: false,
  };
}
