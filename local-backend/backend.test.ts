/*
 * Runs the whole backend and talks to it mostly through the real Supabase client, as an app would.
 * One backend with two accounts, ann and ben, is started before the tests and shared by them, so
 * tests make lists of their own and look only at those. ann usually owns the rows and ben checks
 * what a stranger may see or change. The test about expiring tokens starts a second backend, since
 * it needs settings that would disturb the others.
 */
import assert from 'node:assert/strict';
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, before, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';

import type { SupabaseClient } from '@supabase/supabase-js';

import { startTestBackend, type TestBackend } from './testing.ts';

const schema = readFileSync(join(import.meta.dirname, 'testing-schema.sql'), 'utf8');
let backend: TestBackend;
let ann: SupabaseClient;
let ben: SupabaseClient;
// maxRows is set low so that the test on long answers can pass the limit with few rows.
before(async () => {
  backend = await startTestBackend({ schema, settings: { maxRows: 50 } });
  [ann, ben] = await Promise.all([
    backend.signUp('ann@example.com', 'Ann'),
    backend.signUp('ben@example.com'),
  ]);
});
after(() => backend.close());

const idOf = async (client: SupabaseClient) => (await client.auth.getUser()).data.user!.id;

/**
 * Stops the calling test at once when the insert is refused, so later failures are not blamed on
 * something else.
 */
async function newList(client: SupabaseClient, name: string): Promise<string> {
  const { data, error } = await client.from('lists').insert({ name }).select('id').single();
  assert.equal(error, null);
  return data!.id;
}

test('rows are written and read under the row rules', async () => {
  const list = await newList(ann, 'Food');
  const entries = [
    { list_id: list, note: 'a', amount: 2.5 },
    { list_id: list },
    { list_id: list, note: null, amount: 10 },
  ];
  // With defaultToNull off, a column that an entry leaves out takes its default: the second entry
  // comes back with amount 1. A null written out, as in the third entry's note, stays null.
  const written = await ann.from('entries').insert(entries, { defaultToNull: false }).select('note, amount');
  assert.deepEqual(written.data, [
    { note: 'a', amount: 2.5 },
    { note: null, amount: 1 },
    { note: null, amount: 10 },
  ]);

  const plain = ann.from('entries').select('amount').eq('list_id', list);
  // A question is sent only when it is awaited, so the loop below runs them in this order. That
  // matters: the upsert renames the list to "Meals", and the rows before it still expect "Food".
  // The amounts are 10, 2.5 and 1, so range(0, 1) gives the first two while the exact count stays
  // 3, and total from 2 upwards gives 12.5.
  const answers: [string, PromiseLike<{ data: unknown; count?: number | null }>, unknown, number?][] = [
    [
      'order and range',
      ann
        .from('entries')
        .select('amount', { count: 'exact' })
        .eq('list_id', list)
        .order('amount', { ascending: false })
        .range(0, 1),
      [{ amount: 10 }, { amount: 2.5 }],
      3,
    ],
    [
      'a later page with embedded rows',
      ann
        .from('entries')
        .select('amount, lists!entries_list_id_fkey(name)')
        .eq('list_id', list)
        .order('amount', { ascending: false })
        .range(1, 2),
      [2.5, 1].map((amount) => ({ amount, lists: { name: 'Food' } })),
    ],
    [
      'or with and',
      ann
        .from('entries')
        .select('amount')
        .eq('list_id', list)
        .or('note.eq.a,and(note.is.null,amount.gt.5)')
        .order('id'),
      [{ amount: 2.5 }, { amount: 10 }],
    ],
    ['in and not', plain.in('note', ['a', 'x,"y"']).not('amount', 'is', null), [{ amount: 2.5 }]],
    [
      'embedded rows',
      ann
        .from('lists')
        .select('name, entries!entries_list_id_fkey(amount)')
        .eq('id', list)
        .gte('entries.amount', 2)
        .order('amount', { referencedTable: 'entries' })
        .single(),
      { name: 'Food', entries: [{ amount: 2.5 }, { amount: 10 }] },
    ],
    [
      'embedding row',
      ann
        .from('entries')
        .select('list:lists!entries_list_id_fkey!inner(name)')
        .eq('list.id', list)
        .eq('note', 'a'),
      [{ list: { name: 'Food' } }],
    ],
    ['function', ann.rpc('total', { of_list: list, at_least: 2 }), 12.5],
    [
      'rows of a function',
      ann.rpc('big_entries', { at_least: 5 }).select('amount').eq('list_id', list),
      [{ amount: 10 }],
    ],
    [
      'a changed row, asked for what was changed',
      ann.from('lists').update({ name: 'Food' }).eq('id', list).select('name'),
      [{ name: 'Food' }],
    ],
    ['no value of a list', ann.from('entries').select().in('note', []), []],
    ['upsert', ann.from('lists').upsert({ id: list, name: 'Meals' }).select('name'), [{ name: 'Meals' }]],
    ['no row', ann.from('lists').select().eq('name', 'none').maybeSingle(), null],
    ['another person reads', ben.from('lists').select('*', { count: 'exact' }), [], 0],
    ['another person changes', ben.from('lists').update({ name: 'mine' }).eq('id', list).select('id'), []],
  ];
  for (const [name, question, expected, count] of answers) {
    const answer = await question;
    assert.deepEqual(answer.data, expected, name);
    // Compared with undefined and not for truth, because 0 is one of the expected counts.
    if (count !== undefined) assert.equal(answer.count, count, name);
  }
});

