import { createHash, randomUUID } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import pg from 'pg';

import { migrate, openEmbedded, platformScript, readMigrations, type Script } from './database.ts';
import { startBackend } from './server.ts';
import type { Answer, Question, Start } from './testing.ts';

/** Making a database takes seconds, copying one a moment: each set of migrations is applied once. */
async function prepared(migrations: Script[]): Promise<Blob> {
  const parts = [
    platformScript(),
    readFileSync(join(import.meta.dirname, 'database.ts')),
    JSON.stringify(migrations),
  ];
  const key = parts.reduce((hash, part) => hash.update(part), createHash('sha256')).digest('hex');
  const folder = join(tmpdir(), 'halcyra-prepared-databases');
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
    const { mtimeMs } = statSync(old, { throwIfNoEntry: false }) ?? { mtimeMs: Infinity };
    if (mtimeMs < Date.now() - 3_600_000) rmSync(old, { force: true });
  }
  writeFileSync(`${path}.${process.pid}`, new Uint8Array(await dump.arrayBuffer()));
  renameSync(`${path}.${process.pid}`, path);
  return dump;
}

/** With DATABASE_URL the tests run on that server, each backend in a new database. */
async function newDatabaseOn(server: string): Promise<string> {
  const name = `test_${randomUUID().replaceAll('-', '')}`;
  const client = new pg.Client(server);
  await client.connect();
  await client.query(`create database ${name}`);
  await client.end();
  const address = new URL(server);
  address.pathname = name;
  return address.href;
}

async function start({ schema, settings }: Start) {
  const migrations = schema === undefined ? readMigrations() : [{ version: '1', name: 'test', text: schema }];
  const server = process.env.DATABASE_URL;
  const place = server
    ? { databaseUrl: await newDatabaseOn(server) }
    : { prepared: await prepared(migrations) };
  const backend = await startBackend({ port: 0, migrations, settings, ...place });
  process.on('message', (question: Question) => {
    const work =
      'mailTo' in question
        ? backend.mailTo(question.mailTo)
        : backend.database.transaction((query) => query(question.sql, question.values));
    const send = (answer: Answer) => process.send?.(answer);
    work.then(
      (value) => send({ id: question.id, value }),
      (error: Error) => send({ id: question.id, error: error.message }),
    );
  });
  process.on('disconnect', () => void backend.close().finally(() => process.exit(0)));
  const { address, publishableKey, serviceKey } = backend;
  process.send?.({ address, publishableKey, serviceKey });
}

process.once('message', (options: Start) => {
  start(options).catch((error: Error) => process.send?.({ failed: error.stack ?? error.message }));
});
