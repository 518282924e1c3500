/*
 * Speaks the channel protocol over WebSockets and passes on database changes. A client joins a
 * topic with wishes for tables and events; after a pause the channel is ready, and each database
 * notification is then queued and delivered in order. The row is read again under the rights of
 * the person who gets it, so a notification needs to carry only the key. Channels live in
 * `channelsOf`, from socket to topic to channel, and code that waited for a row or the pause looks
 * there again, as the channel may have been left or replaced.
 */
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';

import { WebSocketServer, type WebSocket } from 'ws';

import type { Catalogue, Relation } from './catalogue.ts';
import type { Database } from './database.ts';
import { Failure } from './failure.ts';
import type { Actor, Person } from './person.ts';
import { parseChannelFilter, type Condition } from './query-text.ts';
import { isRecord, publishableKey } from './settings.ts';
import { asSource, quoted, Statement } from './statement.ts';
import type { Tokens } from './tokens.ts';

type Change = {
  schema: string;
  table: string;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  key: Record<string, unknown>;
  at: string;
};
type Wish = { id: number; event: string; schema: string; table: string; conditions: Condition[] };
type Channel = { topic: string; joinRef: unknown; person: Person; wishes: Wish[]; ready: boolean };

const silenceLimit = 90_000; // Clients send a heartbeat every 25 s.
/** As on a hosted project, changes flow only some time after a channel was joined, and those before are lost. */
const readyAfter = 1000;
const textOf = (value: unknown) => (typeof value === 'string' ? value : null);
/**
 * `exp` counts seconds, the clock milliseconds. Claims without a numeric `exp` never run out.
 */
const isOver = ({ claims }: Person) => typeof claims.exp === 'number' && claims.exp * 1000 < Date.now();

/** A filter on another column than the key cannot match a deleted row. */
function hidden(error: unknown): null {
  // A `Failure` is an expected outcome of building a filter and stays quiet; other errors are
  // logged. Either way the row counts as hidden.
  if (!(error instanceof Failure)) console.error('A change was not delivered:', error);
  return null;
}

