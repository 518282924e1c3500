import { unzlibSync } from 'fflate';

import { bytesOf } from './base64';

// Of a PNG only what the phones' own encoders write: no palettes, not interlaced.

/** How many values a pixel has, by the PNG's kind of colour; the last of an even number is its opacity. */
const VALUES: Readonly<Record<number, number>> = { 0: 1, 2: 3, 4: 2, 6: 4 };
const CHUNKS_FROM = 8;
const BITMAP_HEAD = 54;

function base64Of(bytes: Uint8Array): string {
  const step = 8190; // Of three, so that no part needs padding but the last.
  let text = '';
  for (let at = 0; at < bytes.length; at += step)
    text += btoa(String.fromCharCode(...bytes.subarray(at, at + step)));
  return text;
}

/** The packed pixels, which lie in any number of chunks. */
function packedPixels(png: Uint8Array, view: DataView): Uint8Array {
  const packed = new Uint8Array(png.length);
  let length = 0;
  for (let at = CHUNKS_FROM; at + 8 <= png.length; at += view.getUint32(at) + 12) {
    if (String.fromCharCode(...png.subarray(at + 4, at + 8)) !== 'IDAT') continue;
    const chunk = png.subarray(at + 8, at + 8 + view.getUint32(at));
    packed.set(chunk, length);
    length += chunk.length;
  }
  return packed.subarray(0, length);
}

/** What a value was told apart from: those to its left, above it and in the corner between. */
function guess(filter: number, left: number, above: number, corner: number): number {
  if (filter === 1) return left;
  if (filter === 2) return above;
  if (filter === 3) return (left + above) >> 1;
  const toLeft = Math.abs(above - corner);
  const toAbove = Math.abs(left - corner);
  const toCorner = Math.abs(left + above - 2 * corner);
  if (toLeft <= toAbove && toLeft <= toCorner) return left;
  return toAbove <= toCorner ? above : corner;
}

/** Turns the differences in a line into its values. */
function fillIn(line: Uint8Array, above: Uint8Array, filter: number, pixel: number) {
  if (filter === 0) return;
  for (let x = 0; x < line.length; x++) {
    const begins = x < pixel;
    const left = begins ? 0 : line[x - pixel]!;
    const corner = begins ? 0 : above[x - pixel]!;
    line[x] = line[x]! + guess(filter, left, above[x]!, corner);
  }
}

function emptyBitmap(width: number, height: number): Uint8Array {
  const bitmap = new Uint8Array(BITMAP_HEAD + lineOf(width) * height);
  const head = new DataView(bitmap.buffer);
  bitmap.set([0x42, 0x4d]); // "BM"
  head.setUint32(2, bitmap.length, true);
  head.setUint32(10, BITMAP_HEAD, true);
  head.setUint32(14, BITMAP_HEAD - 14, true);
  head.setInt32(18, width, true);
  head.setInt32(22, height, true);
  head.setUint16(26, 1, true);
  head.setUint16(28, 24, true); // Bits a pixel.
  return bitmap;
}

/** In bytes: three a pixel, filled up to a multiple of four. */
const lineOf = (width: number) => Math.ceil((width * 3) / 4) * 4;

/** A PNG with some transparency on a white ground, as a BMP, both in base64; null where it has none. */
export function opaqueBitmap(base64: string): string | null {
  const png = bytesOf(base64);
  const view = new DataView(png.buffer);
  const [width, height] = [view.getUint32(16), view.getUint32(20)];
  const [depth = 8, kind = 0] = png.subarray(24, 26);
  const values = VALUES[kind];
  if (values === undefined || values % 2 === 1) return null;

  const size = depth / 8;
  const pixel = values * size;
  const [green, blue] = values === 4 ? [size, 2 * size] : [0, 0]; // Grey is told once for all three.
  const lines = unzlibSync(packedPixels(png, view));
  const bitmap = emptyBitmap(width, height);
  let above: Uint8Array = new Uint8Array(width * pixel);
  for (let y = 0; y < height; y++) {
    const start = y * (above.length + 1);
    const line = lines.subarray(start + 1, start + 1 + above.length);
    fillIn(line, above, lines[start]!, pixel);
    above = line;
    // A bitmap begins with its lowest line and tells blue first.
    let to = BITMAP_HEAD + (height - 1 - y) * lineOf(width);
    for (let x = 0; x < line.length; x += pixel) {
      const opacity = line[x + pixel - size]! / 255;
      const ground = 255 * (1 - opacity);
      bitmap[to++] = Math.round(ground + line[x + blue]! * opacity);
      bitmap[to++] = Math.round(ground + line[x + green]! * opacity);
      bitmap[to++] = Math.round(ground + line[x]! * opacity);
    }
  }
  return base64Of(bitmap);
}
