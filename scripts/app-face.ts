// TrueType tables: numbers are big-endian, places are counted from the table's start.

type Tables = Record<string, Buffer>;

function tablesOf(font: Buffer): Tables {
  const names = Array.from({ length: font.readUInt16BE(4) }, (_, at) => 12 + 16 * at);
  return Object.fromEntries(
    names.map((at) => {
      const start = font.readUInt32BE(at + 8);
      const table = Buffer.from(font.subarray(start, start + font.readUInt32BE(at + 12)));
      return [font.toString('latin1', at, at + 4), table];
    }),
  );
}

/** Without checksums: cutting the font computes them. */
function fontOf(tables: Tables, start: Buffer): Buffer {
  const names = Object.keys(tables).sort();
  const head = Buffer.alloc(12 + 16 * names.length);
  start.copy(head, 0, 0, 12);
  const parts = [head];
  let place = head.length;
  for (const [at, name] of names.entries()) {
    const table = tables[name] ?? Buffer.alloc(0);
    const padded = Buffer.concat([table, Buffer.alloc(-table.length & 3)]);
    head.write(name, 12 + 16 * at, 'latin1');
    head.writeUInt32BE(place, 20 + 16 * at);
    head.writeUInt32BE(table.length, 24 + 16 * at);
    parts.push(padded);
    place += padded.length;
  }
  return Buffer.concat(parts);
}

function table(tables: Tables, name: string): Buffer {
  const found = tables[name];
  if (!found) throw new Error(`The font has no table "${name}".`);
  return found;
}

type GlyphOf = (code: number) => number;

/** The number of each character's glyph, 0 without one, by the character map's segments (format 4). */
function glyphsOf(cmap: Buffer): GlyphOf {
  const places = Array.from({ length: cmap.readUInt16BE(2) }, (_, at) => cmap.readUInt32BE(8 + 8 * at));
  const map = cmap.subarray(places.find((place) => cmap.readUInt16BE(place) === 4));
  const size = map.readUInt16BE(6); // Of each of the four lists: ends, starts, shifts, offsets.
  return (code) => {
    let end = 14;
    while (map.readUInt16BE(end) < code) end += 2;
    const start = end + size + 2;
    if (map.readUInt16BE(start) > code) return 0;
    const shift = map.readUInt16BE(start + size);
    const offset = map.readUInt16BE(start + 2 * size);
    if (offset === 0) return (code + shift) & 0xffff;
    return map.readUInt16BE(start + 2 * size + offset + 2 * (code - map.readUInt16BE(start)));
  };
}

/** A character map with a segment for each character. */
function mapOf(glyphOf: GlyphOf): Buffer {
  const codes = Array.from({ length: 0xffff }, (_, code) => code).filter((code) => glyphOf(code) > 0);
  const list = (numbers: readonly number[]) => {
    const written = Buffer.alloc(2 * numbers.length);
    for (const [at, number] of numbers.entries()) written.writeUInt16BE(number & 0xffff, 2 * at);
    return written;
  };
  const count = 2 * (codes.length + 1);
  const all = [...codes, 0xffff];
  const shifts = [...codes.map((code) => glyphOf(code) - code), 1];
  const head = [0, 1, 3, 1, 0, 12, 4, 16 + 4 * count, 0, count, 0, 0, 0];
  return Buffer.concat([list(head), list(all), list([0]), list(all), list(shifts), Buffer.alloc(count)]);
}

// Of an outline's points: how each x is written.
const SHORT_X = 2;
const REPEATED = 8;
const SAME_X = 16;

