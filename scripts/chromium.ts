/*
 * Finds a Chromium to run, and installs one if need be. The places are tried in turn, and only
 * when all of them give nothing does the slow installation start. Callers get a path that exists,
 * or the process ends with a message.
 */
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';

import { chromium } from '@playwright/test';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome'];

function onPath(): string | undefined {
  const folders: string[] = (process.env.PATH ?? '').split(path.delimiter);
  // The order of folders on PATH counts before the order of names.
  return folders
    .flatMap((folder) => NAMES.map((name) => path.join(folder, name)))
    .find((file: string) => existsSync(file));
}

/**
 * Matches ID=debian with or without the quote, but not ID_LIKE=debian, which derived systems
 * carry.
 */
const isDebian = () =>
  existsSync('/etc/os-release') && /^ID="?debian\b/m.test(readFileSync('/etc/os-release', 'utf8'));

/**
 * The exit status is not looked at; install judges success by whether a browser is there
 * afterwards.
 */
function run(command: string, ...args: string[]) {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  spawnSync(command, args, {
    stdio: ['ignore', 'ignore', 'inherit'],
    env,
    shell: process.platform === 'win32',
  });
}

/** Debian's own, which only root can install; elsewhere the one that the test runner downloads. */
function install(): string | undefined {
  console.log('Installing Chromium …');
  // Windows has no getuid, which counts as not being root.
  const isRoot = process.getuid?.() === 0;
  if (isRoot && isDebian()) {
    const again = ['-qq', '-o', 'Acquire::Retries=3'];
    run('apt-get', 'update', ...again);
    run('apt-get', 'install', ...again, '-y', 'chromium', 'fonts-noto-cjk', 'fonts-noto-color-emoji');
    const installed = onPath();
    if (installed) return installed;
  }
  run('playwright', 'install', ...(isRoot ? ['--with-deps'] : []), 'chromium');
  return existsSync(chromium.executablePath()) ? chromium.executablePath() : undefined;
}

/** The Chromium that browser tests and pictures use: a setting, the one on PATH, else one that is installed now. */
export function findChromium(): string {
  const downloaded = chromium.executablePath();
  const found =
    process.env.CHROMIUM_PATH ?? onPath() ?? (existsSync(downloaded) ? downloaded : undefined) ?? install();
  // A path from CHROMIUM_PATH that does not exist ends here too, and is not replaced by another
  // browser.
  if (found && existsSync(found)) return found;
  console.error(
    found
      ? `There is no ${found}. Correct CHROMIUM_PATH, or unset it to have a browser found.`
      : 'No Chromium was found and none could be installed. Install Chromium or Chrome, or name one in CHROMIUM_PATH.',
  );
  process.exit(1);
}
