import { useRef } from 'react';
import type { GestureResponderEvent, ViewInstance } from 'react-native';

type Touch = GestureResponderEvent['nativeEvent'];

/**
 * For a pad of equal rows of equal keys. React Native lets only one control at a time be pressed: a second thumb's key
 * would be lost if it came before the first was let go. While both lie there, the pad types for its keys.
 */
export function useTwoThumbs(rows: readonly (readonly string[])[], onKey: (key: string) => void) {
  const pad = useRef<ViewInstance>(null);
  /** The fingers that have typed; null while each key answers for itself. */
  const typed = useRef<Set<Touch['identifier']>>(null);

  function type({ identifier, pageX, pageY }: Touch) {
    if (!typed.current || typed.current.has(identifier)) return;
    typed.current.add(identifier);
    pad.current?.measure((_x, _y, width, height, left, top) => {
      const row = rows[Math.floor(((pageY - top) / height) * rows.length)];
      const key = row?.[Math.floor(((pageX - left) / width) * row.length)];
      if (key !== undefined) onKey(key);
    });
  }

  return {
    ref: pad,
    onStartShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) =>
      nativeEvent.touches.length > 1,
    onResponderGrant: () => {
      typed.current ??= new Set();
    },
    /** The finger that lies on a key when the next one comes has typed it: the digits keep their order. */
    onResponderStart: ({ nativeEvent: { touches, changedTouches } }: GestureResponderEvent) => {
      const come = new Set(changedTouches.map(({ identifier }) => identifier));
      for (const identifier of come) typed.current?.delete(identifier);
      touches.filter(({ identifier }) => !come.has(identifier)).forEach(type);
    },
    onTouchEnd: ({ nativeEvent: { touches, changedTouches } }: GestureResponderEvent) => {
      changedTouches.forEach(type);
      if (touches.length === 0) typed.current = null;
    },
    /** The page scrolls, or the system needs the fingers. */
    onResponderTerminate: () => {
      typed.current = null;
    },
  };
}
