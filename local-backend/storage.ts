/*
 * Answers the object requests of a storage API: uploading, reading, signing links and removing. An
 * object is a row in storage.objects, while its bytes lie in the folder in a file named after the
 * row's version, a fresh random id per upload. The returned handler gives a request to the routing
 * function, which takes the path apart, settles in whose name to act and calls the matching step;
 * whatever a step throws becomes a JSON error. A transaction cannot cover the files, so bytes are
 * written before the row that names them and deleted only once that row has changed or gone.
 */
import { randomUUID } from 'node:crypto';
import { mkdir, open, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';

import { HonoRequest } from 'hono/request';
import { parseBody } from 'hono/utils/body';

import type { Database } from './database.ts';
import { asFailure, Failure } from './failure.ts';
import type { Actor, Person } from './person.ts';
import { isRecord, type Settings } from './settings.ts';
import type { Tokens } from './tokens.ts';

/**
 * A null limit leaves only the limit from the settings, and null types let every mime type in.
 */
type Bucket = { open: boolean; limit: number | null; types: string[] | null };
type Stored = {
  id: string;
  name: string;
  version: string;
  metadata: { mimetype: string; cacheControl: string };
};

/**
 * Takes the bucket as $1; those who use it append their own condition on the name, which starts at
 * $2.
 */
const storedRow = `select id::text, name, version, metadata from storage.objects where bucket_id = $1`;
const notFound = () => new Failure(404, 'not_found', 'Object not found');

/** Files: a row each under the migrations' own rules, the bytes beside the database in a file per upload. */
export function storageService(
  database: Database,
  actAs: Actor,
  tokens: Tokens,
  settings: Settings,
  folder: string,
) {
  async function bucketNamed(name: string): Promise<Bucket> {
    const [bucket] = await database.transaction((query) =>
      query<Bucket>(
        `select public as open, file_size_limit::float8 as limit, to_json(allowed_mime_types) as types
          from storage.buckets where id = $1`,
        [name],
      ),
    );
    if (!bucket) throw new Failure(404, 'Bucket not found', 'Bucket not found');
    return bucket;
  }

  // Asks the database directly rather than through actAs, so the caller must have settled access
  // first, by a signed token or an open bucket. Gives undefined when there is no such row.
  const stored = async (bucket: string, name: string) =>
    (await database.transaction((query) => query<Stored>(`${storedRow} and name = $2`, [bucket, name])))[0];
  // With force a file that is already gone counts as removed instead of failing the request.
  const discard = (version: string) => rm(join(folder, version), { force: true });

  /** A browser sends a form, a phone the bare bytes. */
  async function sentFile(request: Request) {
    const type = request.headers.get('content-type') ?? 'application/octet-stream';
    if (!type.startsWith('multipart/form-data')) {
      const cacheControl = request.headers.get('cache-control') ?? 'no-cache';
      return { type, cacheControl, bytes: new Uint8Array(await request.arrayBuffer()) };
    }
    const form = await parseBody(new HonoRequest(request));
    const file = form[''];
    // A plain text field arrives as a string and a missing one as undefined, and both are refused
    // here.
    if (!(file instanceof Blob)) throw new Failure(400, 'invalid_request', 'The form holds no file');
    const cacheControl = typeof form.cacheControl === 'string' ? `max-age=${form.cacheControl}` : 'no-cache';
    return { type: file.type, cacheControl, bytes: new Uint8Array(await file.arrayBuffer()) };
  }

  async function upload(request: Request, person: Person, bucketName: string, name: string) {
    const bucket = await bucketNamed(bucketName);
    const { type, cacheControl, bytes } = await sentFile(request);
    // The smaller limit wins: a bucket limit of 10 under a setting of 50 allows 10 bytes, and a
    // null one falls back to 50. A file of exactly the limit passes.
    if (bytes.length > Math.min(bucket.limit ?? Infinity, settings.fileSizeLimit)) {
      throw new Failure(413, 'Payload too large', 'The object exceeded the maximum allowed size');
    }
    const mimetype = type.split(';')[0]!.trim().toLowerCase();
    if (
      bucket.types &&
      !bucket.types.includes(mimetype) &&
      !bucket.types.includes(mimetype.replace(/\/.*/, '/*'))
    ) {
      throw new Failure(415, 'invalid_mime_type', `mime type ${mimetype} is not supported`);
    }

    const version = randomUUID();
    await mkdir(folder, { recursive: true });
    // The flag wx refuses to open a file that already exists, so an upload can never write over
    // the bytes of another version.
    const file = await open(join(folder, version), 'wx');
    try {
      await file.writeFile(bytes);
      // Forces the bytes to disk before a row points at them; otherwise a crash could leave a row
      // whose file is empty or cut short.
      await file.sync();
    } finally {
      await file.close();
    }
    const metadata = {
      mimetype,
      cacheControl,
      size: bytes.length,
      eTag: `"${version}"`,
      lastModified: new Date().toISOString(),
    };
    // Claims without a textual sub, such as those of a bare key, store the object without an
    // owner.
    const owner = typeof person.claims.sub === 'string' ? person.claims.sub : null;
    // Without one of these the insert carries no conflict clause, so a name already taken raises a
    // unique violation, answered below as Duplicate.
    const replaces = request.method === 'PUT' || request.headers.get('x-upsert') === 'true';
    const conflict = `on conflict (bucket_id, name) do update
      set version = excluded.version, metadata = excluded.metadata, owner_id = excluded.owner_id, owner = excluded.owner, updated_at = now()`;
    // Must be read before the insert: an upsert overwrites the version, and with it the only
    // pointer to the old file.
    const before = await stored(bucketName, name);
    try {
      await actAs(person, (query) =>
        query(
          `insert into storage.objects (bucket_id, name, version, metadata, owner_id, owner)
            values ($1, $2, $3, $4::text::jsonb, $5::text, $5::text::uuid) ${replaces ? conflict : ''}`,
          [bucketName, name, version, JSON.stringify(metadata), owner],
        ),
      );
    } catch (error) {
      // No row came to name the new file, so it goes again; the bytes of an earlier version stay
      // untouched.
      await discard(version);
      throw error;
    }
    // The old bytes go only after the new row stands, so a refused replacement loses nothing.
    if (before) await discard(before.version);
    return { Id: (await stored(bucketName, name))?.id, Key: `${bucketName}/${name}` };
  }

  async function send(found: Stored | undefined): Promise<Response> {
    // A row whose file cannot be read is answered like a missing row, with 404.
    const bytes = found && (await readFile(join(folder, found.version)).catch(() => undefined));
    if (!found || !bytes) throw notFound();
    return new Response(bytes, {
      headers: {
        'content-type': found.metadata.mimetype,
        'cache-control': found.metadata.cacheControl,
        etag: `"${found.version}"`,
        // The app has the same origin: a stored page must not run in it.
        'content-security-policy': "sandbox; default-src 'none'",
        'x-content-type-options': 'nosniff',
      },
    });
  }

  // Looks the names up in the person's name, so an object hidden from them is simply absent, just
  // like one that does not exist. The names travel as one JSON text and are unfolded into rows by
  // the query.
  const visible = (person: Person, bucket: string, names: string[]) =>
    actAs(
      person,
      (query) =>
        query<Stored>(`${storedRow} and name in (select jsonb_array_elements_text($2::text::jsonb))`, [
          bucket,
          JSON.stringify(names),
        ]),
      true,
    );

  async function link(bucket: string, name: string, seconds: number): Promise<string> {
    // The token seals bucket and name together; a later read compares them with its own path, so a
    // link cannot be turned to another object.
    const token = await tokens.sign({ url: `${bucket}/${name}` }, seconds, 'storage');
    return `/object/sign/${bucket}/${name}?token=${token}`;
  }

  async function sign(person: Person, bucket: string, name: string, body: Record<string, unknown>) {
    const seconds = Number(body.expiresIn);
    const names = name ? [name] : body.paths;
    // Written as a negated range so that NaN fails too: a missing expiresIn becomes NaN, for which
    // both comparisons are false. The upper bound is 365 days in seconds.
    if (!(seconds > 0 && seconds <= 31_536_000) || !isTexts(names))
      throw new Failure(400, 'invalid_request', 'expiresIn or paths missing');
    const found = new Set((await visible(person, bucket, names)).map((object) => object.name));
    if (name) {
      if (!found.has(name)) throw notFound();
      return { signedURL: await link(bucket, name, seconds) };
    }
    const error = 'Either the object does not exist or you do not have access to it';
    // With several paths a missing one does not fail the rest: each gets its own entry, in the
    // order asked, with either a link or an error.
    return Promise.all(
      names.map(async (path) =>
        found.has(path)
          ? { path, error: null, signedURL: await link(bucket, path, seconds) }
          : { path, error, signedURL: null },
      ),
    );
  }

  async function remove(person: Person, bucket: string, names: unknown) {
    if (!isTexts(names) || names.length === 0) throw new Failure(400, 'invalid_request', 'prefixes missing');
    const removed = await actAs(person, async (query) => {
      // The last argument keeps the setting to the current transaction, so it has to be made
      // through the same query as the delete that follows.
      await query(`select set_config('storage.allow_delete_query', 'true', true)`);
      return query<{ version: string; object: Record<string, unknown> }>(
        `delete from storage.objects o where bucket_id = $1 and name in (select jsonb_array_elements_text($2::text::jsonb))
          returning version, to_jsonb(o) as object`,
        [bucket, JSON.stringify(names)],
      );
    });
    // Only versions the delete returned lose their files. A name that matched no deletable row is
    // left out of the result without an error.
    await Promise.all(removed.map(({ version }) => discard(version)));
    return removed.map(({ object }) => object);
  }

  async function answer(request: Request, personBehind: () => Promise<Person>): Promise<unknown> {
    const url = new URL(request.url);
    // Decoding comes before splitting, so an encoded slash separates like a plain one.
    // "sign/a/b/c.png" gives bucket "a" and name "b/c.png"; "a/b/c.png" gives the same, since an
    // unmarked first piece is the bucket itself.
    const [kind = '', ...rest] = decodeURIComponent(url.pathname.replace('/storage/v1/object/', '')).split(
      '/',
    );
    const marked = ['sign', 'public', 'authenticated'].includes(kind);
    const [bucket = '', ...path] = marked ? rest : [kind, ...rest];
    const name = path.join('/');
    const reads = request.method === 'GET' || request.method === 'HEAD';
    // Signed and public reads come before personBehind is called, so they work without a key or a
    // session.
    if (reads && kind === 'sign') {
      const { url: signed } = await tokens.read(url.searchParams.get('token') ?? '', 'storage');
      if (signed !== `${bucket}/${name}`)
        throw new Failure(400, 'InvalidSignature', 'The signature does not match the path');
      return send(await stored(bucket, name));
    }
    if (reads && kind === 'public') {
      // A closed bucket gets the same answer as a missing one, which keeps its existence from
      // showing.
      if (!(await bucketNamed(bucket)).open) throw new Failure(404, 'Bucket not found', 'Bucket not found');
      return send(await stored(bucket, name));
    }
    const person = await personBehind();
    if (reads) return send((await visible(person, bucket, [name]))[0]);
    // The body is read here only for the kinds that send JSON. A request's body can be read just
    // once, so an upload must reach its own step with it unread.
    const body: unknown =
      kind === 'sign' || request.method === 'DELETE' ? await request.json().catch(() => null) : null;
    if (request.method === 'DELETE')
      return remove(person, bucket, name ? [name] : isRecord(body) && body.prefixes);
    if (kind === 'sign') return sign(person, bucket, name, isRecord(body) ? body : {});
    // Ends writes to marked paths, such as a POST to "public/a/b", and uploads that name no
    // object.
    if (marked || name === '') throw new Failure(404, 'not_found', 'The local backend does not offer this');
    return upload(request, person, bucket, name);
  }

  return async (request: Request, personBehind: () => Promise<Person>): Promise<Response> => {
    try {
      const result = await answer(request, personBehind);
      return result instanceof Response ? result : Response.json(result);
    } catch (error) {
      const failure = asFailure(error, true);
      const known: Record<string, [number, string, string]> = {
        '42501': [403, 'Unauthorized', failure.message],
        '23505': [409, 'Duplicate', 'The resource already exists'],
      };
      // A failure with code 23505 leaves as HTTP 400 with statusCode "409" in its body, while a
      // status of 500 or above is sent unchanged.
      const [status, code, message] = known[failure.code] ?? [failure.status, failure.code, failure.message];
      // The platform answers 400 and puts the true status into the body.
      return Response.json(
        { statusCode: String(status), error: code, message },
        { status: status < 500 ? 400 : status },
      );
    }
  };
}

/**
 * An empty list passes, so a caller that needs at least one name has to check the length itself.
 */
const isTexts = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((item) => typeof item === 'string');
