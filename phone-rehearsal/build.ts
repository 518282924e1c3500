import { spawnSync } from 'node:child_process';

import { inTurn } from '../scripts/install.mjs';

export const BUNDLES = 'dist/rehearsal';

/** Builds both phones' bundles as readable JavaScript; what ships is the same as bytecode, with real animations. */
export const globalSetup = () => inTurn(build);

function build() {
  const options = ['--no-bytecode', '--no-minify', '--output-dir', BUNDLES];
  const { status, stdout, stderr } = spawnSync('expo', ['export', '-p', 'android', '-p', 'ios', ...options], {
    encoding: 'utf8',
    env: { ...process.env, CI: '1', HALCYRA_ROUTES: 'rehearsal' },
    shell: process.platform === 'win32',
    maxBuffer: 64 * 1024 * 1024,
  });
  if (status !== 0) throw new Error(`The phones' bundles could not be built:\n${stdout}\n${stderr}`);
}
