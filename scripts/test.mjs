import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';

import { environment, installWhatIsMissing, root } from './install.mjs';

const STEPS = [
  'check:format',
  'check:lint',
  'check:types',
  'test:unit',
  'test:backend',
  'test:functions',
  'build:phones',
  'test:phones',
  'build:web',
  'test:browser',
];
const KEPT = 12_000;

/** Shows what a step prints while it runs, and keeps the end, where the tools name what went wrong. */
async function run(step) {
  const child = spawn('npm', ['run', '--silent', step], {
    cwd: root,
    env: { ...environment, CI: '1' },
    stdio: ['ignore', 'pipe', 'pipe'],
    shell: process.platform === 'win32',
  });
  let end = '';
  for (const [from, to] of [
    [child.stdout, process.stdout],
    [child.stderr, process.stderr],
  ]) {
    from.setEncoding('utf8').on('data', (text) => {
      to.write(text);
      end = (end + text).slice(-KEPT);
    });
  }
  const closed = once(child, 'close');
  const [status] = await once(child, 'exit');
  await Promise.race([closed, wait(2000)]); // What a step leaves running may hold its output open.
  return { passed: status === 0, end };
}

await installWhatIsMissing();
const failed = [];
for (const step of STEPS) {
  console.log(`\n── ${step}`);
  const started = Date.now();
  const { passed, end } = await run(step);
  const seconds = Math.round((Date.now() - started) / 1000);
  console.log(`── ${step}: ${passed ? 'passed' : 'FAILED'} after ${seconds} s`);
  if (!passed) failed.push({ step, end });
}
// Once more, since the later steps have printed hundreds of lines below it.
for (const { step, end } of failed) console.log(`\n── ${step} ended with:\n${end.trimEnd()}`);
console.log(
  failed.length ? `\nFailed: ${failed.map(({ step }) => step).join(', ')}` : '\nEverything passed.',
);
console.log(`${STEPS.length - failed.length} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
