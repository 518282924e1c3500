/*
 * Starts the whole backend in one process and gives back its address, its keys and a way to stop
 * it. The data folder comes first, then the database with its migrations, then the services that
 * share both, and listening comes last, so no request meets a half-built service. HTTP requests
 * pass through the routes in the order they are registered, while WebSocket upgrades go around
 * them to the realtime service. Whatever is opened leaves a closing step behind, and these steps
 * run backwards at the end or when the start fails.
 */
import { createHmac, randomBytes } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { networkInterfaces, tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';

import { createAdaptorServer } from '@hono/node-server';
import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { cors } from 'hono/cors';

import { authService } from './auth.ts';
import { readCatalogue } from './catalogue.ts';
import { openDataFolder } from './data-folder.ts';
import { migrate, openEmbedded, openServer, readMigrations, type Database, type Script } from './database.ts';
import { asFailure, Failure } from './failure.ts';
import { functionService } from './functions.ts';
import { mailerIn, type Mail } from './mails.ts';
import { actorOn } from './person.ts';
import { realtimeService } from './realtime.ts';
import { restService } from './rest.ts';
import { publishableKey, readSettings, root, StartError, type Settings } from './settings.ts';
import { storageService } from './storage.ts';
import { tokenService } from './tokens.ts';
import { webApp } from './web-app.ts';

export type Options = {
  host?: string;
  /** 0 takes a free one. */
  port?: number;
  /** Where everything is kept; none keeps it in memory until the end. */
  data?: string;
  /** Address of a Postgres to use in place of the embedded one. */
  databaseUrl?: string;
  /**
   * Folder of the built app; without it, `dist/web` in the project is used.
   */
  web?: string;
  /**
   * Takes the place of the project's own scripts; an empty list leaves the database as it was
   * opened.
   */
  migrations?: Script[];
  /** A database with the migrations applied, to start from in memory. */
  prepared?: Blob;
  /**
   * What is given here wins over the settings file, one setting at a time.
   */
  settings?: Partial<Settings>;
  log?: (line: string) => void;
};
type Backend = {
  address: string;
  publishableKey: string;
  serviceKey: string;
  database: Database;
  mailTo(address: string): Promise<Mail | undefined>;
  close(): Promise<void>;
};

const megabyte = 1024 ** 2;
const longestAddress = 8000;

function listen(server: Server, port: number, host: string): Promise<number> {
  return new Promise((started, failed) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      const taken = error.code === 'EADDRINUSE';
      failed(
        new StartError(
          taken
            ? `Port ${port} is in use. Stop the program that uses it, or choose another port with --port.`
            : `${host}:${port} cannot be opened (${error.message}). Choose another host or port.`,
        ),
      );
    });
    // Port 0 lets the system choose, so the real number is known only now and is read back from
    // the server.
    server.listen(port, host, () => {
      const bound = server.address();
      started(typeof bound === 'object' && bound ? bound.port : port);
    });
  });
}

/** What a browser types; where every machine may connect, the name that they know this one by. */
function nameOf(host: string): string {
  // An IPv6 address needs brackets in a URL, or its colons would run into the port: `::1` becomes
  // `[::1]`.
  if (host !== '0.0.0.0' && host !== '::') return host.includes(':') ? `[${host}]` : host;
  const known = Object.values(networkInterfaces()).flat();
  return known.find((entry) => entry?.family === 'IPv4' && !entry.internal)?.address ?? '127.0.0.1';
}

