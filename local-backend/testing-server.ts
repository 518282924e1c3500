/*
 * Runs one backend in a child process and serves its parent over the process channel. The first
 * message holds the options and starts the backend; the reply carries its address and keys, or the
 * failure. After that each message is a question, answered under its id, and the end of the
 * channel shuts everything down.
 */
import { randomUUID } from 'node:crypto';

import pg from 'pg';

import { readMigrations } from './database.ts';
import { preparedDatabase } from './prepared.ts';
import { startBackend } from './server.ts';
import type { Answer, Question, Start } from './testing.ts';
import { setClock } from './testing-clock.ts';

/** With DATABASE_URL the tests run on that server, each backend in a database of its own that goes with it. */
async function newDatabaseOn(server: string) {
  // Without hyphens the name needs no quotes in the statements below.
  const name = `test_${randomUUID().replaceAll('-', '')}`;
  const run = async (statement: string) => {
    // Connects to the server's original database each time, since PostgreSQL cannot drop the
    // database a connection is using.
    const client = new pg.Client(server);
    await client.connect();
    await client.query(statement);
    await client.end();
  };
  await run(`create database ${name}`);
  const address = new URL(server);
  address.pathname = name;
  return { address: address.href, drop: () => run(`drop database ${name}`) };
}

async function start({ schema, settings, web }: Start) {
  const migrations = schema === undefined ? readMigrations() : [{ version: '1', name: 'test', text: schema }];
  const server = process.env.DATABASE_URL;
  const own = server ? await newDatabaseOn(server) : undefined;
  const place = own ? { databaseUrl: own.address } : { prepared: await preparedDatabase(migrations) };
  const backend = await startBackend({
    port: 0,
    migrations,
    settings: { shuffleRows: true, ...settings },
    web,
    ...place,
  });
  async function answerTo(question: Question): Promise<unknown> {
    // Gives undefined, so the reply holds only the id, which still settles the parent's promise.
    if ('clock' in question) return setClock(question.clock);
    if ('mailTo' in question) return backend.mailTo(question.mailTo);
    return backend.database.transaction((query) => query(question.sql, question.values));
  }
  // Questions are not queued: answers may leave in another order, and the id pairs them up.
  process.on('message', (question: Question) => {
    const work = answerTo(question);
    const send = (answer: Answer) => process.send?.(answer);
    work.then(
      (value) => send({ id: question.id, value }),
      (error: Error) => send({ id: question.id, error: error.message }),
    );
  });
  // The backend closes first, because a database with open connections cannot be dropped. The
  // process exits even if either step fails.
  process.on('disconnect', () => {
    void backend
      .close()
      .then(own?.drop)
      .finally(() => process.exit(0));
  });
  const { address, publishableKey, serviceKey } = backend;
  process.send?.({ address, publishableKey, serviceKey });
}

process.once('message', (options: Start) => {
  start(options).catch((error: Error) => process.send?.({ failed: error.stack ?? error.message }));
});
