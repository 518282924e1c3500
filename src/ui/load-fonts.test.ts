import { readFileSync } from 'node:fs';

import subsetFont from 'subset-font';

import { CURRENCY_LIST } from '@/core/currencies';
import { formatCurrency } from '@/core/number-format';
import { text } from '@/ui/theme';

import { glyphsOf } from '../../scripts/app-face';

const fontNamed = (name: string) => readFileSync(`assets/fonts/${name}.ttf`);
const placeOf = (table: string, font: Buffer) => font.readUInt32BE(font.indexOf(table) + 8);

// What stands out of a line is cut off, by an iPhone as by a browser: "Ốm" would read "Ôm".
test.each(
  [
    'BeVietnamPro_400Regular',
    'BeVietnamPro_500Medium',
    'BeVietnamPro_600SemiBold',
    'NotoSerifDisplay_400Regular',
  ].flatMap((name) => [`${name}.ttf`, `${name}.woff2`]),
)('the capitals of %s fit into a line with their marks', async (file) => {
  const whole = readFileSync(`assets/fonts/${file}`);
  const font = Buffer.from(await subsetFont(whole, 'ẤẦẨẪẮẰẲẴẾỀỂỄỐỒỔỖ', { targetFormat: 'truetype' }));
  const glyf = placeOf('glyf', font);
  const loca = placeOf('loca', font);
  const isLong = font.readInt16BE(placeOf('head', font) + 50) === 1;
  const places = Array.from({ length: font.readUInt16BE(placeOf('maxp', font) + 4) + 1 }, (_, glyph) =>
    isLong ? font.readUInt32BE(loca + 4 * glyph) : 2 * font.readUInt16BE(loca + 2 * glyph),
  );
  const drawn = places.filter((place, glyph) => place < (places[glyph + 1] ?? 0));
  const isWhole = (place: number) => font.readInt16BE(glyf + place) > 0; // Others, as Ů, are put together from these.
  const tops = drawn.filter(isWhole).map((place) => font.readInt16BE(glyf + place + 8));
  expect(Math.max(...tops)).toBeLessThanOrEqual(font.readInt16BE(placeOf('hhea', font) + 4));
});

// It also takes away the upper end of a line that is lower than the font asks for: "Ấn Độ" would read "Ân Độ".
test('a title has the height that its font asks for', () => {
  const font = fontNamed('NotoSerifDisplay_400Regular');
  const hhea = placeOf('hhea', font);
  const { fontSize, lineHeight } = text.pageTitle;
  const asked = (font.readInt16BE(hhea + 4) - font.readInt16BE(hhea + 6)) / 1000;
  expect(asked * fontSize).toBeLessThanOrEqual(lineHeight);
});

// What it lacks comes from another face, far bolder: "−55.000 ₫" began with a thick bar.
test('the face of large amounts has all their signs', () => {
  const font = fontNamed('NotoSerifDisplay_400Regular');
  const glyphOf = glyphsOf(font.subarray(placeOf('cmap', font)));
  const written = CURRENCY_LIST.map(({ code }) => `+${formatCurrency(-1234.56, code, 'vi')}`).join('');
  expect(Array.from(written).filter((sign) => glyphOf(sign.charCodeAt(0)) === 0)).toEqual([]);
});
