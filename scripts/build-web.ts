import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, readdirSync, readFileSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { improveFirstPage } from './first-page.ts';
import { inTurn } from './install.mjs';
import { LICENCES_FILE, licences } from './licences.ts';
import { packFiles } from './pack-files.ts';
import { shortenNames } from './short-names.ts';

const SOURCES = [
  ...['src', 'assets', 'scripts/build-web.ts'],
  ...['scripts/first-page.ts', 'scripts/licences.ts', 'scripts/pack-files.ts', 'scripts/short-names.ts'],
  ...['app.config.ts', 'babel.config.js', 'metro.config.js', 'package-lock.json'],
];
/** Set while you work on screens: a build then takes seconds, and is larger. */
const QUICK = Boolean(process.env.QUICK_BUILD);
/** Leaves out what no screen uses of a library. */
const SHAKE = { EXPO_UNSTABLE_TREE_SHAKING: '1', EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '1' };
/** Node allows itself half of a small machine's memory, which ends the build halfway. */
const HEAP = '--max-old-space-size=4096';
const SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;
export const OUTPUT = { app: 'dist/web', gallery: 'dist/gallery', large: 'dist/large' } as const;

function newest(place: string): number {
  const stat = statSync(place);
  const inside = stat.isDirectory() ? readdirSync(place).map((name) => newest(path.join(place, name))) : [];
  return inside.reduce((latest, time) => Math.max(latest, time), stat.mtimeMs);
}

/** What a build carries beside its sources. */
function stampNow(): string {
  const { stdout } = spawnSync('git', ['rev-parse', 'HEAD'], { encoding: 'utf8' });
  return `${process.env.HALCYRA_VARIANT ?? ''} ${QUICK ? 'quick' : ''} ${stdout ?? ''}`;
}

const markOf = (routes: keyof typeof OUTPUT) => path.join(OUTPUT[routes], '.built');

function isBuilt(routes: keyof typeof OUTPUT): boolean {
  const mark = markOf(routes);
  if (!existsSync(mark) || readFileSync(mark, 'utf8') !== stampNow()) return false;
  return statSync(mark).mtimeMs >= Math.max(...SOURCES.map(newest));
}

/**
 * Builds the browser form of the app, of the kit's gallery, or of the app in which the system's font size counts, unless
 * the last build is newer than every source.
 */
export async function buildWeb(routes: keyof typeof OUTPUT = 'app'): Promise<void> {
  if (!isBuilt(routes)) await inTurn(() => build(routes));
}

/** Ends with this process: left alone, it would build on after a Ctrl-C. */
async function runExpo(order: string[], settings: Record<string, string>) {
  const expo = spawn('expo', order, {
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...process.env, ...settings, CI: '1', NODE_OPTIONS: `${HEAP} ${process.env.NODE_OPTIONS ?? ''}` },
    shell: process.platform === 'win32',
  });
  const stop = () => expo.kill('SIGKILL');
  const leave = () => process.exit(1);
  process.once('exit', stop);
  for (const signal of SIGNALS) process.once(signal, leave);
  let said = '';
  for (const output of [expo.stdout, expo.stderr])
    output.setEncoding('utf8').on('data', (text) => (said += text));
  const [status] = await once(expo, 'close').catch((error: Error) => [error.message]);
  process.off('exit', stop);
  for (const signal of SIGNALS) process.off(signal, leave);
  return { passed: status === 0, said: said.trim() || String(status) };
}

async function build(routes: keyof typeof OUTPUT) {
  if (isBuilt(routes)) return;
  const output = OUTPUT[routes];
  const stamp = stampNow();
  const started = new Date();
  console.log(`Building the browser ${routes} …`);
  const { passed, said } = await runExpo(['export', '-p', 'web', '--output-dir', output], {
    ...(!QUICK && SHAKE),
    HALCYRA_ROUTES: routes,
  });
  if (!passed) throw new Error(`The browser ${routes} could not be built:\n${said}`);
  if (routes !== 'gallery') {
    shortenNames(output);
    improveFirstPage(output);
    writeFileSync(path.join(output, LICENCES_FILE), licences());
    if (!QUICK) await packFiles(output);
  }
  writeFileSync(markOf(routes), stamp);
  utimesSync(markOf(routes), started, started);
}

if (import.meta.main) await buildWeb();
