/** The extra tick below zero must be worth at least this share of the span. */
const MIN_NEG_TICK_RATIO = 0.1;

const TOLERANCE = 1e-9;
const STEPS = [1, 2, 2.5, 5, 10] as const;

function magnitudeOf(value: number): number {
  return 10 ** Math.floor(Math.log10(value));
}

function multiplesWithin(lo: number, hi: number, step: number): number[] {
  const first = Math.ceil(lo / step - TOLERANCE);
  const last = Math.floor(hi / step + TOLERANCE);
  const ticks = Array.from({ length: Math.max(0, last - first + 1) }, (_, i) => (first + i) * step);
  return ticks.map((tick) => (Math.abs(tick) < step * TOLERANCE ? 0 : tick));
}

function nextSmallerStep(step: number): number {
  const magnitude = magnitudeOf(step);
  const position = STEPS.findIndex((candidate) => candidate >= step / magnitude - TOLERANCE);
  const smaller = STEPS[position - 1];
  return smaller === undefined ? (5 * magnitude) / 10 : smaller * magnitude;
}

/** A few round values inside the range, ascending; the range itself is never widened. */
export function niceTicks(lo: number, hi: number, count = 3): number[] {
  if (!Number.isFinite(lo) || !Number.isFinite(hi)) return [0];
  if (hi < lo) return niceTicks(hi, lo, count);
  if (hi === lo) return [lo];

  const rawStep = (hi - lo) / Math.max(1, count - 1);
  const magnitude = magnitudeOf(rawStep);
  let step = magnitude * (STEPS.find((candidate) => rawStep / magnitude <= candidate) ?? 10);
  let ticks = multiplesWithin(lo, hi, step);
  for (let tries = 0; ticks.length < 2 && tries < 8; tries++) {
    step = nextSmallerStep(step);
    ticks = multiplesWithin(lo, hi, step);
  }
  return ticks.length > 0 ? ticks : [lo];
}

/** One round value below zero when the data dip far enough below it and no tick shows that yet. */
export function negativeTick(lo: number, hi: number, ticks: readonly number[]): number | null {
  if (!Number.isFinite(lo) || !Number.isFinite(hi) || lo >= 0) return null;
  if (hi <= lo || ticks.some((tick) => tick < 0)) return null;
  const magnitude = magnitudeOf(-lo);
  const size = magnitude * (STEPS.findLast((candidate) => candidate <= -lo / magnitude + TOLERANCE) ?? 1);
  return size > 0 && size / (hi - lo) >= MIN_NEG_TICK_RATIO ? -size : null;
}

/** Ticks of a bar chart, whose range always holds zero. */
export function barTicks(lo: number, hi: number): number[] {
  const ticks = niceTicks(lo, hi, 3);
  const below = negativeTick(lo, hi, ticks);
  return below === null ? ticks : [below, ...ticks];
}

/** Values at the bottom and top edge of a plot; `span` is never 0. */
export type ChartAxis = { lo: number; hi: number; span: number };

export function axisBetween(lo: number, hi: number): ChartAxis {
  return { lo, hi, span: hi - lo || 1 };
}

export function computeAxis(
  values: readonly number[],
  { minSpanRatio = 0, baseline }: { minSpanRatio?: number; baseline?: number } = {},
): ChartAxis {
  if (values.length === 0) return axisBetween(0, 1);
  const smallest = values.reduce((a, b) => Math.min(a, b));
  const largest = values.reduce((a, b) => Math.max(a, b));
  let lo = Math.min(smallest, baseline ?? smallest);
  let hi = Math.max(largest, baseline ?? largest);

  if (minSpanRatio > 0) {
    const mean = values.reduce((a, b) => a + b, 0) / values.length;
    const missing = Math.abs(mean * minSpanRatio) - (hi - lo);
    if (missing > 0) {
      lo -= missing / 2;
      hi += missing / 2;
      // Figures that are never negative show no room below zero.
      if (smallest >= 0 && lo < 0) {
        hi -= lo;
        lo = 0;
      }
    }
  }
  return axisBetween(lo, hi);
}

export function yInPlot(
  value: number,
  axis: ChartAxis,
  height: number,
  padTop: number,
  padBottom: number,
): number {
  return padTop + (height - padTop - padBottom) * (1 - (value - axis.lo) / axis.span);
}

/** In multiples of the font size, for the characters of compact amounts. */
const CHARACTER_WIDTHS: Readonly<Record<string, number>> = {
  '.': 0.286,
  ',': 0.303,
  ' ': 0.23,
  '\u2212': 0.636,
  '-': 0.608,
  '+': 0.608,
  t: 0.428,
  r: 0.392,
  ỷ: 0.583,
  k: 0.555,
  K: 0.679,
  M: 0.853,
  B: 0.674,
  '•': 0.553,
  '%': 0.849,
};
const DIGIT_WIDTH = 0.71;

export function axisLabelWidth(label: string, fontSize: number): number {
  let width = 0;
  for (const character of label) {
    width += character >= '0' && character <= '9' ? DIGIT_WIDTH : (CHARACTER_WIDTHS[character] ?? 1);
  }
  return width * fontSize;
}

/** Width of the column of axis labels, found without drawing them. */
export function axisGutter(labels: readonly string[], fontSize: number, least = 36): number {
  const widest = Math.max(0, ...labels.map((label) => axisLabelWidth(label, fontSize)));
  return Math.min(80, Math.max(least, Math.ceil(widest) + 16));
}
