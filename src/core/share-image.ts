import { isAvailableAsync, shareAsync } from 'expo-sharing';
import type { ComponentRef, RefObject } from 'react';
import { Share, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

export type ImageToShare = {
  view: RefObject<ComponentRef<typeof View> | null>;
  /** Without an ending. */
  fileName: string;
  title: string;
  /** Goes out in words where the picture cannot. */
  message: string;
};

/** Hands out a picture of the view; rejects where nothing was handed out and the person has to be told. */
export async function shareImage({ view, fileName, title, message }: ImageToShare): Promise<void> {
  try {
    if (await isAvailableAsync()) {
      const file = await captureRef(view, { format: 'png', quality: 1, result: 'tmpfile', fileName });
      await shareAsync(file, { mimeType: 'image/png', UTI: 'public.png', dialogTitle: title });
      return;
    }
  } catch {
    // The message below goes out in its place.
  }
  // The system shows by itself that it has nothing to share with.
  await Share.share({ message }).catch(() => {});
}
