import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

import { createClient, FunctionsHttpError } from '@supabase/supabase-js';

import type { TestBackend } from '../../../local-backend/testing.ts';
import type { Host, Settings } from './serving.ts';

type Handler = (request: Request, settings: Settings, host?: Host) => Promise<Response>;
/** `status` and the other fields of the body, with the HTTP code. */
export type Answer = { code: number; [field: string]: unknown };
type Asked = { url: URL; headers: Record<string, unknown>; body: string };

/** Stands on the loopback address for every other host; a host without an answer fails with 500. */
export async function startWorld() {
  const answers: Record<string, (asked: Asked) => unknown> = {};
  const asked: Asked[] = [];
  const server = createServer(async (request, response) => {
    const [, host = '', rest = ''] = /^\/([^/]+)(.*)$/.exec(request.url ?? '') ?? [];
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part as Buffer);
    const question = {
      url: new URL(`https://${host}${rest}`),
      headers: request.headers,
      body: Buffer.concat(parts).toString(),
    };
    asked.push(question);
    const answer = await answers[host]?.(question);
    const { status, body } =
      answer instanceof Response
        ? { status: answer.status, body: await answer.text() }
        : {
            status: answer === undefined ? 500 : 200,
            body: JSON.stringify(answer ?? { error: 'Expected by the test' }),
          };
    response.writeHead(status, { 'Content-Type': 'application/json' });
    response.end(body);
  });
  await new Promise<void>((started) => server.listen(0, '127.0.0.1', started));
  const place = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return {
    answers,
    asked,
    place,
    fetch: ((input, options) => {
      const address = new URL(input instanceof Request ? input.url : input);
      if (address.hostname === '127.0.0.1') return fetch(input, options);
      return fetch(`${place}/${address.host}${address.pathname}${address.search}`, options);
    }) as typeof fetch,
    close: () => new Promise((closed) => server.close(closed)),
  };
}

/** Calls a function through the official client as the person with this token, with settings and a host of the test's. */
export function callerOf(backend: TestBackend, handler: Handler, token: string, host: Host = {}) {
  return async (body: object, settings: Settings = {}) => {
    const client = createClient(backend.address, backend.publishableKey, {
      accessToken: async () => token,
      global: {
        fetch: (input, options) =>
          handler(
            new Request(input, options),
            {
              SUPABASE_URL: backend.address,
              SUPABASE_PUBLISHABLE_KEYS: JSON.stringify({ default: backend.publishableKey }),
              SUPABASE_SECRET_KEYS: JSON.stringify({ default: backend.serviceKey }),
              ...settings,
            },
            host,
          ),
      },
    });
    return answerOf(await client.functions.invoke('tested', { body }));
  };
}

/** The HTTP code and the body, which a refusal carries too. */
export async function answerOf({ data, error }: { data: unknown; error: unknown }): Promise<Answer> {
  if (!error) return { code: 200, ...(data as Record<string, unknown>) };
  if (!(error instanceof FunctionsHttpError)) throw error;
  const refused: Response = error.context;
  return { code: refused.status, ...(await refused.json()) };
}

export async function tokenOf(client: Awaited<ReturnType<TestBackend['signUp']>>): Promise<string> {
  return (await client.auth.getSession()).data.session!.access_token;
}
