import { loadAsync } from 'expo-font';
import { useEffect, useState } from 'react';

import { FONT_FACES } from '@/ui/fonts';

let settled: Promise<unknown> | undefined;

/** True once every face has loaded or failed; a failed one is drawn in the system's font. */
export function useFontsSettled(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    settled ??= Promise.allSettled(
      Object.entries(FONT_FACES).map(([name, source]) => loadAsync({ [name]: source })),
    );
    void settled.then(() => setReady(true));
  }, []);
  return ready;
}
