// Writes the pictures of src/pictures from openly licensed drawings and our own.
// Run it by hand after a change of picture-list.ts, service-marks.ts or drawings/, and look at the result.
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';

import sharp from 'sharp';

import {
  flags,
  illustrations,
  scenes,
  selectable,
  type Ground,
  type Picture,
  type Placed,
  type Scene,
} from './picture-list.ts';
import { drawMark, serviceMarks } from './service-marks.ts';

const root = path.join(import.meta.dirname, '../');
const out = `${root}src/pictures/`;

const grounds: Record<Ground, [inner: string, outer: string]> = {
  leaf: ['#F1FAE8', '#D9F0C6'],
  sky: ['#EDF6FE', '#CFE5F8'],
  sun: ['#FFF9E6', '#FBEBB9'],
  rose: ['#FEF1F0', '#F9D9D8'],
  cloud: ['#F7F7F5', '#E3E5E0'],
  dusk: ['#F3F1F7', '#DAD7E4'],
  storm: ['#E9EDF1', '#C5CDD6'],
};

// Rounds the edges of own drawings with a light from the upper left, like the 3D set's.
const filters = ['soft', 'thin']
  .map((id) => {
    const [blur, shift] = id === 'soft' ? [5, 5] : [2.5, 2.5];
    return `<filter id="${id}" x="-10%" y="-10%" width="120%" height="120%">
      <feGaussianBlur in="SourceAlpha" stdDeviation="${blur}" result="blur"/>
      <feOffset in="blur" dx="${shift}" dy="${shift}" result="down"/><feOffset in="blur" dx="-${shift}" dy="-${shift}" result="up"/>
      <feComposite in="SourceAlpha" in2="down" operator="out" result="litEdge"/><feComposite in="SourceAlpha" in2="up" operator="out" result="darkEdge"/>
      <feFlood flood-color="#fff" flood-opacity=".36"/><feComposite in2="litEdge" operator="in" result="lit"/>
      <feFlood flood-color="#3A1F5C" flood-opacity=".34"/><feComposite in2="darkEdge" operator="in" result="dark"/>
      <feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="dark"/><feMergeNode in="lit"/></feMerge></filter>`;
  })
  .join('');

function emojiFile(emoji: string): string {
  const points = Array.from(emoji, (sign) => sign.codePointAt(0)!.toString(16));
  const names = [
    points.join('-'),
    points.filter((point) => point !== 'fe0f').join('-'),
    `${points.join('-')}-fe0f`,
  ];
  const file = names
    .map((name) => `${root}node_modules/@lobehub/fluent-emoji-3d/assets/${name}.webp`)
    .find((path) => existsSync(path));
  if (!file) throw new Error(`The set has no ${emoji} (${names[0]})`);
  return file;
}

async function drawn(art: string, size: number): Promise<Buffer> {
  const fit = { width: size, height: size, fit: 'contain', background: '#0000' } as const;
  if (art.startsWith('flag:')) {
    const svg = readFileSync(`${root}node_modules/circle-flags/flags/${art.slice(5)}.svg`);
    return sharp(svg, { density: 144 }).resize(fit).png().toBuffer();
  }
  if (/^[a-z]/.test(art)) {
    const svg = readFileSync(`${root}scripts/drawings/${art}.svg`, 'utf8').replace(
      '<defs>',
      `<defs>${filters}`,
    );
    return sharp(Buffer.from(svg), { density: 144 }).resize(fit).png().toBuffer();
  }
  return sharp(emojiFile(art)).resize(fit).png().toBuffer();
}

/** The layers over each other, each with a soft shadow when they stand on a ground. */
async function composed(layers: readonly Placed[], size: number, ground?: Ground): Promise<Buffer> {
  const images = layers.map(async ([art, x, y, share, tilt = 0]) => {
    const [left, top, side] = [x - share / 2, y - share / 2, share];
    const png = (await drawn(art, Math.round((share / 100) * size))).toString('base64');
    return `<image x="${left}" y="${top}" width="${side}" height="${side}" transform="rotate(${tilt} ${x} ${y})"
      ${ground ? 'filter="url(#shadow)"' : ''} href="data:image/png;base64,${png}"/>`;
  });
  const [inner, outer] = ground ? grounds[ground] : [];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="${size}" height="${size}">
    <filter id="shadow"><feDropShadow dx="0" dy="1.2" stdDeviation="1.4" flood-color="#1C2B12" flood-opacity=".22"/></filter>
    <radialGradient id="ground" cx=".4" cy=".3" r=".8"><stop stop-color="${inner}"/><stop offset="1" stop-color="${outer}"/></radialGradient>
    ${ground ? '<circle cx="50" cy="50" r="49" fill="url(#ground)"/>' : ''}
    ${(await Promise.all(images)).join('')}</svg>`;
  return sharp(Buffer.from(svg), { unlimited: true }).png().toBuffer();
}

async function pictureOf(picture: Picture, size: number): Promise<Buffer> {
  return typeof picture === 'string' ? drawn(picture, size) : composed(picture, size);
}

async function sceneOf([ground, ...layers]: Scene, size: number): Promise<Buffer> {
  return composed(layers, size, ground);
}

async function write<T>(
  folder: string,
  list: Record<string, T>,
  size: number,
  draw: (item: T, size: number) => Promise<Buffer>,
) {
  mkdirSync(out + folder, { recursive: true });
  for (const file of readdirSync(out + folder)) {
    if (!Object.hasOwn(list, file.replace('.webp', ''))) rmSync(`${out}${folder}/${file}`);
  }
  await Promise.all(
    Object.entries(list).map(async ([name, item]) => {
      const picture = await draw(item, size);
      // Large ones show no loss, and the first of them is what newcomers wait for.
      const quality = size > 480 ? 76 : 84;
      await sharp(picture)
        .webp({ quality, alphaQuality: 90, effort: 6 })
        .toFile(`${out}${folder}/${name}.webp`);
    }),
  );
}

for (const [folder, list] of Object.entries(selectable)) await write(folder, list, 240, pictureOf);
for (const [folder, list] of Object.entries(scenes))
  await write(folder, list, folder === 'intro' ? 800 : 480, sceneOf);
await write('flags', flags, 84, pictureOf);
await write('illustrations', illustrations, 168, pictureOf);
await write('service_marks', serviceMarks, 168, drawMark);
