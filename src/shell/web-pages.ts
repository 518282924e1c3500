import type { TextStyle } from 'react-native';

// Measures for the browser build's pages and texts.

export const SIDE_PANEL_MAX = 560;

type Frame = { paddingLeft: number; paddingRight: number; contentWidth: number };
type FrameMeasures = { column: number; gutter: number; padding: number; content: number };

/** Places the content at the left edge of a centred column. */
export function subpageFrame(
  windowWidth: number,
  { column, gutter, padding, content }: FrameMeasures,
): Frame {
  const width = Math.max(0, windowWidth);
  const margin = Math.max(0, (width - column) / 2);
  const paddingLeft = Math.max(0, margin + gutter - padding);
  const contentWidth = Math.max(0, Math.min(content, width - 2 * paddingLeft));
  return { paddingLeft, paddingRight: Math.max(0, width - paddingLeft - contentWidth), contentWidth };
}

export function sidePanelWidth(windowWidth: number, max = SIDE_PANEL_MAX, share = 0.92): number {
  return Math.round(Math.max(0, Math.min(max, windowWidth * share)));
}

/** The size of body text that counts as scale 1. */
const IOS_BODY_PX = 17;
const TEXT_SCALE_MIN = 0.75;
const TEXT_SCALE_MAX = 3.2;
const DESKTOP_TEXT_SCALE = 0.875;

/** How much larger the person's device writes than usual, from the size of its body text. */
export function dynamicTypeScale(bodyPx: number): number {
  if (!(Number.isFinite(bodyPx) && bodyPx > 0)) return 1;
  const scale = Math.min(TEXT_SCALE_MAX, Math.max(TEXT_SCALE_MIN, bodyPx / IOS_BODY_PX));
  return Math.abs(scale - 1) <= 0.02 ? 1 : scale;
}

/** Only the measures that a scale changes; null when there are none or nothing changes. */
export function scaleTextStyle(style: TextStyle | null | undefined, scale: number): TextStyle | null {
  if (!style || scale === 1) return null;
  const sized = (['fontSize', 'lineHeight', 'letterSpacing'] as const).flatMap((measure) => {
    const value = style[measure];
    return typeof value === 'number' && Number.isFinite(value) ? [[measure, value * scale] as const] : [];
  });
  return sized.length ? Object.fromEntries(sized) : null;
}

export function desktopTextScale(wide: boolean, withMouse: boolean): number {
  return wide && withMouse ? DESKTOP_TEXT_SCALE : 1;
}

/** iPads call themselves Macs; only their touch points tell. */
export function isAppleTouchBrowser(userAgent: string, platform: string, touchPoints: number): boolean {
  return /iPhone|iPad|iPod/.test(userAgent) || (platform === 'MacIntel' && touchPoints > 1);
}
