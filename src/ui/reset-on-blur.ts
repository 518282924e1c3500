import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useRef } from 'react';

/** Runs whenever the screen loses the focus: tabs open without the filters of the last visit. */
export function useResetOnBlur(reset: () => void) {
  const latest = useRef(reset);
  useEffect(() => {
    latest.current = reset;
  });
  useFocusEffect(useCallback(() => () => latest.current(), []));
}
