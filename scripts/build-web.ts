import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { improveFirstPage } from './first-page.ts';
import { packFiles } from './pack-files.ts';

const SOURCES = [
  ...['src', 'assets', 'scripts/build-web.ts', 'scripts/first-page.ts', 'scripts/pack-files.ts'],
  ...['app.config.ts', 'babel.config.js', 'metro.config.js', 'package-lock.json'],
];
/** Leaves out what no screen uses of a library. */
const SHAKE = { EXPO_UNSTABLE_TREE_SHAKING: '1', EXPO_UNSTABLE_METRO_OPTIMIZE_GRAPH: '1' };
const OUTPUT = { app: 'dist/web', gallery: 'dist/gallery' } as const;

function newest(place: string): number {
  const stat = statSync(place);
  const inside = stat.isDirectory() ? readdirSync(place).map((name) => newest(path.join(place, name))) : [];
  return inside.reduce((latest, time) => Math.max(latest, time), stat.mtimeMs);
}

/** What a build carries beside its sources. */
function stampNow(): string {
  const { stdout } = spawnSync('git', ['rev-parse', 'HEAD'], { encoding: 'utf8' });
  return `${process.env.HALCYRA_VARIANT ?? ''} ${stdout ?? ''}`;
}

/** Builds the browser form of the app, or of the kit's gallery, unless the last build is newer than every source. */
export async function buildWeb(routes: keyof typeof OUTPUT = 'app'): Promise<void> {
  const output = OUTPUT[routes];
  const mark = path.join(output, '.built');
  const sources = Math.max(...SOURCES.map(newest));
  const stamp = stampNow();
  if (existsSync(mark) && statSync(mark).mtimeMs >= sources && readFileSync(mark, 'utf8') === stamp) return;
  const started = new Date();
  console.log(`Building the browser ${routes} …`);
  const built = spawnSync('expo', ['export', '-p', 'web', '--output-dir', output], {
    stdio: ['ignore', 'pipe', 'inherit'],
    encoding: 'utf8',
    env: { ...process.env, ...SHAKE, CI: '1', HALCYRA_ROUTES: routes },
    shell: process.platform === 'win32',
    maxBuffer: 64 * 1024 * 1024,
  });
  if (built.status !== 0) throw new Error(`The browser ${routes} could not be built:\n${built.stdout}`);
  if (routes === 'app') {
    improveFirstPage(output);
    await packFiles(output);
  }
  writeFileSync(mark, stamp);
  utimesSync(mark, started, started);
}

if (import.meta.main) await buildWeb();
