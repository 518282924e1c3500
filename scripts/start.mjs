import { spawn } from 'node:child_process';

import { environment, installWhatIsMissing, root } from './install.mjs';

await installWhatIsMissing();
const app = spawn('node', ['scripts/serve.ts', ...process.argv.slice(2)], {
  cwd: root,
  env: environment,
  stdio: 'inherit',
  shell: process.platform === 'win32',
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => app.kill(signal));
app.on('exit', (code, signal) => process.exit(code ?? (signal ? 0 : 1)));
