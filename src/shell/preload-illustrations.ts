import { Asset } from 'expo-asset';

import { SYSTEM } from '@/ui/illustrations';

/** The pictures of dialogs and empty lists, which should stand when those open. */
export function preloadIllustrations() {
  const { question, warning, logOut, success, failed, listEmpty, folderEmpty, calculating } = SYSTEM;
  const pictures = [question, warning, logOut, success, failed, listEmpty, folderEmpty, calculating];
  for (const picture of pictures) void Asset.loadAsync(picture).catch(() => {});
}
