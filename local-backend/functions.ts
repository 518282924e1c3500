/*
 * Answers requests beneath `/functions/v1/` by importing the handler of the named function and
 * calling it with the request, the current settings and the host. An unknown name gives 404, and a
 * handler that throws or returns no `Response` gives 500, with the reason on the console only.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

import type { Mail } from './mails.ts';
import { isRecord, root } from './settings.ts';

/** What a function finds in its environment on a hosted project. */
type FunctionSettings = Record<string, string | undefined>;

/** What a function may use of the place it runs in. */
type FunctionHost = { sendMail?: (mail: Omit<Mail, 'at'>) => Promise<void> };

/** Runs `supabase/functions/<name>/handler.ts`, whose default export answers a request. */
export function functionService(
  settings: () => FunctionSettings,
  host: FunctionHost = {},
  folder = join(root, 'supabase', 'functions'),
) {
  return async (request: Request): Promise<Response> => {
    // The name can hold neither dots nor slashes, so it cannot lead out of `folder`.
    // `/functions/v1/send-mail/` gives `send-mail`; a longer path such as `/functions/v1/a/b`
    // gives the empty name.
    const name = /^\/functions\/v1\/([a-z0-9-]+)\/?$/.exec(new URL(request.url).pathname)?.[1] ?? '';
    const file = join(folder, name, 'handler.ts');
    if (name === '' || !existsSync(file)) {
      return Response.json(
        { code: 'NOT_FOUND', message: 'Requested function was not found' },
        { status: 404 },
      );
    }
    try {
      // Node keeps imported modules, so a changed handler counts only after a restart, whereas
      // `settings()` is asked anew for each request.
      const handler: unknown = await import(pathToFileURL(file).href);
      if (!isRecord(handler) || typeof handler.default !== 'function')
        throw new Error(`${file} exports no handler.`);
      const answer: unknown = await handler.default(request, settings(), host);
      if (!(answer instanceof Response)) throw new Error(`${file} gave no response.`);
      return answer;
    } catch (error) {
      console.error(`The function ${name} failed:`, error);
      return Response.json(
        { code: 'WORKER_ERROR', message: 'Function exited due to an error' },
        { status: 500 },
      );
    }
  };
}
