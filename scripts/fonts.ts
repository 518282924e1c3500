// Writes assets/fonts: the app's four faces cut to Latin and Vietnamese, as TTF for phones and WOFF2 for browsers.
import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';

import subsetFont from 'subset-font';

import { appFace, fittedFace } from './app-face.ts';

const PACKAGES = 'node_modules/@expo-google-fonts';
const FACES = [
  'be-vietnam-pro/400Regular/BeVietnamPro_400Regular',
  'be-vietnam-pro/500Medium/BeVietnamPro_500Medium',
  'be-vietnam-pro/600SemiBold/BeVietnamPro_600SemiBold',
  'noto-serif-display/400Regular/NotoSerifDisplay_400Regular',
];
// Of the rarer Latin letters those of Vietnamese, Romanian and written-out Chinese: the others weigh as much as all these.
const RANGES: [number, number][] = [
  [0x20, 0x17f],
  [0x1a0, 0x1a1],
  [0x1af, 0x1b0],
  [0x1cd, 0x1dc],
  [0x218, 0x21b],
  [0x300, 0x323],
  [0x1ea0, 0x1eff],
  [0x2000, 0x206f],
  [0x20a0, 0x20bf],
  [0x2190, 0x2193],
  [0x2200, 0x2265],
];
/** What letters need to stand right, and digits of equal width; no small capitals or other variants. */
const FEATURES = ['ccmp', 'locl', 'mark', 'mkmk', 'kern', 'liga', 'calt', 'tnum', 'lnum'];
/** The licence and its address, which have to stay in the font; its copyright stays by itself. */
const LICENCE = [13, 14];
/** The lowest line of a text in the display face, as a share of its letters' size: that of `pageTitle`. */
const LOWEST_TITLE = 38 / 32;
const glyphs = RANGES.flatMap(([from, to]) =>
  Array.from({ length: to - from + 1 }, (_, at) => String.fromCodePoint(from + at)),
).join('');

await mkdir('assets/fonts', { recursive: true });
for (const face of FACES) {
  // Chinese, Japanese and Korean titles and buttons stand out only in a bolder face than our medium one.
  const source = appFace(
    await readFile(`${PACKAGES}/${face}.ttf`),
    face.includes('BeVietnamPro_400') ? 400 : 600,
  );
  const name = face.slice(face.lastIndexOf('/') + 1);
  // Hints only serve screens with far fewer dots than phones and today's monitors have.
  const cut = (from: Buffer, targetFormat: 'truetype' | 'woff2') =>
    subsetFont(from, glyphs, {
      targetFormat,
      noHinting: true,
      keepFeatures: FEATURES,
      preserveNameIds: LICENCE,
    });
  const lowestLine = face.includes('Serif') ? LOWEST_TITLE : undefined;
  const fitted = fittedFace(Buffer.from(await cut(source, 'truetype')), lowestLine);
  await writeFile(`assets/fonts/${name}.ttf`, await cut(fitted, 'truetype'));
  await writeFile(`assets/fonts/${name}.woff2`, await cut(fitted, 'woff2'));
}
await copyFile(`${PACKAGES}/be-vietnam-pro/LICENSE_FONT`, 'assets/fonts/LICENSE-BeVietnamPro.txt');
await copyFile(`${PACKAGES}/noto-serif-display/LICENSE_FONT`, 'assets/fonts/LICENSE-NotoSerifDisplay.txt');
