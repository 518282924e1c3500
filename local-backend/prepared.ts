/*
 * Keeps a dump of each migrated database on disk, under a name hashed from its migrations and the
 * code that makes it, and builds a new one only when no such file can be read.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { migrate, openEmbedded, platformScript, type Script } from './database.ts';
import { root } from './settings.ts';

const folder = join(root, 'node_modules', '.cache', 'halcyra-databases');

/** Making a database takes seconds, copying one a moment: each set of migrations is applied once for all tests. */
export async function preparedDatabase(migrations: Script[]): Promise<Blob> {
  // A change to any of these gives another name, so an outdated dump is simply no longer found.
  const parts = [
    platformScript(),
    readFileSync(join(import.meta.dirname, 'database.ts')),
    readFileSync(join(root, 'node_modules', '@electric-sql', 'pglite', 'package.json')),
    JSON.stringify(migrations),
  ];
  const key = parts.reduce((hash, part) => hash.update(part), createHash('sha256')).digest('hex');
  const path = join(folder, key.slice(0, 24));
  try {
    return new Blob([readFileSync(path)]);
  } catch {
    // Not made yet.
  }
  const database = await openEmbedded();
  await migrate(database, migrations, 'The test database');
  const dump = await database.dump();
  await database.close();
  mkdirSync(folder, { recursive: true });
  for (const name of readdirSync(folder)) {
    const old = join(folder, name);
    // A file that another process removed since the listing counts as endlessly new and is passed
    // over.
    const { mtimeMs } = statSync(old, { throwIfNoEntry: false }) ?? { mtimeMs: Infinity };
    if (mtimeMs < Date.now() - 3_600_000) rmSync(old, { force: true });
  }
  // Writing beside the final name and then renaming keeps a parallel test run from reading half a
  // dump.
  writeFileSync(`${path}.${process.pid}`, new Uint8Array(await dump.arrayBuffer()));
  renameSync(`${path}.${process.pid}`, path);
  return dump;
}
