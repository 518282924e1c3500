import { useEffect, useEffectEvent } from 'react';

import { SPLASH_FADE_MS, SPLASH_HOLD_MS } from './splash-times';

/** The page itself shows the splash from its first moment on; this only lets it play and takes it away. */
export function AnimatedSplash({ onFinish }: { onFinish: () => void }) {
  const finish = useEffectEvent(onFinish);
  useEffect(() => {
    const splash = document.getElementById('splash');
    if (!splash) return finish(); // The development server's page has none.
    splash.firstElementChild?.animate(
      { scale: [1, 1.04] },
      { duration: SPLASH_HOLD_MS, easing: 'ease', fill: 'forwards' },
    );
    const fade = splash.animate(
      { opacity: [1, 0] },
      { delay: SPLASH_HOLD_MS, duration: SPLASH_FADE_MS, fill: 'forwards' },
    );
    fade.onfinish = () => finish();
    return () => {
      fade.cancel();
      splash.remove();
    };
  }, []);
  return null;
}
