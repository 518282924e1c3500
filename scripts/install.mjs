// Runs on whatever Node the machine has; everything after it runs on the project's own.
import { statSync } from 'node:fs';
import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

export const environment = {
  ...process.env,
  PATH: path.join(root, 'node_modules', '.bin') + path.delimiter + process.env.PATH,
  EXPO_NO_TELEMETRY: '1',
  EXPO_OFFLINE: '1',
};

/** Installs the locked packages when they are missing or the lock file has changed since. */
export function installWhatIsMissing() {
  if (Number(process.versions.node.split('.')[0]) < 20) {
    console.error(`Halcyra needs Node.js 20 or newer; this is ${process.versions.node}.`);
    process.exit(1);
  }
  const changed = (file) => statSync(path.join(root, file), { throwIfNoEntry: false })?.mtimeMs ?? 0;
  // npm notes there what it has installed, last of all.
  if (changed('node_modules/.package-lock.json') >= changed('package-lock.json')) return;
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
