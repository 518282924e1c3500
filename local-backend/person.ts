import type { Catalogue } from './catalogue.ts';
import type { Database, Query } from './database.ts';

/** Who asks: the role that row rules see, and the claims of their access token. */
export type Person = { role: 'anon' | 'authenticated' | 'service_role'; claims: Record<string, unknown> };

export type Actor = <T>(person: Person, work: (query: Query) => Promise<T>, readOnly?: boolean) => Promise<T>;

/** Runs work in one transaction under a person's rights and their role's settings. */
export const actorOn =
  (database: Database, catalogue: () => Catalogue): Actor =>
  (person, work, readOnly = false) =>
    database.transaction(async (query) => {
      const settings: [string, string][] = [
        ['search_path', 'public, extensions'],
        ['request.jwt.claims', JSON.stringify({ ...person.claims, role: person.role })],
        ...['authenticator', person.role].flatMap((role) => catalogue().roleSettings.get(role) ?? []),
        ...(readOnly ? [['transaction_read_only', 'on'] as [string, string]] : []),
        ['role', person.role],
      ];
      const calls = settings.map((_, at) => `set_config($${at * 2 + 1}, $${at * 2 + 2}, true)`);
      await query(`select ${calls.join(', ')}`, settings.flat());
      return work(query);
    });
