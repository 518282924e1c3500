import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { corsHeaders } from '@supabase/supabase-js/cors';

/** The function's environment; `.env.example` explains each setting. */
export type Settings = Record<string, string | undefined>;

export type Mail = { to: string; subject: string; text: string; html: string; link: string };

/** What the place that runs a function may provide in its own way. */
export type Host = {
  fetch?: typeof fetch;
  /** Takes mails while no mail server is set. */
  sendMail?: (mail: Mail) => Promise<void>;
  /** Keeps the function running after its answer until this is done. */
  waitUntil?: (work: Promise<unknown>) => void;
};

export type Call = {
  body: Record<string, unknown>;
  /** The caller's own access: row rules and roles hold. */
  database: SupabaseClient;
  settings: Settings;
  host: Host & { fetch: typeof fetch };
};

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The app reads `status` whatever the HTTP code says. */
export function reply(body: { status: string; [field: string]: unknown }, code = 200): Response {
  return Response.json(body, { status: code, headers: corsHeaders });
}

/** Says that a function can't do its work yet, and names in the log what the operator has not set for it. */
export function notConfigured(settings: Settings, needed: string[]): Response {
  const missing = needed.filter((name) => !settings[name]).join(', ');
  console.warn(`Still to be set, see supabase/functions/.env.example: ${missing}`);
  return reply({ status: 'not_configured' });
}

/** Access to the database with one of the project's keys, which the platform hands over as {"name": "key"}. */
export function connect(
  settings: Settings,
  keys: 'SUPABASE_PUBLISHABLE_KEYS' | 'SUPABASE_SECRET_KEYS',
  fetch: typeof globalThis.fetch,
  headers?: Record<string, string>,
): SupabaseClient {
  const known: unknown = JSON.parse(settings[keys] ?? '{}');
  const [key] = isRecord(known) ? Object.values(known) : [];
  if (!settings.SUPABASE_URL || typeof key !== 'string')
    throw new Error(`SUPABASE_URL or ${keys} is missing`);
  return createClient(settings.SUPABASE_URL, key, {
    auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
    global: { fetch, headers },
  });
}

async function bodyOf(request: Request, limit: number): Promise<Record<string, unknown> | null> {
  const text = await request.text();
  if (text.length > limit) return null;
  try {
    const body: unknown = JSON.parse(text);
    return isRecord(body) ? body : null;
  } catch {
    return null;
  }
}

/** Lets signed-in people through with a readable body; `limit` is its greatest length in characters. */
export function serving(work: (call: Call) => Promise<Response>, limit = 10_000) {
  return async (request: Request, settings: Settings, host: Host = {}): Promise<Response> => {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: corsHeaders });
    if (request.method !== 'POST') return reply({ status: 'invalid' }, 405);
    try {
      const fetch = host.fetch ?? globalThis.fetch;
      const token = /^Bearer (.+)$/i.exec(request.headers.get('authorization') ?? '')?.[1];
      if (!token) return reply({ status: 'error' }, 401);
      const database = connect(settings, 'SUPABASE_PUBLISHABLE_KEYS', fetch, {
        Authorization: `Bearer ${token}`,
      });
      const { error } = await database.auth.getUser(token);
      if (error) return reply({ status: 'error' }, 401);
      const body = await bodyOf(request, limit);
      if (!body) return reply({ status: 'invalid' }, 400);
      return await work({ body, database, settings, host: { ...host, fetch } });
    } catch (error) {
      console.error('The function failed:', error);
      return reply({ status: 'error' }, 500);
    }
  };
}