/** Changes of published tables, sent to those whose row rules show them the row. */
export async function realtimeService(
  database: Database,
  actAs: Actor,
  catalogue: () => Catalogue,
  tokens: Tokens,
) {
  const server = new WebSocketServer({ noServer: true, maxPayload: 100_000 });
  const channelsOf = new Map<WebSocket, Map<string, Channel>>();
  let wishes = 0;

  const send = (
    socket: WebSocket,
    joinRef: unknown,
    ref: unknown,
    topic: string,
    event: string,
    payload: unknown,
  ) => socket.send(JSON.stringify([joinRef, ref, topic, event, payload]));

  function readWish(sent: unknown): { wish: Wish; shown: Record<string, unknown> } {
    const asked = isRecord(sent) ? sent : {};
    const text = (key: string, fallback: string) => textOf(asked[key]) ?? fallback;
    // Counts across all sockets. The client gets the id back in the join reply and finds it again
    // in `ids` of each change.
    const id = ++wishes;
    return {
      wish: {
        id,
        event: text('event', '*'),
        schema: text('schema', 'public'),
        table: text('table', '*'),
        conditions: parseChannelFilter(text('filter', '')),
      },
      shown: { ...asked, id },
    };
  }

  /** Fails when a filter names something that the table does not have. */
  function check({ table, conditions }: Wish) {
    const relation = catalogue().relations.get(table);
    // For `*` there is no single table to check against, so its filters are first tried when a
    // change arrives.
    if (!relation && table !== '*')
      throw new Failure(400, 'PGRST205', `Unable to subscribe to changes: table ${table} is unknown`);
    // This statement is never run: building the conditions is the whole check, and their SQL is
    // dropped.
    const statement = new Statement(catalogue(), { maxRows: 1, shuffleRows: false });
    if (relation) for (const condition of conditions) statement.condition(asSource(relation), 't', condition);
  }

  async function join(
    socket: WebSocket,
    topic: string,
    joinRef: unknown,
    ref: unknown,
    payload: Record<string, unknown>,
  ) {
    const config = isRecord(payload.config) ? payload.config : {};
    const wanted = (Array.isArray(config.postgres_changes) ? config.postgres_changes : []).map(readWish);
    // Wishes and token are settled before the channel is stored, so a join that fails there leaves
    // no new channel, and `hear` answers with an error.
    for (const { wish } of wanted) check(wish);
    const person = await tokens.personOf(textOf(payload.access_token));
    const channel = { topic, joinRef, person, wishes: wanted.map(({ wish }) => wish), ready: false };
    channelsOf.get(socket)?.set(topic, channel);
    send(socket, joinRef, ref, topic, 'phx_reply', {
      status: 'ok',
      response: { postgres_changes: wanted.map(({ shown }) => shown) },
    });
    if (wanted.length === 0) return;
    void wait(readyAfter, undefined, { ref: false }).then(() => {
      // A topic that was left or joined again meanwhile holds no channel or another object, and
      // that one has its own timer.
      if (channelsOf.get(socket)?.get(topic) !== channel) return;
      channel.ready = true;
      tell(socket, channel, 'postgres_changes', 'ok', 'Subscribed to PostgreSQL');
    });
  }

  const tell = (
    socket: WebSocket,
    { topic, joinRef }: Channel,
    extension: string,
    status: string,
    message: string,
  ) =>
    send(socket, joinRef, null, topic, 'system', {
      channel: topic.replace(/^realtime:/, ''),
      extension,
      message,
      status,
    });

  /** The client does not join again by itself. */
  function dropWhenOver(socket: WebSocket, channel: Channel): boolean {
    if (!isOver(channel.person)) return false;
    const { topic, joinRef } = channel;
    channelsOf.get(socket)?.delete(topic);
    tell(socket, channel, 'system', 'error', 'Token has expired');
    send(socket, joinRef, joinRef, topic, 'phx_close', {});
    return true;
  }

  async function hear(socket: WebSocket, text: string) {
    // Broken JSON throws outside of the `try` below, so it gets no reply; the caller closes the
    // socket instead.
    const message: unknown = JSON.parse(text);
    if (!Array.isArray(message)) return;
    const [joinRef, ref, topic, event, payload] = message;
    if (typeof topic !== 'string') return;
    const content = isRecord(payload) ? payload : {};
    const reply = (status: string, response: unknown) =>
      send(socket, joinRef, ref, topic, 'phx_reply', { status, response });
    const channels = channelsOf.get(socket);
    const channel = channels?.get(topic);
    try {
      if (event === 'phx_join') await join(socket, topic, joinRef, ref, content);
      else if (event === 'heartbeat') {
        reply('ok', {});
        // Heartbeats also end expired channels for which no change comes by. Deleting from a map
        // while walking it is allowed.
        for (const open of channels?.values() ?? []) dropWhenOver(socket, open);
      } else if (event === 'phx_leave') {
        channels?.delete(topic);
        reply('ok', {});
        send(socket, joinRef, null, topic, 'phx_close', {});
      } else if (event === 'access_token') {
        // Only the channel of this topic gets the new person, and the next change is judged by it.
        const person = await tokens.personOf(textOf(content.access_token));
        // The client sends its key in place of a token that it could not renew.
        if (channel && person.role === 'authenticated') channel.person = person;
        reply('ok', {});
      } else reply('error', { reason: `The local backend does not offer ${event}` });
    } catch (error) {
      reply('error', {
        reason: error instanceof Failure ? error.message : 'The message could not be handled',
      });
    }
  }

  /** The changed row as this person may see it; null when a rule or a filter hides it. Of a deleted row only the key is left. */
  async function rowFor(person: Person, relation: Relation, change: Change, conditions: Condition[]) {
    const readable = relation.readableBy[person.role] ?? [];
    if (readable.length === 0 || relation.key.length === 0) return null;
    const gone = change.type === 'DELETE';
    const types = new Map(relation.key.map((column) => [column, relation.columns.get(column)!]));
    // A deleted row can no longer be read, so its source has only the key columns; a filter on
    // another one then fails, and `hidden` turns that into no row.
    const source = gone ? { name: relation.name, columns: types, relation: null } : asSource(relation);
    const statement = new Statement(catalogue(), { maxRows: 1, shuffleRows: false });
    // The key comes as JSON and is bound as one value; the record gives each part its column's own
    // type, so it compares like the table's.
    const key = `select * from jsonb_to_record(${statement.bind(JSON.stringify(change.key), 'jsonb')})
      as k(${[...types].map(([column, type]) => `${quoted(column)} ${type}`).join(', ')})`;
    const isRow = `(${relation.key.map((column) => `t.${quoted(column)}`).join(', ')}) in (${key})`;
    const filtered = conditions.map((condition) => statement.condition(source, 't', condition));
    const shown = (gone ? relation.key : readable).map((column) => `t.${quoted(column)}`).join(', ');
    // With key `id` and readable `id` and `title`, an update asks for both columns where `id` is
    // in the key record. The closing `true` keeps the `where` valid when nothing else is in the
    // list.
    const rows = `select ${shown} from ${gone ? `(${key})` : relation.sql} as t where ${[...(gone ? [] : [isRow]), ...filtered, 'true'].join(' and ')}`;
    const ask = `select to_json(r.*) as row from (${rows}) as r`;
    // The row is read now, not as it was at the change: if it was deleted since, nothing comes
    // back and nothing is sent.
    const [found] = await actAs(
      person,
      (query) => query<{ row: Record<string, unknown> }>(ask, statement.values),
      true,
    );
    return found?.row ?? null;
  }

  async function deliver(change: Change) {
    const relation = catalogue().relations.get(change.table);
    if (!relation || change.schema !== 'public') return;
    const columns = [...relation.columns].map(([name, type]) => ({ name, type }));
    const rows = new Map<string, Promise<Record<string, unknown> | null>>();
    for (const [socket, channels] of channelsOf) {
      for (const channel of channels.values()) {
        const interested = channel.wishes.filter(
          ({ event, table, schema }) =>
            (event === '*' || event === change.type) &&
            (table === '*' || table === change.table) &&
            (schema === '*' || schema === 'public'),
        );
        // Expiry is tested last because the test has an effect: it closes the channel and tells
        // the client.
        if (!channel.ready || interested.length === 0 || dropWhenOver(socket, channel)) continue;
        for (const wish of interested) {
          // Askers with equal role, claims and conditions get the same row, so one query per
          // change serves them all.
          const who = JSON.stringify([channel.person, wish.conditions]);
          const asked =
            rows.get(who) ?? rowFor(channel.person, relation, change, wish.conditions).catch(hidden);
          rows.set(who, asked);
          const row = await asked;
          if (!row || channelsOf.get(socket)?.get(channel.topic) !== channel) continue;
          const gone = change.type === 'DELETE';
          // An insert has an empty `old_record`, a delete an empty `record`; for updates and
          // deletes the old side is the key alone.
          send(socket, channel.joinRef, null, channel.topic, 'postgres_changes', {
            ids: [wish.id],
            data: {
              schema: change.schema,
              table: change.table,
              type: change.type,
              commit_timestamp: change.at,
              columns,
              record: gone ? {} : row,
              old_record: change.type === 'INSERT' ? {} : change.key,
              errors: null,
            },
          });
        }
      }
    }
  }

  let last = Promise.resolve();
  await database.listen('realtime_changes', (payload) => {
    if (channelsOf.size === 0) return;
    // Each delivery starts after the one before, which keeps the order of changes. Catching here
    // keeps the chain usable after an error.
    last = last
      .then(() => deliver(JSON.parse(payload)))
      .catch((error) => console.error('A change was not delivered:', error));
  });

  server.on('connection', (socket) => {
    channelsOf.set(socket, new Map());
    // Each message starts the limit anew. Ending the socket raises `close`, which takes its
    // channels out of the map.
    let silence = setTimeout(() => socket.terminate(), silenceLimit);
    socket.on('message', (data) => {
      clearTimeout(silence);
      silence = setTimeout(() => socket.terminate(), silenceLimit);
      hear(socket, Buffer.isBuffer(data) ? data.toString('utf8') : '').catch(() => socket.close(1003));
    });
    socket.on('error', () => socket.terminate());
    socket.on('close', () => {
      clearTimeout(silence);
      channelsOf.delete(socket);
    });
  });

  return {
    upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      // `URL.parse` gives null for an unreadable address, which then fails both tests and gets the
      // 401.
      const url = URL.parse(request.url ?? '/', 'http://localhost');
      const known = url?.searchParams.get('apikey') === publishableKey;
      if (url?.pathname !== '/realtime/v1/websocket' || !known) {
        socket.on('error', () => socket.destroy());
        socket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n');
        return;
      }
      // With `noServer` nothing else announces the connection, so the event is raised by hand.
      server.handleUpgrade(request, socket, head, (client) => server.emit('connection', client, request));
    },
    async close() {
      for (const socket of channelsOf.keys()) socket.terminate();
      server.close();
      // Waits for the queued deliveries, which may still be using the database.
      await last;
    },
  };
}
