import { spawnSync } from 'node:child_process';

import { environment, installWhatIsMissing, root } from './install.mjs';

const STEPS = [
  'check:format',
  'check:lint',
  'check:types',
  'test:unit',
  'test:backend',
  'test:functions',
  'build:web',
  'test:browser',
  'build:phones',
];

await installWhatIsMissing();
const failed = [];
for (const step of STEPS) {
  console.log(`\n── ${step}`);
  const started = Date.now();
  const run = spawnSync('npm', ['run', '--silent', step], {
    cwd: root,
    env: { ...environment, CI: '1' },
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  const seconds = Math.round((Date.now() - started) / 1000);
  console.log(`── ${step}: ${run.status === 0 ? 'passed' : 'FAILED'} after ${seconds} s`);
  if (run.status !== 0) failed.push(step);
}
console.log(failed.length ? `\nFailed: ${failed.join(', ')}` : '\nEverything passed.');
console.log(`${STEPS.length - failed.length} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
