import { SYSTEM } from '@/ui/illustrations';

import { preloadPicture } from './preload-picture';

/** The pictures of dialogs and empty lists, which should stand when those open. */
export function preloadIllustrations() {
  const { question, warning, logOut, success, failed, listEmpty, folderEmpty, calculating } = SYSTEM;
  for (const picture of [question, warning, logOut, success, failed, listEmpty, folderEmpty, calculating])
    preloadPicture(picture);
}
