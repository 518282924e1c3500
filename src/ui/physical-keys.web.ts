import { useEffect, useEffectEvent, useRef } from 'react';
import type { ViewInstance } from 'react-native';

import { decimalSeparatorOf, deviceGroupSeparator, type NumberLocale } from '@/core/language';

import { isWithinReach } from './controls.web';
import { finishAround } from './enter-saves.web';
import { isShortcut } from './shortcut';

/** Many write "3x45000" and "350000:4", as they learned at school. */
const SIGNS: Record<string, string> = {
  '-': '−',
  '*': '×',
  x: '×',
  X: '×',
  '/': '÷',
  ':': '÷',
  Backspace: 'del',
};

type PressedKey = { key: string; code: string };

/**
 * The keypad's key for one of a real keyboard; `point` is the decimal sign of the language. The other one groups, and so
 * may the device's own.
 */
export function keypadKeyOf({ key, code }: PressedKey, point: string, deviceGroup: string | null) {
  if ((key === point && key !== deviceGroup) || code === 'NumpadDecimal') return '.';
  if (key === '.' || key === ',') return ',';
  if (/^[0-9+−×÷]$/.test(key)) return key;
  return SIGNS[key] ?? null;
}

function isTyping(element: unknown): boolean {
  return element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;
}

/** Lets a real keyboard work the keypad that has the returned ref, and paste into it, wherever the focus is. */
export function usePhysicalKeys(
  onKey: (key: string) => void,
  locale: NumberLocale,
  onPaste: (text: string) => void,
) {
  const keypad = useRef<ViewInstance>(null);
  // Enter goes on with the amount, unless the person has gone to some other button by the Tab key.
  const counting = useRef(true);

  function keypadFor({ target }: Event): Element | null {
    const element: unknown = keypad.current;
    return element instanceof Element && isWithinReach(element) && !isTyping(target) ? element : null;
  }

  const pressed = useEffectEvent((event: KeyboardEvent) => {
    const element = keypadFor(event);
    if (!element) return;
    if (isShortcut(event) || event.isComposing) return;
    if (event.key === 'Tab') counting.current = false;
    const key = keypadKeyOf(event, decimalSeparatorOf(locale), deviceGroupSeparator());
    if (key === null && !(event.key === 'Enter' && counting.current)) return;
    event.preventDefault();
    event.stopPropagation();
    if (key === null) return event.repeat ? undefined : finishAround(element);
    counting.current = true;
    onKey(key);
  });

  const pasted = useEffectEvent((event: ClipboardEvent) => {
    if (keypadFor(event)) onPaste(event.clipboardData?.getData('text') ?? '');
  });

  useEffect(() => {
    const stopping = new AbortController();
    const { signal } = stopping;
    window.addEventListener('keydown', (event) => pressed(event), { signal, capture: true });
    window.addEventListener('paste', (event) => pasted(event), { signal });
    return () => stopping.abort();
  }, []);
  return keypad;
}
