import { useEffect, useRef, useState } from 'react';

import { useErrorText } from '@/core/errors';
import { pickImageBase64 } from '@/core/photo-picking';
import { useToast } from '@/ui/toast';

/** A photo takes a while until it is ready; `drop` forgets the one on its way, when something else was chosen. */
export function usePhoto(onReady: (base64: string) => void) {
  const errorText = useErrorText();
  const showToast = useToast();
  const [preparing, setPreparing] = useState(false);
  const latest = useRef(0);
  // By then the form may hold more than it did when the photo was picked.
  const latestOnReady = useRef(onReady);
  useEffect(() => {
    latestOnReady.current = onReady;
  });

  function drop() {
    latest.current += 1;
    setPreparing(false);
  }

  async function upload() {
    drop();
    const photo = latest.current;
    const isWanted = () => photo === latest.current;
    const { data: base64, error } = await pickImageBase64(() => isWanted() && setPreparing(true));
    if (!isWanted()) return;
    setPreparing(false);
    if (error) showToast(errorText(error, 'assetImage.pickErr'), 'error');
    else if (base64) latestOnReady.current(base64);
  }

  useEffect(() => {
    const photos = latest;
    return () => {
      photos.current += 1;
    };
  }, []);
  return { preparing, upload, drop };
}
