// Runs on whatever Node the machine has; everything after it runs on the project's own.
import { spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

import { isRunning } from '../local-backend/running.mjs';

export const root = fileURLToPath(new URL('..', import.meta.url));

export const environment = {
  ...process.env,
  PATH: path.join(root, 'node_modules', '.bin') + path.delimiter + process.env.PATH,
  EXPO_NO_TELEMETRY: '1',
  EXPO_OFFLINE: '1',
};

function writerOf(mark) {
  try {
    return Number(readFileSync(mark, 'utf8'));
  } catch {
    return NaN; // It has just finished.
  }
}

/** Two commands started side by side would spoil each other's packages or build: the later one waits. */
export async function inTurn(work) {
  const mark = path.join(root, 'dist', '.busy');
  mkdirSync(path.dirname(mark), { recursive: true });
  for (let told = false; ;) {
    try {
      writeFileSync(mark, String(process.pid), { flag: 'wx' });
      break;
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
    }
    if (!isRunning(writerOf(mark), mark)) rmSync(mark, { force: true });
    else {
      if (!told) console.log('Waiting for another command that installs or builds …');
      told = true;
      await wait(500);
    }
  }
  try {
    await work();
  } finally {
    rmSync(mark, { force: true });
  }
}

const changed = (file) => statSync(path.join(root, file), { throwIfNoEntry: false })?.mtimeMs ?? 0;
/** npm notes last of all what it has installed. */
const isInstalled = () => changed('node_modules/.package-lock.json') >= changed('package-lock.json');

/** Installs the locked packages when they are missing or the lock file has changed since. */
export async function installWhatIsMissing() {
  if (Number(process.versions.node.split('.')[0]) < 20) {
    console.error(`Halcyra needs Node.js 20 or newer; this is ${process.versions.node}.`);
    process.exit(1);
  }
  if (!isInstalled()) await inTurn(install);
}

function install() {
  if (isInstalled()) return;
  console.log('Installing packages (about a minute the first time) …');
  const installed = spawnSync('npm', ['ci', '--loglevel=error', '--no-audit', '--no-fund'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (installed.status !== 0) {
    console.error(
      'The packages could not be installed; npm says why above. Check the network and try again.',
    );
    process.exit(1);
  }
}
