import { leavesOpen, type Outcome } from './outcome';

const rereads = new Set<() => void>();

/**
 * `reread` runs after every write that got no clear answer: it may have been stored all the same, and only the data
 * read anew shows whether it was. The returned function takes it back.
 */
export function onLostWrite(reread: () => void): () => void {
  rereads.add(reread);
  return () => void rereads.delete(reread);
}

/** Every write passes its outcome through here. */
export function written<Result extends Outcome<unknown>>(outcome: Result): Result {
  if (outcome.error && leavesOpen(outcome.error)) for (const reread of rereads) reread();
  return outcome;
}
