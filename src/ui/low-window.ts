import { POPUP_MARGIN, type Responsive, useResponsive } from '@/ui/responsive';

export const popupMaxHeight = (windowHeight: number) => 0.9 * (windowHeight - 2 * POPUP_MARGIN);

/** Heights of a sheet: in the one a calculator has all the room it likes, in the other its keys just fit. */
const ROOMY = 690;
const LOW = 526;

/** Gives a measure that shrinks from `usual` to `least` as the window gets lower. */
function measuresFor({ height, wide }: Pick<Responsive, 'height' | 'wide'>) {
  const room = wide ? popupMaxHeight(height) : 0.95 * height;
  const missing = Math.min(1, Math.max(0, (ROOMY - room) / (ROOMY - LOW)));
  return (usual: number, least: number) => Math.floor(usual - missing * (usual - least));
}

export function useMeasures() {
  return measuresFor(useResponsive());
}
