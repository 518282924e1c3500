import { usePathname } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { SPLASH_FADE_MS, SPLASH_HOLD_MS } from './splash-times';

/**
 * The page itself shows the splash from its first moment on; this lets it play and takes it away. Every reload is a start,
 * so it ends as soon as the first screen stands.
 */
export function AnimatedSplash({ onFinish }: { onFinish: () => void }) {
  const finish = useEffectEvent(onFinish);
  // At "/" nobody knows yet where they go.
  const standing = usePathname() !== '/';
  useEffect(() => {
    document
      .getElementById('splash')
      ?.firstElementChild?.animate(
        { scale: [1, 1.04] },
        { duration: SPLASH_HOLD_MS, easing: 'ease', fill: 'forwards' },
      );
  }, []);
  useEffect(() => {
    if (!standing) return;
    const splash = document.getElementById('splash');
    if (!splash) return finish(); // The development server's page has none.
    const fade = splash.animate({ opacity: [1, 0] }, { duration: SPLASH_FADE_MS, fill: 'forwards' });
    fade.onfinish = () => finish();
    return () => {
      fade.cancel();
      splash.remove();
    };
  }, [standing]);
  return null;
}
