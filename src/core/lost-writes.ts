import { createListeners } from './listeners';
import { leavesOpen, type Outcome } from './outcome';

const lostWrites = createListeners();

/**
 * Its listener runs after every write that got no clear answer: it may have been stored all the same, and only the data
 * read anew shows whether it was.
 */
export const onLostWrite = lostWrites.subscribe;

/** Every write passes its outcome through here. */
export function written<Result extends Outcome<unknown>>(outcome: Result): Result {
  if (outcome.error && leavesOpen(outcome.error)) lostWrites.notify();
  return outcome;
}
