import { runInThisContext } from 'node:vm';

import { type Start, startTestBackend, testPassword } from '../../local-backend/testing';
import { BACKEND_ADDRESS } from './addresses';
import { supabase } from './backend';
import type { Outcome } from './outcome';

/** A fresh backend for the app's own client, with a household that counts in euros; for tests only. */
export async function startHousehold(options?: Start) {
  const backend = await startTestBackend(options);
  // The preset puts a phone's fetch in place, which has no phone here.
  const nodeFetch: typeof fetch = runInThisContext('fetch');
  globalThis.fetch = (input, options) =>
    nodeFetch(new Request(input).url.replace(BACKEND_ADDRESS, backend.address), options);
  const { data, error } = await supabase.auth.signUp({ email: 'ann@example.com', password: testPassword });
  if (error) throw error;
  const { data: familyId } = await supabase.rpc('create_family', {
    family_name: 'Home',
    my_display_name: 'Ann',
    p_base_currency: 'EUR',
  });
  async function close() {
    await supabase.auth.stopAutoRefresh();
    await backend.close();
  }
  /** Moves the server to a moment; the token of before may have run out on the way. */
  async function signInAt(moment: string) {
    await backend.setClock(moment);
    const { error: refused } = await supabase.auth.signInWithPassword({
      email: 'ann@example.com',
      password: testPassword,
    });
    if (refused) throw refused;
  }
  return {
    familyId: String(familyId),
    userId: data.user?.id ?? '',
    signInAt,
    sql: backend.sql,
    setClock: backend.setClock,
    close,
  };
}

export type TestHousehold = Awaited<ReturnType<typeof startHousehold>>;

/** What a request gave; a failure ends the test. */
export async function given<T>(request: Promise<Outcome<T>>): Promise<T> {
  const { data, error } = await request;
  if (error) throw new Error(JSON.stringify(error));
  return data;
}
