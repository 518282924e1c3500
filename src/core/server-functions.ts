import { supabase } from './backend';
import type { Database } from './database.types';
import { written } from './lost-writes';
import { type BackendError, failed, type Outcome, succeeded } from './outcome';
import { POSTED_READ } from './requests';
import { today } from './today';
import { FORM_HEADER, KEY_HEADER } from './write-keys';

type Functions = Database['public']['Functions'];
type Name = keyof Functions;
/** An argument that is undefined is not sent at all; the function's own default holds then. */
type Arguments<N extends Name> = { [Key in keyof Functions[N]['Args']]: Functions[N]['Args'][Key] | null };

/** For functions that change nothing: asked like a table, so that a request which hangs can be cut off. */
export async function ask<N extends Name>(
  name: N,
  args: Functions[N]['Args'],
): Promise<Outcome<Functions[N]['Returns']>> {
  const call = supabase.rpc(name, args, { get: name !== POSTED_READ });
  const { data, error } = await call.setHeader('X-Today', today());
  return error ? failed(error) : succeeded(data);
}

/**
 * For functions that write. Forms have names of their own where a sheet can open again as it was left, and where one page
 * makes several records: each new one would count as the last one corrected.
 */
export async function send<N extends Name>(
  name: N,
  args: Arguments<N>,
  form?: string,
  key?: string,
): Promise<Outcome<Functions[N]['Returns']>> {
  return written(await sendUnwatched(name, args, form, key));
}

/** The same where nothing may be read anew after a lost answer. */
export async function sendUnwatched<N extends Name>(
  name: N,
  args: Arguments<N>,
  form?: string,
  key?: string,
): Promise<Outcome<Functions[N]['Returns']>> {
  const call = supabase.rpc(name, args);
  if (key) call.setHeader(KEY_HEADER, key);
  // A browser takes no header with the letters of a wallet named "Tiền mặt".
  const { data, error } = await (form ? call.setHeader(FORM_HEADER, encodeURIComponent(form)) : call);
  return error ? failed(error) : succeeded(data);
}

/** The same for a write whose answer says nothing that anybody needs. */
export async function order<N extends Name>(name: N, args: Arguments<N>): Promise<Outcome> {
  const { error } = await send(name, args);
  return error ? failed(error) : succeeded();
}

/** What `read` finds in the answer; an answer without it is a failure too. */
export function expected<T, A>(answer: Outcome<A>, read: (data: A) => T | null | undefined): Outcome<T> {
  if (answer.error) return answer;
  const found = read(answer.data);
  return found == null ? failed(nothingDone) : succeeded(found);
}

const nothingDone: BackendError = { code: '42501', message: 'The server function gave no row.' };
