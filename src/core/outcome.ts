/** What the backend says when it refuses or fails; without a `code` no answer arrived. */
export type BackendError = {
  message: string;
  code?: string;
  hint?: string | null;
  details?: string | null;
};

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
