/** The drawing area is a square of this side; the ring lies around its middle. */
export const DONUT_SIZE = 220;
const MIDDLE = DONUT_SIZE / 2;
const INNER = 56;
const OUTER = 96;
/** The chosen slice stands out. */
const OUTER_CHOSEN = 102;
/** An arc that ends where it begins would not be drawn, so a ring of one segment is drawn as two halves. */
const WHOLE = 359.99;

/** Degrees clockwise from 12 o'clock. */
export type Segment = { start: number; span: number };

/** One after another around the ring, each as long as its share. */
export function segmentsOf(values: readonly number[]): Segment[] {
  const total = values.reduce((sum, value) => sum + value, 0) || 1;
  let start = 0;
  return values.map((value) => {
    const span = (value / total) * 360;
    const segment = { start, span };
    start += span;
    return segment;
  });
}

function pointAt(radius: number, degrees: number): string {
  const angle = (degrees * Math.PI) / 180;
  return `${(MIDDLE + radius * Math.sin(angle)).toFixed(2)} ${(MIDDLE - radius * Math.cos(angle)).toFixed(2)}`;
}

/** Around the middle, clockwise for 1; what runs the other way inside it is left out. */
function circle(radius: number, sweep: 0 | 1): string {
  const half = (degrees: number) => `A ${radius} ${radius} 0 0 ${sweep} ${pointAt(radius, degrees)}`;
  return `M ${pointAt(radius, 0)} ${half(180)} ${half(0)} Z`;
}

/** The outline of a segment as an SVG path. */
export function segmentPath({ start, span }: Segment, chosen: boolean): string {
  const outer = chosen ? OUTER_CHOSEN : OUTER;
  if (span > WHOLE) return `${circle(outer, 1)} ${circle(INNER, 0)}`;
  const end = start + span;
  const large = span > 180 ? 1 : 0;
  return [
    `M ${pointAt(outer, start)}`,
    `A ${outer} ${outer} 0 ${large} 1 ${pointAt(outer, end)}`,
    `L ${pointAt(INNER, end)}`,
    `A ${INNER} ${INNER} 0 ${large} 0 ${pointAt(INNER, start)}`,
    'Z',
  ].join(' ');
}
