import { failed, type Outcome, succeeded } from '@/core/outcome';

/**
 * A record as it is stored by now. The server takes one as a whole, so whoever edits a part of it reads the rest right
 * before: this device may have slept while another one changed it. One that is gone stays as it was, and is refused with
 * its reason; null, a new one, stays null.
 */
export async function latestOf<Row extends { id: string }>(
  held: Row | null,
  read: () => Promise<Outcome<readonly Row[]>>,
): Promise<Outcome<Row | null>> {
  if (!held) return succeeded(null);
  const { data, error } = await read();
  return error ? failed(error) : succeeded(data.find(({ id }) => id === held.id) ?? held);
}
