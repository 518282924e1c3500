/*
 * Starts the backend from the command line, prints its address and closes it in order when a
 * signal arrives. A `StartError` is shown as its message alone, because that is written for the
 * person at the console; other errors are printed whole.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';

import { startBackend } from './server.ts';
import { root, StartError } from './settings.ts';

/**
 * `parseArgs` knows no numbers, so the port is text here and is converted below.
 */
const options = {
  host: { type: 'string', default: '127.0.0.1' },
  port: { type: 'string', default: '54321' },
  data: { type: 'string', default: join(root, '.data') },
} as const;

function readOptions() {
  try {
    return parseArgs({ options }).values;
  } catch (error) {
    const known = Object.keys(options).map((name) => `--${name}`);
    const reason = error instanceof Error ? error.message : String(error);
    throw new StartError(
      `${reason}. The options are ${known.join(', ')}; npm wants two dashes before them: npm start -- --port 8080`,
    );
  }
}

/** The functions' secrets, where the platform's own tool looks for them too. */
const secrets = join(root, 'supabase', 'functions', '.env');
// Has to run before the environment is read below. Variables that are already set keep their
// values.
if (existsSync(secrets)) process.loadEnvFile(secrets);

try {
  const values = readOptions();
  const port = Number(values.port);
  // 0 passes as well: the system then picks a free port, and the printed address shows which.
  if (!Number.isInteger(port) || port < 0 || port > 65535)
    throw new StartError(`"${values.port}" is no port. Choose one from 1 to 65535.`);
  // `port` stands after the spread so that the number replaces the text.
  const backend = await startBackend({
    ...values,
    port,
    databaseUrl: process.env.DATABASE_URL,
    log: console.log,
  });
  // Here nobody has the hosted project's dashboard to switch the assistant on.
  if (process.env.CF_API_TOKEN)
    await backend.database.run(`update app_settings set value = 'true' where key = 'ai_enabled'`);
  // Set by the first signal, which starts the closing. A second one after 1 second is ignored; one
  // after 6 seconds ends the process at once with code 1.
  let stoppingSince: number | undefined;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    process.on(signal, () => {
      // One Ctrl-C arrives several times: from the terminal and from the scripts that started this one.
      if (stoppingSince && Date.now() - stoppingSince > 5000) process.exit(1);
      if (stoppingSince) return;
      stoppingSince = Date.now();
      backend.close().then(
        () => process.exit(0),
        (error: Error) => {
          const what = 'The database could not be closed in order; its next start repairs it.';
          console.error(`${what} Make sure that the disk has space left. (${error.message})`);
          process.exit(1);
        },
      );
    });
  }
  console.log(`Halcyra is at ${backend.address}`);
} catch (error) {
  console.error(error instanceof StartError ? error.message : error);
  // Sets the code without `process.exit`, so that pending output is still written.
  process.exitCode = 1;
}