test('refusals have the shape and status of the platform', async () => {
  const nowhere = '00000000-0000-4000-8000-000000000000';
  // Holds a question, the expected error code and the HTTP status. The code 42501 appears with 401
  // for a client that has not signed in and with 403 for one that has. "entries(id)" without the
  // name of a foreign key is ambiguous, which is why the embedding questions in the test above
  // name theirs. The last question puts 250 ids of 36 characters into the address, 9000 characters
  // before any separator.
  const refusals: [PromiseLike<{ error: { code: string } | null; status: number }>, string, number][] = [
    [backend.newClient().from('lists').select(), '42501', 401],
    [ann.from('lists').insert({ name: 'x', owner: await idOf(ben) }), '42501', 403],
    [ann.from('lists').insert({ name: '' }), '23514', 400],
    [ann.from('entries').insert({ list_id: nowhere }), '23503', 409], // Raised by the commit.
    [ann.from('lists').select().eq('id', nowhere).single(), 'PGRST116', 406],
    [ann.from('lists').select('id, entries(id)'), 'PGRST201', 300],
    [ann.from('nothing').select(), 'PGRST205', 404],
    [ann.from('lists').select('colour'), '42703', 400],
    [ann.rpc('total', { list: nowhere }), 'PGRST202', 404],
    [ann.from('lists').delete(), '21000', 400],
    [ann.rpc('refuse'), 'P0001', 400],
    [ann.rpc('read_and_write'), '25006', 405],
    [ann.from('lists').select().or(''), 'PGRST100', 400],
    [ann.from('entries').select().filter('id', 'in', '(,3)'), '22P02', 400],
    [
      ann
        .from('lists')
        .select()
        .in('name', Array.from({ length: 250 }, randomUUID)),
      'too_long',
      414,
    ],
  ];
  for (const [question, code, status] of refusals) {
    const { error, status: answered } = await question;
    // A question that succeeds against expectation has no error code, so it fails here too.
    assert.deepEqual([error?.code, answered], [code, status]);
  }
  // Checks that the message and hint a function raises reach the client whole, letters outside
  // ASCII included.
  const { error } = await ann.rpc('refuse');
  assert.deepEqual([error?.message, error?.hint], ['Không được', 'not_allowed']);
});

