import { textIn } from './field-of';
import { type BackendError, failed, type Outcome, succeeded } from './outcome';

const isBackendError = (error: unknown): error is BackendError => textIn(error, 'message') !== null;

/** For the writes of the app state, which throw the backend's error. */
export async function outcomeOf<T>(write: Promise<T>): Promise<Outcome<T>> {
  try {
    return succeeded(await write);
  } catch (error) {
    if (isBackendError(error)) return failed(error);
    throw error;
  }
}
