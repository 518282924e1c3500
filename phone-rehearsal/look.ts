// Pictures of screens as phones lay them out, with an engine of their own, and what somebody would stumble over there:
// texts that are cut off, torn, tiny or beyond the edge, and swollen buttons. Without routes it goes through every
// screen there is.
//   npm run look:phone -- /goals /asset/:savings --on ios,android --lang vi --text 1,1.35
//
// --on       ios, android or both
// --as       as for `npm run look`
// --text     the system's font size: 1.35 is the largest ordinary one, 2 the largest for weak eyes
// --width    390 unless another is given; as 1180x820 with its height; several of both are parted by commas
// --tap      a control to press before the picture, as often as needed; --fill "Label=Text" types into a field
// --resize   among these, the window's new size as 820x1180: the tablet is turned, or the screen split; with another
//            font size as 390x844x2
// --full     the whole content of a screen, not what the window shows of it
// --check    only what is wrong, no pictures
// The system's own parts (headers, switches, fonts for Asian letters) are only hinted at.
import { mkdirSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { parseArgs } from 'node:util';

import { chromium } from '@playwright/test';

import { addressOf } from '../e2e/full-household.ts';
import { fillMarket } from '../e2e/market-prices.ts';
import { SCREENS } from '../e2e/screens.ts';
import { dictionaryOf } from '../e2e/texts.ts';
import { startTestBackend } from '../local-backend/testing.ts';
import { pictureName } from '../scripts/check-screens.ts';
import { findChromium } from '../scripts/chromium.ts';
import { personAs } from '../scripts/look-as.ts';
import { SPLASH_FADE_MS, SPLASH_HOLD_MS } from '../src/shell/splash-times.ts';
import { globalSetup } from './build.ts';
import { newDevice, type Platform } from './device.ts';
import { startPhone } from './phone.ts';

const { values, positionals, tokens } = parseArgs({
  allowPositionals: true,
  tokens: true,
  options: {
    on: { type: 'string', default: 'ios,android' },
    lang: { type: 'string', default: 'en' },
    as: { type: 'string', default: 'owner' },
    currency: { type: 'string', default: 'VND' },
    text: { type: 'string', default: '1' },
    width: { type: 'string', default: '390' },
    tap: { type: 'string', multiple: true },
    fill: { type: 'string', multiple: true },
    resize: { type: 'string', multiple: true },
    full: { type: 'boolean', default: false },
    check: { type: 'boolean', default: false },
    out: { type: 'string', default: '.look' },
  },
});

await globalSetup();
mkdirSync(values.out, { recursive: true });
const backend = await startTestBackend();
await fillMarket(backend);
const person = await personAs(values.as, backend, values.currency);
const ids = person && 'ids' in person ? person.ids : undefined;
const screens = ids ? SCREENS : SCREENS.filter((path) => !path.includes(':'));
const sizes = values.text.split(',').flatMap((fontScale) =>
  values.width.split(',').map((size) => ({
    ...sizeOf(size),
    ...(values.full && { height: 4000 }),
    fontScale: Number(fontScale),
  })),
);
const browser = values.check ? undefined : await chromium.launch({ executablePath: findChromium() });

function sizeOf(text: string) {
  const [width = 390, height = width < 360 ? 568 : 844, fontScale] = text.split('x').map(Number);
  return { width, height, ...(fontScale && { fontScale }) };
}

async function start(
  platform: Platform,
  lang: string,
  size: { width: number; height: number; fontScale: number },
) {
  const device = newDevice();
  device.stored.set('lorimel.lang', lang);
  const session = await person?.client.auth.getSession();
  if (session) device.stored.set('lorimel.session', JSON.stringify(session.data.session));
  const phone = startPhone(platform, backend.address, device, size);
  while (phone.texts().size < 4) await wait(100);
  await wait(SPLASH_HOLD_MS + SPLASH_FADE_MS); // It covers what is already there.
  return phone;
}

/** What --tap, --fill and --resize ask for, in their order, by the shown name or by its text key. */
async function act(phone: ReturnType<typeof startPhone>, texts: Record<string, string>) {
  for (const token of tokens) {
    if (token.kind !== 'option' || !token.value) continue;
    const [name = '', ...text] = token.name === 'fill' ? token.value.split('=') : [token.value];
    const label = new RegExp(`^${RegExp.escape(texts[name] ?? name)}`);
    if (token.name === 'tap') await phone.press(label);
    if (token.name === 'fill') await phone.type(label, text.join('='));
    if (token.name === 'resize') await phone.resize(sizeOf(token.value));
  }
}

for (const platform of values.on.split(',') as Platform[])
  for (const lang of values.lang.split(','))
    for (const size of sizes) {
      const phone = await start(platform, lang, size);
      const page = await browser?.newPage({ viewport: size, deviceScaleFactor: 2 });
      const told = new Set<string>();
      for (const route of positionals.length > 0 ? positionals : screens) {
        if (values.resize) await phone.resize(size);
        await phone.open('/dashboard');
        await phone.open(addressOf(route, ids ?? {}));
        await act(phone, dictionaryOf(lang));
        await wait(200); // What comes in with a delay.
        await phone.rest();
        const look = phone.look();
        const name = [pictureName(route), size.width, platform, lang, size.fontScale].join('-');
        const news = [...look.complaints, ...phone.errors.splice(0)].filter((one) => !told.has(one));
        if (page) {
          await page.setViewportSize(phone.screen);
          await page.setContent(look.page);
          await page.screenshot({ path: `${values.out}/${name}.png` });
        }
        if (page || news.length > 0) console.log([name, ...news].join('\n    '));
        for (const one of news) told.add(one);
      }
      await page?.close();
    }
process.exit(0); // The phones never stop by themselves.