test('names and values from outside never change a statement', async () => {
  const list = await newList(ann, 'Safe');
  // Texts that would end a quoted value or name, look like a parameter, or carry the signs that
  // filters and patterns are written with.
  const hostile = [
    `'; drop table entries; --`,
    `"; drop table entries; --`,
    `$1`,
    `\\'); delete from lists; --`,
    `a"b'c\\d$$e`,
    `%_*(),.{}`,
  ];
  for (const text of hostile) {
    // As a value, the text must be stored and found again exactly as it was given.
    assert.equal((await ann.from('lists').update({ name: text }).eq('id', list)).error, null);
    assert.deepEqual((await ann.from('lists').select('name').eq('name', text)).data, [{ name: text }]);
    if (!text.includes('\\')) {
      // The client does not escape backslashes inside of lists.
      const found = await ann.from('lists').select('name').in('name', [text, 'x']);
      assert.deepEqual(found.data, [{ name: text }]);
    }
    const key = backend.publishableKey;
    const { access_token: token } = (await ann.auth.getSession()).data.session!;
    const part = encodeURIComponent(text);
    // Sent by plain fetch so that the text lands where a column, type, operator, number or table
    // is expected, without the client's own handling in between.
    for (const query of [
      `select=${part}`,
      `select=id::${part}`,
      `${part}=eq.1`,
      `order=${part}`,
      `id=${part}.1`,
      `limit=${part}`,
      `or=(${part})`,
      `select=id,${part}(id)`,
      `select=name->>${part}`,
    ]) {
      const answer = await fetch(`${backend.address}/rest/v1/lists?${query}`, {
        headers: { apikey: key, authorization: `Bearer ${token}` },
      });
      // The text must be refused as a mistake of the caller: success would mean it was accepted as
      // a name, and a status from 500 up that it was not caught in time.
      assert.ok(
        answer.status >= 300 && answer.status < 500,
        `${query}: ${answer.status} ${await answer.text()}`,
      );
    }
    // Here the text is the name of a column, and on the next line the name of a function's
    // argument.
    assert.notEqual((await ann.from('lists').insert({ name: 'x', [text]: 1 })).error, null);
    assert.notEqual((await ann.rpc('total', { [text]: 1 })).error, null);
  }
  // The proof at the end: the table that two texts try to drop still exists, and the one that
  // another tries to empty still has rows.
  const [left] = await backend.sql(
    `select to_regclass('entries') is not null as entries, count(*) > 0 as lists from lists`,
  );
  assert.deepEqual(left, { entries: true, lists: true });
});

test('texts are sorted as in a dictionary', async () => {
  const list = await newList(ann, 'Sorted');
  // By code point the order would be Ba, an, dù, em, Ăn, đi: capitals first and letters with marks
  // of their own last.
  const sorted = ['an', 'Ăn', 'Ba', 'dù', 'đi', 'em'];
  // Inserted backwards, so that rows returned merely in the order of their insertion cannot pass.
  await ann.from('entries').insert(sorted.toReversed().map((note) => ({ list_id: list, note })));
  const { data } = await ann.from('entries').select('note').eq('list_id', list).order('note');
  assert.deepEqual(
    data?.map(({ note }) => note),
    sorted,
  );
});

test('no request waits longer for a lock than the platform lets it', async () => {
  // Asked by a client that has not signed in, so the limit has to hold for visitors as well.
  assert.equal((await backend.newClient().rpc('lock_wait')).data, '8s');
});

test('no answer has more rows than the project allows', async () => {
  const list = await newList(ann, 'Long');
  await ann.from('entries').insert(Array.from({ length: 60 }, () => ({ list_id: list })));
  const { data, count } = await ann.from('entries').select('id', { count: 'exact' }).eq('list_id', list);
  // The answer is cut at the 50 rows set by maxRows, yet the count still tells of all 60.
  assert.deepEqual([data?.length, count], [50, 60]);
});

test('files follow the row rules and the limits of their bucket', async () => {
  const path = `${await idOf(ann)}.jpg`;
  const jpeg = { contentType: 'image/jpeg', upsert: true };
  const files = ann.storage.from('avatars');
  assert.equal((await files.upload(path, new TextEncoder().encode('old'), jpeg)).error, null);
  // The first upload sends bytes, the second a Blob to the same path; with upsert it replaces the
  // first, which the signed link shows further down by answering "new".
  assert.equal((await files.upload(path, new Blob(['new'], { type: 'image/jpeg' }), jpeg)).error, null);

  // A path without a file gets an entry without a link and does not spoil the others.
  const signed = await files.createSignedUrls([path, 'other.jpg'], 60);
  assert.deepEqual(
    signed.data?.map((link) => [link.path, Boolean(link.signedUrl)]),
    [
      [path, true],
      ['other.jpg', false],
    ],
  );
  const link = signed.data![0]!.signedUrl!;
  assert.equal(await (await fetch(link)).text(), 'new');
  // A signature holds for one path only: put before another name, the same token is refused.
  assert.equal((await fetch(link.replace(path, 'other.jpg'))).status, 400);
  assert.notEqual((await ben.storage.from('avatars').createSignedUrl(path, 60)).error, null);
  assert.equal(
    (
      await ben.storage.from('avatars').upload(path, new Blob(['x'], { type: 'image/jpeg' }), jpeg)
    ).error?.message.includes('row-level security'),
    true,
  );

  // One file is too large but of the right kind, the other small but of the wrong kind, so each
  // message can have just one cause.
  const { error: tooLarge } = await files.upload(path, new Uint8Array(1001), jpeg);
  const { error: otherKind } = await files.upload(path, new Uint8Array(10), {
    ...jpeg,
    contentType: 'text/html',
  });
  assert.deepEqual(
    [tooLarge?.message, otherKind?.message],
    ['The object exceeded the maximum allowed size', 'mime type text/html is not supported'],
  );

  // Removing a file one may not touch is no error but an empty list. That ann can still remove it
  // on the next line shows that ben's call left it in place.
  assert.deepEqual((await ben.storage.from('avatars').remove([path])).data, []);
  assert.equal((await files.remove([path])).data?.length, 1);
  // The link was made for 60 seconds, but it stops working as soon as its file is gone.
  assert.equal((await fetch(link)).status, 400);
});

