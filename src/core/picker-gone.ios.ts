/** How long the picker still slides away after it has handed over the photo, with some room. */
const PICKER_LEAVES_MS = 600;

/** A sheet that closes while the picker still lies above it leaves an invisible layer that takes every touch. */
export function pickerGone(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, PICKER_LEAVES_MS));
}
