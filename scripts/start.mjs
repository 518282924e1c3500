import { spawn } from 'node:child_process';

import { environment, installWhatIsMissing, root } from './install.mjs';

installWhatIsMissing();
const app = spawn('node', ['scripts/serve.ts', ...process.argv.slice(2)], {
  cwd: root,
  env: environment,
  stdio: 'inherit',
  shell: process.platform === 'win32',
});
process.on('SIGINT', () => {}); // A terminal's Ctrl-C reaches the app as well, which ends in order.
process.on('SIGTERM', () => app.kill('SIGTERM'));
app.on('exit', (code, signal) => process.exit(code ?? (signal ? 0 : 1)));
