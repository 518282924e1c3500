import { POPUP_MARGIN, type Responsive, useResponsive } from '@/ui/responsive';

export const popupMaxHeight = (windowHeight: number) => 0.9 * (windowHeight - 2 * POPUP_MARGIN);

/** Heights of a sheet: in the one a calculator has all the room it likes, in the other its keys just fit. */
const ROOMY = 690;
const LOW = 526;

/** Broad enough for a calculator's keys beside its amount. */
const BROAD = 560;
/** What a sheet with a calculator needs besides the keys when they stand there. */
const AROUND_KEYS = 214;

/** Gives a measure that shrinks from `usual` to `least` as the window gets lower. */
const roomIn = ({ height, wide }: Pick<Responsive, 'height' | 'wide'>) =>
  wide ? popupMaxHeight(height) : 0.95 * height;

function measuresFor(window: Pick<Responsive, 'height' | 'wide'>) {
  const missing = Math.min(1, Math.max(0, (ROOMY - roomIn(window)) / (ROOMY - LOW)));
  return (usual: number, least: number) => Math.floor(usual - missing * (usual - least));
}

export function useMeasures() {
  return measuresFor(useResponsive());
}

/**
 * The height of all keys in a window that is too low for them below the amount, like a laptop's at 200 %: they stand beside
 * it. Null where they find room below.
 */
export function useKeysBeside(): number | null {
  const window = useResponsive();
  const room = roomIn(window);
  if (room >= LOW || window.width < BROAD) return null;
  return Math.min(188, Math.max(128, room - AROUND_KEYS));
}