export async function startBackend(options: Options = {}): Promise<Backend> {
  const settings = { ...readSettings(), ...options.settings };
  const folder = options.data ? resolve(options.data) : mkdtempSync(join(tmpdir(), 'halcyra-backend-'));
  const closers: (() => unknown)[] = [];
  // Taking the steps out of the list makes a second call do nothing. A step that fails does not
  // keep the others from running; the first failure is thrown once they are through.
  const close = async () => {
    const failures: unknown[] = [];
    for (const step of closers.splice(0).toReversed()) {
      try {
        await step();
      } catch (error) {
        failures.push(error);
      }
    }
    if (failures.length > 0) throw failures[0];
  };
  try {
    const kept = options.data
      ? openDataFolder(folder)
      : { secret: randomBytes(32), unlock: () => rmSync(folder, { recursive: true, force: true }) };
    // The first step in the list is the last to run, so the folder is released or deleted only
    // after the database in it has closed.
    closers.push(kept.unlock);

    const database = options.databaseUrl
      ? await openServer(options.databaseUrl)
      : await openEmbedded(options.data && join(folder, 'database'), options.prepared);
    closers.push(() => database.close());
    await migrate(
      database,
      options.migrations ?? readMigrations(),
      options.databaseUrl ? 'The database' : folder,
    );
    // Replaced as a whole when a notification arrives on `pgrst`. The services get a function
    // instead of the value, or they would go on using the tables of the start. If reading fails,
    // the previous catalogue stays in use.
    let catalogue = await readCatalogue(database);
    await database.listen('pgrst', () => {
      readCatalogue(database).then((fresh) => (catalogue = fresh), console.error);
    });

    // Derived from the secret, so the same secret gives the same key. Without a data folder the
    // secret is random, and the key changes with each start.
    const serviceKey = `sb_secret_${createHmac('sha256', kept.secret).update('service').digest('hex')}`;
    const tokens = tokenService(kept.secret, serviceKey);
    const mailer = mailerIn(join(folder, 'mails'), options.log ?? (() => {}));
    const actAs = actorOn(database, () => catalogue);
    const rest = restService(actAs, () => catalogue, settings);
    const auth = authService(database, tokens, mailer, settings);
    const storage = storageService(database, actAs, tokens, settings, join(folder, 'files'));
    const realtime = await realtimeService(database, actAs, () => catalogue, tokens);
    // Has to be a function: `address` gets its value only after the server listens, and reading it
    // earlier would throw. The order matters too: the environment may replace `INVITE_WEB_BASE`,
    // but not the three values after it.
    const functions = functionService(
      () => ({
        INVITE_WEB_BASE: address,
        ...process.env,
        SUPABASE_URL: address,
        SUPABASE_PUBLISHABLE_KEYS: JSON.stringify({ default: publishableKey }),
        SUPABASE_SECRET_KEYS: JSON.stringify({ default: serviceKey }),
      }),
      { sendMail: (mail) => mailer.send(mail) },
    );

    const refuse = (error: unknown) => {
      const { status, code, message, details, hint } = asFailure(error, true);
      return Response.json({ code, message, msg: message, details, hint }, { status });
    };
    const limit = (maxSize: number) =>
      bodyLimit({
        maxSize,
        onError: () => refuse(new Failure(413, 'too_large', 'The request is too large')),
      });
    const app = new Hono();
    app.onError(refuse);
    const crossOrigin = cors({
      origin: '*',
      exposeHeaders: ['Content-Range', 'X-Supabase-Api-Version'],
      maxAge: 3600,
    });
    // Registered before the routes, so a browser's preflight is answered here and never reaches
    // the key check, which it could not pass because it carries no key.
    for (const path of ['/rest/v1/*', '/auth/v1/*', '/storage/v1/*']) app.use(path, crossOrigin);
    app.use('/rest/v1/*', ({ req }, next) => {
      if (req.url.length <= longestAddress) return next();
      throw new Failure(414, 'too_long', 'The address is too long');
    });
    app.all('/rest/v1/*', limit(16 * megabyte), async ({ req }) =>
      rest(req.raw, await tokens.personBehind(req.raw)),
    );
    // A tenth of a megabyte is 104,857 bytes. The limit stands before the handler, so a larger
    // body gets 413 whether or not the key is right.
    app.all('/auth/v1/*', limit(megabyte / 10), async ({ req }) => {
      const opened = req.method === 'GET' && req.path === '/auth/v1/verify'; // A link in a mail carries no key.
      if (!opened) tokens.checkKey(req.raw);
      return auth(req.raw);
    });
    // The extra megabyte lets a file of exactly the permitted size through together with what a
    // form wraps around it. The person is passed as a function, so the storage service decides
    // when the token is read.
    app.all('/storage/v1/object/*', limit(settings.fileSizeLimit + megabyte), ({ req }) =>
      storage(req.raw, () => tokens.personBehind(req.raw)),
    );
    app.all('/functions/v1/*', limit(16 * megabyte), ({ req }) => functions(req.raw));
    // Must come after the real routes and before the web app, which would otherwise answer unknown
    // backend paths.
    for (const path of ['/rest/*', '/auth/v1/*', '/storage/*', '/functions/*', '/realtime/*']) {
      app.all(path, () => refuse(new Failure(404, 'not_found', 'The local backend does not offer this')));
    }
    const web = webApp(options.web ?? join(root, 'dist', 'web'));
    app.all('*', ({ req }) => web(req.raw));

    const server = createAdaptorServer({ fetch: app.fetch, createServer }) as Server;
    server.keepAliveTimeout = 65_000; // Clients reuse a connection longer than Node keeps it by default.
    server.on('upgrade', realtime.upgrade);
    const host = options.host ?? '127.0.0.1';
    const port = await listen(server, options.port ?? 54321, host);
    // Added last and therefore run first: requests come to an end before the database closes under
    // them.
    closers.push(async () => {
      // New connections are refused from here on, but the promise waits for the open ones. Idle
      // ones are cut at once, busy ones after three seconds; the timer does not keep the process
      // alive by itself.
      const closed = new Promise((resolve) => server.close(resolve));
      server.closeIdleConnections();
      await realtime.close(); // Its sockets would keep the server open.
      void wait(3000, undefined, { ref: false }).then(() => server.closeAllConnections());
      await closed;
    });
    const address = `http://${nameOf(host)}:${port}`;
    return { address, publishableKey, serviceKey, database, mailTo: (to) => mailer.lastTo(to), close };
  } catch (error) {
    // Undoes just the steps that were reached before the failure.
    await close();
    throw error;
  }
}
