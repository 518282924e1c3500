import { readFileSync } from 'node:fs';

// An iPhone cuts off what stands out of a text's first line: "Ốm" would read "Ôm".
test.each(['400Regular', '500Medium', '600SemiBold'])('all letters of %s fit into a line', (weight) => {
  const font = readFileSync(`assets/fonts/BeVietnamPro_${weight}.ttf`);
  const [head, maxp, hhea, loca, glyf] = ['head', 'maxp', 'hhea', 'loca', 'glyf'].map((table) =>
    font.readUInt32BE(font.indexOf(table) + 8),
  ) as [number, number, number, number, number];
  const isLong = font.readInt16BE(head + 50) === 1;
  const places = Array.from({ length: font.readUInt16BE(maxp + 4) + 1 }, (_, glyph) =>
    isLong ? font.readUInt32BE(loca + 4 * glyph) : 2 * font.readUInt16BE(loca + 2 * glyph),
  );
  const drawn = places.filter((place, glyph) => place < (places[glyph + 1] ?? 0));
  const tops = drawn.map((place) => font.readInt16BE(glyf + place + 8));
  expect(Math.max(...tops)).toBeLessThanOrEqual(font.readInt16BE(hhea + 4));
});
