import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { improveFirstPage } from './first-page.ts';
import { inTurn } from './install.mjs';
import { packFiles } from './pack-files.ts';
import { shortenNames } from './short-names.ts';

const SOURCES = [
  ...['src', 'assets', 'scripts/build-web.ts'],
  ...['scripts/first-page.ts', 'scripts/pack-files.ts', 'scripts/short-names.ts'],
  ...['app.config.ts', 'babel.config.js', 'metro.config.js', 'package-lock.json'],
];
/** Set while you work on screens: a build then takes seconds, and is larger. */
const QUICK = Boolean(process.env.QUICK_BUILD);
/** Leaves out what no screen uses of a library. */
const SHAKE = { EXPO_UNSTABLE_TREE_SHAKING: '1', EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '1' };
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

async function build(routes: keyof typeof OUTPUT) {
  if (isBuilt(routes)) return;
  const output = OUTPUT[routes];
  const stamp = stampNow();
  const started = new Date();
  console.log(`Building the browser ${routes} …`);
  const built = spawnSync('expo', ['export', '-p', 'web', '--output-dir', output], {
    stdio: ['ignore', 'pipe', 'pipe'],
    encoding: 'utf8',
    env: { ...process.env, ...(!QUICK && SHAKE), CI: '1', HALCYRA_ROUTES: routes },
    shell: process.platform === 'win32',
    maxBuffer: 64 * 1024 * 1024,
  });
  if (built.status !== 0) {
    const said = [built.error?.message, built.stdout, built.stderr].join('\n').trim();
    throw new Error(`The browser ${routes} could not be built:\n${said}`);
  }
  if (routes !== 'gallery') {
    shortenNames(output);
    improveFirstPage(output);
    if (!QUICK) await packFiles(output);
  }
  writeFileSync(markOf(routes), stamp);
  utimesSync(markOf(routes), started, started);
}

if (import.meta.main) await buildWeb();
