// The type check needs the list of routes, which a fresh clone does not have yet.
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';

if (!existsSync('.expo/types/router.d.ts')) {
  const made = spawnSync('expo', ['customize', 'tsconfig.json'], { stdio: ['ignore', 'ignore', 'inherit'] });
  process.exitCode = made.status ?? 1;
}
