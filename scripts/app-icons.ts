// Writes the icons and the launch picture of the built app into assets/, from the brand's artwork.
import { mkdirSync } from 'node:fs';
import path from 'node:path';

import sharp from 'sharp';

import { APP_ICON_HFW, HALCYRA_EMBLEM } from '../src/ui/brand-art.ts';

const assets = path.join(import.meta.dirname, '../assets/');
mkdirSync(assets, { recursive: true });

const ground = /<rect [^>]*\/>/;
const mark = APP_ICON_HFW.replace(ground, '');
const white = mark.replace(/fill="(url\(#\w+\)|#9FE870)"/g, 'fill="white"');

async function write(name: string, artwork: string, size: number, zoom = 1, ground?: string) {
  const framed = artwork.replace(/viewBox="0 0 (\d+) \d+"/, (_, width: string) => {
    const side = Number(width) / zoom;
    const start = (Number(width) - side) / 2;
    return `viewBox="${start} ${start} ${side} ${side}" width="${size}" height="${size}"`;
  });
  const picture = sharp(Buffer.from(framed));
  // The iPhone's store refuses an icon with an alpha channel.
  await (ground ? picture.flatten({ background: ground }) : picture)
    .png({ compressionLevel: 9 })
    .toFile(assets + name);
}

await write('icon.png', mark, 1024, 1, '#0F1609');
// Android may cut everything outside the middle two thirds away, and round masks take the corners.
await write('adaptive-icon.png', mark, 1024, 0.75);
await write('adaptive-icon-monochrome.png', white, 1024, 0.75);
await write('notification-icon.png', white, 96, 1.4);
await write('splash.png', HALCYRA_EMBLEM, 720);
await write('favicon.png', APP_ICON_HFW, 96);
