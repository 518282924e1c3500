import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useFontScale } from '@/ui/large-text';
import { POPUP_MARGIN, useResponsive } from '@/ui/responsive';

export const popupMaxHeight = (windowHeight: number) => 0.9 * (windowHeight - 2 * POPUP_MARGIN);

/** Heights of a sheet: in the one a calculator has all the room it likes, in the other its keys just fit. */
const ROOMY = 690;
const LOW = 526;
/** Of a small phone in enlarged text. */
const LOWEST = 440;
/** Of that the texts around the keys, which the system may enlarge. */
const TEXTS = 120;

/** Broad enough for a calculator's keys beside its amount. */
const BROAD = 560;
/** What a sheet with a calculator needs besides the keys when they stand there. */
const AROUND_KEYS = 214;

/** How high a sheet may get, without what it keeps clear of the system's own bars. */
function useRoom() {
  const { height, wide } = useResponsive();
  const { top, bottom } = useSafeAreaInsets();
  return wide ? popupMaxHeight(height) : Math.min(0.95 * height, height - top) - bottom;
}

const shareOf = (room: number, from: number, to: number) =>
  Math.min(1, Math.max(0, (from - room) / (from - to)));

/**
 * Gives a measure that shrinks from `usual` to `least` as the window gets lower, and on to `lowest` where the keys still
 * lack room.
 */
export function useMeasures() {
  const room = useRoom() - (useFontScale() - 1) * TEXTS;
  const missing = shareOf(room, ROOMY, LOW);
  const lacking = shareOf(room, LOW, LOWEST);
  return (usual: number, least: number, lowest = least) =>
    Math.floor(usual - missing * (usual - least) - lacking * (least - lowest));
}

/**
 * The height of all keys in a window that is too low for them below the amount, like a laptop's at 200 %: they stand beside
 * it. Null where they find room below.
 */
export function useKeysBeside(): number | null {
  const { width } = useResponsive();
  const room = useRoom();
  if (room >= LOW || width < BROAD) return null;
  return Math.min(188, Math.max(128, room - AROUND_KEYS));
}
