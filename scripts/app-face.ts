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
export function glyphsOf(cmap: Buffer): GlyphOf {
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

const numbers16 = (...numbers: readonly number[]) => {
  const written = Buffer.alloc(2 * numbers.length);
  for (const [at, number] of numbers.entries()) written.writeUInt16BE(number, 2 * at);
  return written;
};

type Tagged = [tag: string, table: Buffer];

/** A list of tagged tables: its records, then the tables. Their places count from `before` bytes in front of the list. */
function tagged(tables: readonly Tagged[], before = 0): Buffer {
  const head = numbers16(tables.length, ...tables.flatMap(() => [0, 0, 0]));
  let place = before + head.length;
  for (const [at, [tag, { length }]] of tables.entries()) {
    head.write(tag, 2 + 6 * at, 'latin1');
    head.writeUInt16BE(place, 6 + 6 * at);
    place += length;
  }
  return Buffer.concat([head, ...tables.map(([, part]) => part)]);
}

function untagged(list: Buffer, before = 0): Tagged[] {
  return Array.from({ length: list.readUInt16BE(before) }, (_, at) => {
    const record = before + 2 + 6 * at;
    return [list.toString('latin1', record, record + 4), list.subarray(list.readUInt16BE(record + 4))];
  });
}

const listAt = (part: Buffer, place: number) =>
  Array.from({ length: part.readUInt16BE(place) }, (_, at) => part.readUInt16BE(place + 2 + 2 * at));

/** The font's substitutions and one more, for texts that ask for `feature`: other glyphs in place of the given ones. */
function withFeature(gsub: Buffer, feature: string, glyphs: ReadonlyMap<number, number>): Buffer {
  const part = (at: number) => gsub.subarray(gsub.readUInt16BE(at));
  const [scripts, features, lookups] = [untagged(part(4)), untagged(part(6)), part(8)];

  const language = (known: Buffer) => {
    const offered = [...listAt(known, 4), features.length];
    return numbers16(0, known.readUInt16BE(2), offered.length, ...offered);
  };
  const script = (known: Buffer) => {
    const standard = known.readUInt16BE(0);
    const others = tagged(
      untagged(known, 2).map(([tag, other]) => [tag, language(other)]),
      2,
    );
    if (!standard) return Buffer.concat([numbers16(0), others]);
    return Buffer.concat([numbers16(2 + others.length), others, language(known.subarray(standard))]);
  };

  const places = listAt(lookups, 0);
  const lookup = [1, 0, 1, 8]; // Glyph for glyph, in one table.
  const substitution = [
    2,
    6 + 2 * glyphs.size,
    glyphs.size,
    ...glyphs.values(),
    1,
    glyphs.size,
    ...glyphs.keys(),
  ];
  const parts = [
    tagged(scripts.map(([tag, known]) => [tag, script(known)])),
    tagged([
      ...features.map(([tag, known]): Tagged => {
        const used = listAt(known, 2);
        return [tag, numbers16(0, used.length, ...used)];
      }),
      [feature, numbers16(0, 1, places.length)],
    ]),
    numbers16(places.length + 1, ...places.map((place) => place + 2), lookups.length + 2),
    lookups.subarray(2 + 2 * places.length),
    numbers16(...lookup, ...substitution),
  ] as const;
  const start = 10 + parts[0].length;
  return Buffer.concat([numbers16(1, 0, 10, start, start + parts[1].length), ...parts]);
}

// Of an outline's points: how each x and y is written.
const SHORT = { x: 2, y: 4 };
const REPEATED = 8;
const SAME = { x: 16, y: 32 };

/** How the points of an outline are written, each with a flag of its own, and where the flags and the points begin. */
function pointsOf(glyph: Buffer) {
  const contours = glyph.readInt16BE(0);
  if (contours < 1) throw new Error('A glyph is made of others.');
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
  return { outline, flags, at };
}

const sizeOf = (flag: number, axis: 'x' | 'y') => (flag & SHORT[axis] ? 1 : flag & SAME[axis] ? 0 : 2);

/** How far a point lies from the one before it. */
function stepAt(glyph: Buffer, at: number, flag: number, axis: 'x' | 'y'): number {
  if (flag & SHORT[axis]) return glyph.readUInt8(at) * (flag & SAME[axis] ? 1 : -1);
  return flag & SAME[axis] ? 0 : glyph.readInt16BE(at);
}

/** An outline moved sideways. Its points follow each other by differences, so only the first one changes. */
function moved(glyph: Buffer, by: number): Buffer {
  const { outline, flags, at } = pointsOf(glyph);
  const [first = 0, ...rest] = flags;

  const head = Buffer.from(glyph.subarray(0, outline));
  head.writeInt16BE(head.readInt16BE(2) + by, 2); // The outline's left edge,
  head.writeInt16BE(head.readInt16BE(6) + by, 6); // and its right one.
  const start = Buffer.alloc(2);
  start.writeInt16BE(stepAt(glyph, at, first, 'x') + by);
  const longFirst = first & ~(SHORT.x | SAME.x);
  const changed = [head, Buffer.from([longFirst, ...rest]), start, glyph.subarray(at + sizeOf(first, 'x'))];
  return Buffer.concat(changed);
}

/** An outline that ends at `top`: what stands above `from` is as much flatter. */
function flattened(glyph: Buffer, from: number, top: number): Buffer {
  const { outline, flags, at } = pointsOf(glyph);
  const ys = flags.reduce((place, flag) => place + sizeOf(flag, 'x'), at);
  const share = (top - from) / (glyph.readInt16BE(8) - from);
  const flat = (y: number) => (y > from ? Math.round(from + (y - from) * share) : y);

  const steps = Buffer.alloc(2 * flags.length);
  let place = ys;
  let y = 0;
  for (const [point, flag] of flags.entries()) {
    const next = y + stepAt(glyph, place, flag, 'y');
    steps.writeInt16BE(flat(next) - flat(y), 2 * point);
    place += sizeOf(flag, 'y');
    y = next;
  }
  const head = Buffer.from(glyph.subarray(0, outline));
  head.writeInt16BE(top, 8);
  const long = Buffer.from(flags.map((flag) => flag & ~(SHORT.y | SAME.y)));
  return Buffer.concat([head, long, glyph.subarray(at, ys), steps]);
}

function outlinesOf(tables: Tables): Buffer[] {
  const [glyf, loca] = [table(tables, 'glyf'), table(tables, 'loca')];
  const long = table(tables, 'head').readInt16BE(50) === 1;
  const placeOf = (glyph: number) => (long ? loca.readUInt32BE(4 * glyph) : 2 * loca.readUInt16BE(2 * glyph));
  const count = table(tables, 'maxp').readUInt16BE(4);
  return Array.from({ length: count }, (_, glyph) => glyf.subarray(placeOf(glyph), placeOf(glyph + 1)));
}

function withOutlines(tables: Tables, given: readonly Buffer[]): Tables {
  const outlines = given.map((outline) => Buffer.concat([outline, Buffer.alloc(-outline.length & 3)]));
  const places = Buffer.alloc(4 * (outlines.length + 1));
  let place = 0;
  for (const [at, outline] of outlines.entries()) {
    place += outline.length;
    places.writeUInt32BE(place, 4 * (at + 1));
  }
  table(tables, 'head').writeInt16BE(1, 50);
  return { ...tables, glyf: Buffer.concat(outlines), loca: places };
}

function hasEqualDigits(tables: Tables): boolean {
  const glyphOf = glyphsOf(table(tables, 'cmap'));
  const widths = Array.from('0123456789', (digit) =>
    table(tables, 'hmtx').readUInt16BE(4 * glyphOf(digit.charCodeAt(0))),
  );
  return new Set(widths).size === 1;
}

type Glyph = { outline: Buffer; metrics: Buffer };

const metricsOf = (width: number, left: number) => {
  const metrics = Buffer.alloc(4);
  metrics.writeUInt16BE(width);
  metrics.writeInt16BE(left, 2);
  return metrics;
};

/** The font with more glyphs, numbered from `first` on. */
function withGlyphs(given: Tables, added: readonly Glyph[]): { first: number; tables: Tables } {
  const [maxp, hhea, hmtx] = [table(given, 'maxp'), table(given, 'hhea'), table(given, 'hmtx')];
  const first = maxp.readUInt16BE(4);
  const wide = hhea.readUInt16BE(34); // The glyphs from here on share the width of the one before.
  const shared = Array.from({ length: first - wide }, (_, at) =>
    metricsOf(hmtx.readUInt16BE(4 * (wide - 1)), hmtx.readInt16BE(4 * wide + 2 * at)),
  );
  const outlines = [...outlinesOf(given), ...added.map(({ outline }) => outline)];
  maxp.writeUInt16BE(outlines.length, 4);
  hhea.writeUInt16BE(outlines.length, 34);
  const metrics = [hmtx.subarray(0, 4 * wide), ...shared, ...added.map((glyph) => glyph.metrics)];
  return { first, tables: { ...withOutlines(given, outlines), hmtx: Buffer.concat(metrics) } };
}

/**
 * The font with a second set of digits, all as wide as the 5, for texts that ask for equal ones ("tnum"). Its kerning
 * knows nothing of them: it would push them closer together or apart.
 */
function withEqualDigits(given: Tables): Tables {
  const hmtx = table(given, 'hmtx');
  const glyphOf = glyphsOf(table(given, 'cmap'));
  const outlines = outlinesOf(given);

  const zero = '0'.charCodeAt(0);
  const width = hmtx.readUInt16BE(4 * glyphOf(zero + 5));
  const digits = Array.from({ length: 10 }, (_, digit) => {
    const outline = outlines[glyphOf(zero + digit)] ?? Buffer.alloc(0);
    const [left, right] = [outline.readInt16BE(2), outline.readInt16BE(6)];
    const margin = Math.round((width - (right - left)) / 2);
    return { outline: moved(outline, margin - left), metrics: metricsOf(width, margin) };
  });

  const { first, tables } = withGlyphs(given, digits);
  const equal = new Map(digits.map((_, digit) => [glyphOf(zero + digit), first + digit]));
  return { ...tables, GSUB: withFeature(table(tables, 'GSUB'), 'tnum', equal) };
}

/** A character map (format 4) with a segment for each character, which cutting the font joins. */
function mapOf(glyphs: readonly (readonly [code: number, glyph: number])[]): Buffer {
  const segments = [...glyphs, [0xffff, 0] as const];
  const codes = segments.map(([code]) => code);
  const shifts = segments.map(([code, glyph]) => (glyph - code) & 0xffff);
  const size = 2 * segments.length;
  const half = 2 ** Math.floor(Math.log2(segments.length)); // What the format wants said for a search by halves.
  const search = [size, 2 * half, Math.log2(half), size - 2 * half];
  const lists = [...codes, 0, ...codes, ...shifts, ...segments.map(() => 0)];
  const head = [0, 2, 0, 3, 0, 20, 3, 1, 0, 20]; // The one map that follows serves Apple and all others.
  return numbers16(...head, 4, 16 + 4 * size, 0, ...search, ...lists);
}

const MINUS = '−'.charCodeAt(0);

/**
 * The font with a minus sign, as wide as its plus sign. Else another face's stands in front of an amount, far bolder. It is
 * twice as thick as the finest lines: a debt must not pass for money.
 */
function withMinus(given: Tables): Tables {
  const glyphOf = glyphsOf(table(given, 'cmap'));
  const outlines = outlinesOf(given);
  const boundsOf = (sign: string) => {
    const outline = outlines[glyphOf(sign.charCodeAt(0))] ?? Buffer.alloc(0);
    return [2, 4, 6, 8].map((at) => outline.readInt16BE(at)) as [number, number, number, number];
  };
  const [left, low, right, high] = boundsOf('+');
  const [, under, , over] = boundsOf('–');
  const height = 2 * (over - under);
  const bottom = Math.floor((low + high - height) / 2);

  const corners = [left, 0, right - left, 0, bottom, height, 0, -height]; // Each by its distance from the one before.
  const outline = Buffer.concat([
    numbers16(1, left, bottom, right, bottom + height, 3, 0),
    Buffer.from([1, 1, 1, 1]),
    numbers16(...corners.map((distance) => distance & 0xffff)),
  ]);
  const width = table(given, 'hmtx').readUInt16BE(4 * glyphOf('+'.charCodeAt(0)));
  const { first, tables } = withGlyphs(given, [{ outline, metrics: metricsOf(width, left) }]);

  const known = Array.from({ length: 0xffff }, (_, code) => [code, glyphOf(code)] as const);
  const glyphs = known.map(([code, glyph]) => [code, code === MINUS ? first : glyph] as const);
  return { ...tables, cmap: mapOf(glyphs.filter(([, glyph]) => glyph > 0)) };
}

/**
 * The font as the app needs it. It has digits of one width, too, so that amounts stand in columns and do not shake while
 * they count, and a minus sign to go with them. It claims the given weight, in which phones add the letters that it lacks.
 */
export function appFace(font: Buffer, weight: number): Buffer {
  const given = tablesOf(font);
  const counting = hasEqualDigits(given) ? given : withEqualDigits(given);
  const hasMinus = glyphsOf(table(counting, 'cmap'))(MINUS) > 0;
  const tables = hasMinus ? counting : withMinus(counting);
  table(tables, 'OS/2').writeUInt16BE(weight, 4);
  return fontOf(tables, font);
}

/**
 * The same with flatter marks on Ấ and Ổ, which else stand out of their line. An iPhone cuts off what does, and so does a
 * browser where a text may have no more lines: "Ốm" would read "Ôm". A line lower than the font asks for loses its upper end,
 * too: `line` is the lowest that a text has, as a share of its letters' size, and the font then asks for no more.
 */
export function fittedFace(face: Buffer, line = Infinity): Buffer {
  const tables = tablesOf(face);
  const hhea = table(tables, 'hhea');
  const outlines = outlinesOf(tables);
  const height = Math.floor(line * table(tables, 'head').readUInt16BE(18));
  if (hhea.readInt16BE(4) - hhea.readInt16BE(6) > height) {
    const lowest = Math.min(...outlines.map((outline) => (outline.length > 0 ? outline.readInt16BE(4) : 0)));
    hhea.writeInt16BE(height + lowest, 4);
    hhea.writeInt16BE(lowest, 6);
  }
  const top = hhea.readInt16BE(4);
  const capital = table(tables, 'OS/2').readInt16BE(88);
  // Three rare letters made of others, as Ů, reach hardly above and stay.
  const fits = (outline: Buffer) =>
    outline.length === 0 || outline.readInt16BE(0) < 0 || outline.readInt16BE(8) <= top;
  const flat = outlines.map((outline) => (fits(outline) ? outline : flattened(outline, capital, top)));
  return fontOf(withOutlines(tables, flat), face);
}
