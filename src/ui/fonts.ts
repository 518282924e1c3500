import { useEffect, useState } from 'react';

import { loadFonts } from '@/ui/load-fonts';

let settled: Promise<unknown> | undefined;

/** Settles once every face has loaded or failed; a failed one is drawn in the system's font. The first call starts loading. */
export function fontsSettled(): Promise<unknown> {
  settled ??= Promise.allSettled(loadFonts());
  return settled;
}

export function useFontsSettled(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => void fontsSettled().then(() => setReady(true)), []);
  return ready;
}
