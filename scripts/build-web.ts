import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { improveFirstPage } from './first-page.ts';
import { packFiles } from './pack-files.ts';

const SOURCES = [
  ...['src', 'assets', 'scripts/first-page.ts', 'scripts/pack-files.ts'],
  ...['app.config.ts', 'babel.config.js', 'metro.config.js', 'package-lock.json'],
];
const OUTPUT = 'dist/web';

function newest(place: string): number {
  const stat = statSync(place);
  if (!stat.isDirectory()) return stat.mtimeMs;
  return readdirSync(place).reduce((latest, name) => Math.max(latest, newest(path.join(place, name))), 0);
}

/** Builds the browser form of the app unless the last build is newer than every source. */
export async function buildWeb(): Promise<void> {
  const mark = path.join(OUTPUT, '.built');
  const sources = Math.max(...SOURCES.map(newest));
  if (existsSync(mark) && statSync(mark).mtimeMs >= sources) return;
  const started = new Date();
  console.log('Building the browser app …');
  const built = spawnSync('expo', ['export', '-p', 'web', '--output-dir', OUTPUT], {
    stdio: ['ignore', 'pipe', 'inherit'],
    encoding: 'utf8',
    env: { ...process.env, CI: '1' },
    shell: process.platform === 'win32',
    maxBuffer: 64 * 1024 * 1024,
  });
  if (built.status !== 0) throw new Error(`The browser app could not be built:\n${built.stdout}`);
  improveFirstPage(OUTPUT);
  await packFiles(OUTPUT);
  writeFileSync(mark, '');
  utimesSync(mark, started, started);
}

if (import.meta.main) await buildWeb();
