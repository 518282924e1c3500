import { useEffect } from 'react';

/**
 * Android takes the picture for its app switcher before the app hears of it. So the window has to be left out of all
 * pictures, also those that its owner takes.
 */
export function useHiddenInSwitcher(hidden: boolean) {
  useEffect(() => {
    if (!hidden) return;
    const capture = import('expo-screen-capture');
    capture.then(({ preventScreenCaptureAsync }) => preventScreenCaptureAsync()).catch(() => {}); // No window, no picture.
    return () => {
      capture.then(({ allowScreenCaptureAsync }) => allowScreenCaptureAsync()).catch(() => {});
    };
  }, [hidden]);
}
