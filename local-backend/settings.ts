import { readFileSync } from 'node:fs';
import { join } from 'node:path';

export const root = join(import.meta.dirname, '..');

/** The key the app is built with. */
export { PUBLISHABLE_KEY as publishableKey } from '../src/core/settings.ts';

/** A start that cannot succeed; the message says what is wrong and what to do. */
export class StartError extends Error {}

export type Settings = {
  maxRows: number;
  /** Rows that no order sets apart come in another one each time, as they may on a busy server. */
  shuffleRows: boolean;
  fileSizeLimit: number;
  siteUrl: string;
  tokenSeconds: number;
  reuseSeconds: number;
  passwordLength: number;
  confirmEmail: boolean;
  mailPauseSeconds: number;
  codeLength: number;
  codeSeconds: number;
};

/** Comments and trailing commas go; texts stay as they are. */
function parseCommentedJson(text: string): unknown {
  const plain = text.replace(/("(?:\\.|[^"\\])*")|\/\/[^\n]*|\/\*[^]*?\*\//g, '$1');
  return JSON.parse(plain.replace(/("(?:\\.|[^"\\])*")|,(?=\s*[}\]])/g, '$1'));
}

function amount(text: string, units: Record<string, number>): number {
  let total = 0;
  for (const [, figure, unit] of text.matchAll(/([\d.]+)\s*([a-z]+)/gi)) {
    const factor = units[unit!.toLowerCase()];
    if (factor === undefined) throw new StartError(`supabase/config.jsonc: "${text}" has an unknown unit.`);
    total += Number(figure) * factor;
  }
  return total;
}

/** The project's own settings file, which also configures a hosted project. */
export function readSettings(): Settings {
  const file = parseCommentedJson(readFileSync(join(root, 'supabase', 'config.jsonc'), 'utf8'));
  const value = <T>(path: string, fallback: T): T => {
    let found: unknown = file;
    for (const key of path.split('.')) found = isRecord(found) ? found[key] : undefined;
    return typeof found === typeof fallback ? (found as T) : fallback;
  };
  const seconds = (path: string, fallback: string) => amount(value(path, fallback), { h: 3600, m: 60, s: 1 });
  return {
    maxRows: value('api.max_rows', 1000),
    shuffleRows: false,
    fileSizeLimit: amount(value('storage.file_size_limit', '50MiB'), {
      b: 1,
      kb: 1e3,
      mb: 1e6,
      kib: 1024,
      mib: 1024 ** 2,
    }),
    siteUrl: value('auth.site_url', 'http://127.0.0.1:3000'),
    tokenSeconds: value('auth.jwt_expiry', 3600),
    reuseSeconds: value('auth.refresh_token_reuse_interval', 10),
    passwordLength: value('auth.minimum_password_length', 6),
    confirmEmail: value('auth.email.enable_confirmations', false),
    mailPauseSeconds: seconds('auth.email.max_frequency', '1s'),
    codeLength: value('auth.email.otp_length', 6),
    codeSeconds: value('auth.email.otp_expiry', 3600),
  };
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
