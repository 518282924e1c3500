import { randomUUID } from 'node:crypto';

import pg from 'pg';

import { readMigrations } from './database.ts';
import { preparedDatabase } from './prepared.ts';
import { startBackend } from './server.ts';
import type { Answer, Question, Start } from './testing.ts';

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
    : { prepared: await preparedDatabase(migrations) };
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
