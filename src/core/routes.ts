import { type Href, router } from 'expo-router';

/** Leaves every open screen behind for a fresh one. */
export function resetTo(path: Href) {
  try {
    if (router.canDismiss()) router.dismissAll();
  } catch {
    // The route below replaces what could not be dismissed.
  }
  router.replace(path);
}
