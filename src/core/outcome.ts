/** What the backend says when it refuses or fails; without a `code` no answer arrived. */
export type BackendError = {
  message: string;
  code?: string;
  hint?: string | null;
  details?: string | null;
};

// A write that ends while it waits for a lock, or at its time limit, may have waited for an earlier attempt of its own.
const TIMED_OUT = ['55P03', '57014'];

/** Whether a write that failed so may be stored all the same: only a refusal of the backend tells that it is not. */
export function leavesOpen({ code }: BackendError): boolean {
  return !code || TIMED_OUT.includes(code);
}

/** The one shape of every read and write that can fail. */
export type Outcome<T = null> = { data: T; error: null } | { data: null; error: BackendError };

export function succeeded(): Outcome;
export function succeeded<T>(data: T): Outcome<T>;
export function succeeded(data: unknown = null): Outcome<unknown> {
  return { data, error: null };
}

export function failed(error: BackendError): { data: null; error: BackendError } {
  return { data: null, error };
}
