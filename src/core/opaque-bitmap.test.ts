import sharp from 'sharp';

import { opaqueBitmap } from './opaque-bitmap';

const noise = (length: number) =>
  Uint8Array.from({ length }, (_, at) => (at * 7919 + (at >> 3) * 104729) % 256);

it.each([
  ['in colour', 4],
  ['in grey', 2],
] as const)('draws a transparent picture %s on white', async (_, channels) => {
  const [width, height] = [37, 21];
  const values = noise(width * height * channels);
  const picture = sharp(values, { raw: { width, height, channels } });
  const png = await picture.png({ adaptiveFiltering: true }).toBuffer();
  const bitmap = Buffer.from(opaqueBitmap(png.toString('base64')) ?? '', 'base64');
  expect(bitmap.readInt32LE(18)).toBe(width);
  const line = Math.ceil((width * 3) / 4) * 4;
  for (let at = 0; at < width * height; at++) {
    const given = values.subarray(at * channels, (at + 1) * channels);
    const opacity = given.at(-1)! / 255;
    const [red, green, blue] = channels === 4 ? given : [given[0]!, given[0]!, given[0]!];
    const place = 54 + (height - 1 - Math.floor(at / width)) * line + (at % width) * 3;
    const expected = [blue!, green!, red!].map((value) => Math.round(255 * (1 - opacity) + value * opacity));
    expect([...bitmap.subarray(place, place + 3)]).toEqual(expected);
  }
});

it('leaves a picture alone that is not transparent', async () => {
  const png = await sharp(noise(48), { raw: { width: 4, height: 4, channels: 3 } })
    .png()
    .toBuffer();
  expect(opaqueBitmap(png.toString('base64'))).toBeNull();
});
