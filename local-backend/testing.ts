import { fork } from 'node:child_process';
import { join } from 'node:path';
import { runInThisContext } from 'node:vm';

import { createClient } from '@supabase/supabase-js';

import type { Value } from './database.ts';
import type { Mail } from './mails.ts';
import type { Settings } from './settings.ts';

/** `schema` replaces the migrations, `web` names the folder of a build other than the app's. */
export type Start = { schema?: string; settings?: Partial<Settings>; web?: string };
type Asked = { mailTo: string } | { sql: string; values: Value[] } | { clock: string };
export type Question = { id: number } & Asked;
export type Answer = { id: number; value?: unknown; error?: string };
type Started = { address: string; publishableKey: string; serviceKey: string };

export const testPassword = 'correct-horse-battery';

/** The runner of component tests puts pretended ones in the place of these. */
const fetchNow: typeof fetch = runInThisContext('fetch');
const transport: typeof WebSocket = runInThisContext('WebSocket');

/** A fresh backend in memory, in a process of its own so that any test runner can use it. */
export async function startTestBackend(options: Start = {}) {
  const child = fork(join(process.cwd(), 'local-backend', 'testing-server.ts'), { execArgv: [] });
  const ended = new Promise<void>((resolve) => child.once('exit', () => resolve()));
  const started = await new Promise<Started>((resolve, reject) => {
    child.once('message', (message: Started | { failed: string }) =>
      'failed' in message ? reject(new Error(message.failed)) : resolve(message),
    );
    child.once('exit', () => reject(new Error('The test backend ended before it had started.')));
    child.send(options);
  });

  // A test that forgets to close must not keep its runner alive.
  child.unref();
  child.channel?.unref();
  const waiting = new Map<number, (answer: Answer) => void>();
  let asked = 0;
  child.on('message', (answer: Answer) => waiting.get(answer.id)?.(answer));
  function ask<T>(question: Asked): Promise<T> {
    const id = ++asked;
    return new Promise((resolve, reject) => {
      child.channel?.ref();
      waiting.set(id, ({ value, error }) => {
        waiting.delete(id);
        if (waiting.size === 0) child.channel?.unref();
        if (error === undefined) resolve(value as T);
        else reject(new Error(error));
      });
      child.send({ id, ...question });
    });
  }

  /** The official client, signed out and keeping nothing. */
  const newClient = () =>
    createClient(started.address, started.publishableKey, {
      auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
      global: { fetch: fetchNow },
      realtime: { transport },
    });

  return {
    ...started,
    newClient,
    /** A new person's client, signed in with `testPassword`. */
    async signUp(email: string, fullName = '') {
      const client = newClient();
      const { error } = await client.auth.signUp({
        email,
        password: testPassword,
        options: { data: { full_name: fullName } },
      });
      if (error) throw error;
      return client;
    },
    /** The latest mail to an address, with its code. */
    mailTo: (address: string) => ask<Mail | undefined>({ mailTo: address }),
    /** Runs one statement past every row rule. */
    sql: <Row = Record<string, unknown>>(sql: string, values: Value[] = []) => ask<Row[]>({ sql, values }),
    /** Moves the backend to this moment, from where time flows on. A database server of its own keeps its time. */
    setClock: (moment: string) => ask<void>({ clock: moment }),
    async close() {
      child.ref();
      if (child.connected) child.disconnect();
      await ended;
    },
  };
}

export type TestBackend = Awaited<ReturnType<typeof startTestBackend>>;