/** An outline moved sideways. Its points follow each other by differences, so only the first one changes. */
function moved(glyph: Buffer, by: number): Buffer {
  const contours = glyph.readInt16BE(0);
  if (contours < 1) throw new Error('A digit is made of other glyphs.');
  const points = glyph.readUInt16BE(8 + 2 * contours) + 1;
  const hints = 10 + 2 * contours;
  const outline = hints + 2 + glyph.readUInt16BE(hints);

  const flags: number[] = [];
  let at = outline;
  while (flags.length < points) {
    const flag = glyph.readUInt8(at++);
    const times = flag & REPEATED ? glyph.readUInt8(at++) + 1 : 1;
    flags.push(...Array.from({ length: times }, () => flag & ~REPEATED));
  }
  const [first = 0, ...rest] = flags;
  const isShort = (first & SHORT_X) !== 0;
  const size = isShort ? 1 : first & SAME_X ? 0 : 2;
  const x = isShort ? glyph.readUInt8(at) * (first & SAME_X ? 1 : -1) : size ? glyph.readInt16BE(at) : 0;

  const head = Buffer.from(glyph.subarray(0, outline));
  head.writeInt16BE(head.readInt16BE(2) + by, 2); // The outline's left edge,
  head.writeInt16BE(head.readInt16BE(6) + by, 6); // and its right one.
  const start = Buffer.alloc(2);
  start.writeInt16BE(x + by);
  const longFirst = first & ~(SHORT_X | SAME_X);
  const changed = [head, Buffer.from([longFirst, ...rest]), start, glyph.subarray(at + size)];
  return Buffer.concat(changed);
}

function hasEqualDigits(tables: Tables): boolean {
  const glyphOf = glyphsOf(table(tables, 'cmap'));
  const widths = Array.from('0123456789', (digit) =>
    table(tables, 'hmtx').readUInt16BE(4 * glyphOf(digit.charCodeAt(0))),
  );
  return new Set(widths).size === 1;
}

/**
 * All digits as wide as the 5. They are new glyphs, of which the font's kerning knows nothing: it would push them closer
 * together or apart.
 */
function equalDigits(tables: Tables): Tables {
  const [glyf, hmtx, head] = [table(tables, 'glyf'), table(tables, 'hmtx'), table(tables, 'head')];
  const [loca, maxp, hhea] = [table(tables, 'loca'), table(tables, 'maxp'), table(tables, 'hhea')];
  const glyphOf = glyphsOf(table(tables, 'cmap'));
  const count = maxp.readUInt16BE(4);
  if (hhea.readUInt16BE(34) !== count) throw new Error('Some glyphs share a width.');
  const long = head.readInt16BE(50) === 1;
  const placeOf = (glyph: number) => (long ? loca.readUInt32BE(4 * glyph) : 2 * loca.readUInt16BE(2 * glyph));
  const outlineOf = (glyph: number) => glyf.subarray(placeOf(glyph), placeOf(glyph + 1));

  const zero = '0'.charCodeAt(0);
  const width = hmtx.readUInt16BE(4 * glyphOf(zero + 5));
  const digits = Array.from({ length: 10 }, (_, digit) => {
    const outline = outlineOf(glyphOf(zero + digit));
    const [left, right] = [outline.readInt16BE(2), outline.readInt16BE(6)];
    const margin = Math.round((width - (right - left)) / 2);
    const metrics = Buffer.alloc(4);
    metrics.writeUInt16BE(width);
    metrics.writeInt16BE(margin, 2);
    return { outline: moved(outline, margin - left), metrics };
  });

  const outlines = [
    ...Array.from({ length: count }, (_, glyph) => outlineOf(glyph)),
    ...digits.map(({ outline }) => outline),
  ].map((outline) => Buffer.concat([outline, Buffer.alloc(-outline.length & 3)]));
  const places = Buffer.alloc(4 * (outlines.length + 1));
  let place = 0;
  for (const [at, outline] of outlines.entries()) {
    place += outline.length;
    places.writeUInt32BE(place, 4 * (at + 1));
  }
  head.writeInt16BE(1, 50);
  maxp.writeUInt16BE(count + 10, 4);
  hhea.writeUInt16BE(count + 10, 34);
  return {
    ...tables,
    glyf: Buffer.concat(outlines),
    loca: places,
    hmtx: Buffer.concat([hmtx, ...digits.map(({ metrics }) => metrics)]),
    cmap: mapOf((code) => (code >= zero && code < zero + 10 ? count + code - zero : glyphOf(code))),
  };
}

/**
 * The font as the app needs it. Its digits have one width, so that amounts stand in columns and do not shake while they
 * count. It claims the given weight, in which phones add the letters that it lacks.
 */
export function appFace(font: Buffer, weight: number): Buffer {
  const given = tablesOf(font);
  const tables = hasEqualDigits(given) ? given : equalDigits(given);
  table(tables, 'OS/2').writeUInt16BE(weight, 4);
  return fontOf(tables, font);
}
