/*
 * Serves a folder of built web files over GET and HEAD. A request's path is cleaned, matched to a
 * file or to index.html, and answered with caching headers and, where it pays, compressed bytes.
 * Those bytes are kept in memory per path and encoding until the file's modification time changes.
 */
import { readFile, stat } from 'node:fs/promises';
import { extname, join, posix } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};
/**
 * The types worth compressing; most images and woff2 fonts are packed already. Files of unknown
 * type count as application and are compressed too.
 */
const shrinks = /^(text|font\/ttf|image\/svg|image\/x-icon|application)/;
const encoders = {
  br: (bytes: Buffer) =>
    promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } }),
  gzip: promisify<Buffer, Buffer>(gzip),
};

/** The path inside the folder; steps upwards end at its top. */
function pathIn(pathname: string): string | null {
  try {
    const path = decodeURIComponent(pathname).replaceAll('\\', '/');
    // Normalising a path that starts with a slash cannot climb above it: "/a/../../b" becomes
    // "/b". A null byte is refused, as file calls would throw on it.
    return path.includes('\0') ? null : posix.normalize(path);
  } catch {
    // Malformed percent encoding lands here and is answered with 400.
    return null;
  }
}

/** The build lays a tighter form of its scripts beside them than there is time for here. */
async function read(path: string, encoding: keyof typeof encoders | null): Promise<Buffer> {
  // A ready .br file is used as it lies; without one the plain file is compressed on the spot.
  const packed = encoding === 'br' && (await readFile(`${path}.br`).catch(() => undefined));
  if (packed) return packed;
  let plain = await readFile(path);
  // Tells the app that its backend answers where the page came from.
  if (path.endsWith('.html'))
    plain = Buffer.from(String(plain).replace('<html', '<html data-backend="here"'));
  return encoding ? encoders[encoding](plain) : plain;
}

/**
 * Holds the promise rather than the bytes, so requests that arrive during a reading share it.
 */
type Kept = { changed: number; bytes: Promise<Buffer> };

/** The built app: every unknown path is one of its screens, files with a hash in their name never change. */
export function webApp(folder: string) {
  const kept = new Map<string, Kept>();

  function bytesOf(path: string, encoding: keyof typeof encoders | null, changed: number): Promise<Buffer> {
    const key = `${encoding}:${path}`;
    const before = kept.get(key);
    if (before?.changed === changed) return before.bytes;
    const bytes = read(path, encoding);
    kept.set(key, { changed, bytes });
    // A failed reading is forgotten, or every later request for the unchanged file would get the
    // same error.
    bytes.catch(() => kept.delete(key));
    return bytes;
  }

  return async (request: Request): Promise<Response> => {
    if (request.method !== 'GET' && request.method !== 'HEAD') return new Response(null, { status: 405 });
    const { pathname } = new URL(request.url);
    const wanted = pathIn(pathname);
    if (wanted === null) return new Response(null, { status: 400 });
    const isFile = async (path: string) => {
      const found = await stat(path).catch(() => undefined);
      return found?.isFile() ? found : undefined;
    };
    let path = join(folder, wanted);
    let found = await isFile(path);
    // A missing asset must stay a 404: index.html in its place would reach the browser as a broken
    // script or image.
    if (!found && /^\/(_expo|assets)\//.test(wanted)) return new Response('Not found', { status: 404 });
    if (!found) {
      path = join(folder, 'index.html');
      found = await isFile(path);
    }
    if (!found) return new Response('The web app is not built yet. Run: npm run build:web', { status: 404 });

    const type = types[extname(path)] ?? 'application/octet-stream';
    const accepted = request.headers.get('accept-encoding') ?? '';
    const encoding = !shrinks.test(type)
      ? null
      : /\bbr\b/.test(accepted)
        ? 'br'
        : /\bgzip\b/.test(accepted)
          ? 'gzip'
          : null;
    // Built from size and modification time, so no file is read for it: a size of 1295 gives "zz"
    // in base 36. It is weak because the same tag covers every encoding.
    const etag = `W/"${found.size.toString(36)}-${Math.trunc(found.mtimeMs).toString(36)}"`;
    // Twelve or more hex digits between a hyphen or dot and a dot count as a hash, as in
    // "main-0123456789ab.js". Others must be checked again on each use.
    const hashed = /[-.][0-9a-f]{12,}\./.test(path);
    const headers = new Headers({
      'content-type': type,
      'cache-control': hashed ? 'public, max-age=31536000, immutable' : 'no-cache',
      vary: 'accept-encoding',
      etag,
      'x-content-type-options': 'nosniff',
      'content-security-policy': `frame-ancestors 'none'`, // All else stands in the page.
    });
    // Answered before any bytes are read or compressed.
    if (request.headers.get('if-none-match') === etag) return new Response(null, { status: 304, headers });
    if (encoding) headers.set('content-encoding', encoding);
    // HEAD loads the bytes as well, since content-length has to be that of the encoded form.
    const bytes = await bytesOf(path, encoding, found.mtimeMs);
    headers.set('content-length', String(bytes.length));
    return new Response(request.method === 'HEAD' ? null : new Uint8Array(bytes), { headers });
  };
}
