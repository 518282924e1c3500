import type { BackendError } from './outcome';

export const PAGE_SIZE = 1000;
/** Longer lists are cut off here, and their screens say so. */
export const MAX_ROWS = 20_000;

export type PagedRows<T> = { rows: T[]; truncated: boolean; error: BackendError | null };

type Page<T> = { data: T[] | null; error: BackendError | null };

/**
 * Reads a list that may exceed one page. `readPage` asks for the rows from one position to another,
 * both included, in an order that ends with a unique column.
 */
export async function fetchAllRows<T>(
  readPage: (from: number, to: number) => PromiseLike<Page<T>>,
): Promise<PagedRows<T>> {
  const rows: T[] = [];
  for (let from = 0; from < MAX_ROWS; from += PAGE_SIZE) {
    const { data, error } = await readPage(from, from + PAGE_SIZE - 1);
    if (error) return { rows: [], truncated: false, error: { message: error.message, code: error.code } };
    rows.push(...(data ?? []));
    if ((data?.length ?? 0) < PAGE_SIZE) return { rows, truncated: false, error: null };
  }
  return { rows, truncated: true, error: null };
}
