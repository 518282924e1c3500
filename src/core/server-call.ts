import { supabase } from './backend';

/**
 * Calls an HTTP function and gives the body of its answer, whatever its HTTP code says; null when no answer arrived
 * or it cannot be read. Never rejects.
 */
export async function replyOf(name: string, body: object): Promise<unknown> {
  try {
    const { data, error, response } = await supabase.functions.invoke(name, { body });
    return error ? ((await response?.json()) ?? null) : data;
  } catch {
    return null;
  }
}
