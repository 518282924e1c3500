import { spawn } from 'node:child_process';

import { environment, installWhatIsMissing, root } from './install.mjs';

await installWhatIsMissing();
const onWindows = process.platform === 'win32';
/** Windows needs a shell, which takes names apart at their blanks. */
const given = process.argv.slice(2).map((word) => (onWindows ? `"${word}"` : word));
const app = spawn('node', ['scripts/serve.ts', ...given], {
  cwd: root,
  env: environment,
  stdio: 'inherit',
  shell: onWindows,
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => app.kill(signal));
app.on('exit', (code, signal) => process.exit(code ?? (signal ? 0 : 1)));