/** Hears of changes to one list; they are told from the moment this ends. */
const subscribe = (client: SupabaseClient, list: string, heard: unknown[]) =>
  new Promise<void>((resolve, reject) => {
    client
      .channel('lists')
      .on(
        'postgres_changes',
        { event: '*', schema: 'public', table: 'lists', filter: `id=in.(${list})` },
        (change) => heard.push([change.eventType, 'name' in change.new ? change.new.name : null]),
      )
      .on('system', {}, ({ status, message }) => {
        // The promise waits for this system message and not for the status of the channel. Any
        // other status is kept in heard, which is how the test about expired tokens gets to see
        // its message.
        if (status === 'ok') resolve();
        else heard.push(message);
      })
      .subscribe((status, error) => {
        // Has an effect only until the promise is settled; a later error is ignored here.
        if (error) reject(error);
        if (status === 'CLOSED') heard.push(status);
      });
  });

test('a change reaches those who may see the row, and nobody else', async () => {
  const list = await newList(ann, 'Heard');
  const [toAnn, toBen]: [unknown[], unknown[]] = [[], []];
  // Both must be listening before the first change, since what happened earlier is not told
  // afterwards.
  await Promise.all([subscribe(ann, list, toAnn), subscribe(ben, list, toBen)]);
  // A list that ann may see but did not ask for: if the filter let it through, an INSERT would
  // show up in what she heard.
  await newList(ann, 'Not asked for');
  await ann.from('lists').update({ name: 'Changed' }).eq('id', list);
  await ann.from('lists').delete().eq('id', list);
  const end = Date.now() + 30_000;
  // Looks every 20 ms and goes on as soon as both changes are there; the 30 seconds only bound a
  // failing run.
  while (toAnn.length < 2 && Date.now() < end) await wait(20);
  // Copied before the channels are removed, because closing them adds "CLOSED" to the same array.
  const told = toAnn.slice();
  await Promise.all([ann.removeAllChannels(), ben.removeAllChannels()]);
  assert.deepEqual(told, [
    ['UPDATE', 'Changed'],
    ['DELETE', null],
  ]);
  // As on a hosted project, a deletion tells its key to whoever asked for that very key: no rule is left to check.
  assert.deepEqual(
    toBen.filter((change) => JSON.stringify(change).includes('UPDATE')),
    [],
  );
});

test('a channel ends for good when its token has run out', async (context) => {
  const brief = await startTestBackend({ schema, settings: { tokenSeconds: 3 } });
  // Registered at once, so the second backend is closed even when an assertion fails.
  context.after(() => brief.close());
  const client = await brief.signUp('ann@example.com');
  const heard: unknown[] = [];
  // No list has this id, so whatever is heard comes from the channel itself and not from a row.
  await subscribe(client, '00000000-0000-4000-8000-000000000000', heard);
  const end = Date.now() + 30_000;
  while (heard.length < 2 && Date.now() < end) {
    // Keeps changes coming while the token runs out; the filter leaves these rows out.
    await brief.sql(`insert into lists (name, owner) select 'Unseen', id from auth.users`);
    await wait(100);
  }
  // The message comes first and the closing second. The empty list of channels shows that the
  // client has given the channel up and is not trying to join again.
  assert.deepEqual([heard, client.getChannels()], [['Token has expired', 'CLOSED'], []]);
});
