/** How long such a sheet still slides away after it has answered, with some room. */
const SHEET_LEAVES_MS = 600;

/**
 * Until then no other sheet of the system comes up, and one of the app's own that closes below it leaves an invisible layer
 * that takes every touch.
 */
export function systemSheetGone(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, SHEET_LEAVES_MS));
}
