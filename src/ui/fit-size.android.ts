import { PixelRatio } from 'react-native';

const SMALLEST = 4;

/**
 * How large React Native draws a text that may shrink but fits, in pixels. It halves its way up from the smallest size, and
 * rounds down at each step.
 */
function drawnSize(size: number, smallest: number): number {
  let drawn = size;
  let low = smallest;
  for (let last = size, ends = false; !ends;) {
    ends = low === size;
    const next = Math.trunc((low + size + 1) / 2);
    drawn = Math.max(smallest, Math.trunc(Math.fround(drawn * Math.fround(next / last))));
    low = next;
    last = next;
  }
  return drawn;
}

const given = new Map<number, number>();

/** The font size to ask for so that a text that fits is drawn in this one: of 14 points many phones would make 12. */
export function sizeToFit(size: number, enlargement: number): number {
  const scale = PixelRatio.get() * enlargement;
  const smallest = Math.trunc(SMALLEST * PixelRatio.get());
  const wanted = Math.ceil(size * scale);
  if (!(wanted > smallest)) return size; // As in a page without any room: there is no way up.
  let asked = given.get(wanted) ?? wanted;
  while (drawnSize(asked, smallest) < wanted) asked += 1;
  given.set(wanted, asked);
  return asked === wanted ? size : (asked - 0.1) / scale; // It is rounded up.
}
