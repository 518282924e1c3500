import { isAvailableAsync, shareAsync } from 'expo-sharing';
import type { ComponentRef, RefObject } from 'react';
import { Share, type View } from 'react-native';
import { captureRef, releaseCapture } from 'react-native-view-shot';

import { onDeparture } from './departure';

export type ImageToShare = {
  view: RefObject<ComponentRef<typeof View> | null>;
  /** Without an ending. */
  fileName: string;
  title: string;
  /** Goes out in words where the picture cannot. */
  message: string;
};

/** Whoever took the last picture may still be reading it, so it goes with the next one or with its person. */
let handedOut: string | null = null;

function removePicture() {
  if (handedOut !== null) releaseCapture(handedOut);
  handedOut = null;
}

onDeparture(removePicture);

/** Hands out a picture of the view; rejects where nothing was handed out and the person has to be told. */
export async function shareImage({ view, fileName, title, message }: ImageToShare): Promise<void> {
  try {
    if (await isAvailableAsync()) {
      removePicture();
      const file = await captureRef(view, { format: 'png', quality: 1, result: 'tmpfile', fileName });
      handedOut = file;
      await shareAsync(file, { mimeType: 'image/png', UTI: 'public.png', dialogTitle: title });
      return;
    }
  } catch {
    // The message below goes out in its place.
  }
  // The system shows by itself that it has nothing to share with, but not always that its sheet has gone again.
  void Share.share({ message }).catch(() => {});
}
